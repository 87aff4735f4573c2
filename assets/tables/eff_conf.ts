import type { Source } from '../../tools/tables/sources';

/** Arrows point where they fly. */
export const eff_conf: Source<'eff_conf'> = {
  ...Object.fromEntries([0, 1, 2, 3, 4, 5, 6].map(element => [`arrow_${element}`, { ban_rot: 0 }])),
  aoe: { k_frame: 12 },
};
