import type { Source } from '../../tools/tables/sources';

const elements = [0, 1, 2, 3, 4, 5, 6];
const flying = [
  ...elements.flatMap(element => [`arrow_${element}`, `orb_${element}`, `${element}_fly`]),
  'volley',
  'rain',
  'hail',
  'meteor',
];

export const eff_conf: Source<'eff_conf'> = {
  // They point where they fly, and have their head where the projectile is.
  ...Object.fromEntries(flying.map(name => [name, { ban_rot: 0, k_point: [0.7, 0.5] }])),
  miasma: { ban_motion: 1 },
  omen: { k_frame: 13 },
  vines: { k_frame: 12 },
  // Their rings lie at the feet.
  enter: { k_point: [0.5, 0.42] },
  levelup: { k_point: [0.5, 0.44] },
  revive: { k_point: [0.5, 0.53] },
};
