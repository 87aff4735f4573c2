import type { Source } from '../../tools/tables/sources';

const elements = [0, 1, 2, 3, 4, 5, 6];
const pointed = elements.flatMap(element => [`arrow_${element}`, `${element}_fly`]);

/** Arrows and bolts point where they fly. */
export const eff_conf: Source<'eff_conf'> = {
  ...Object.fromEntries(pointed.map(name => [name, { ban_rot: 0 }])),
  aoe: { k_frame: 12 },
};
