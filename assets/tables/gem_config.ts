/*
 * Crosses four gem types with rarities 1, 3 and 5. The id is 100 times the type's number plus the
 * rarity: 203 is '绿晶' of rarity 3.
 */
import type { Source } from '../../tools/tables/sources';

const types = [
  { name: '红晶', res: '1', pos: [1, 2] },
  { name: '绿晶', res: '2', pos: [3, 4, 5, 6, 7, 8, 9, 10] },
  { name: '蓝晶', res: '3', pos: [-1] },
  { name: '黄晶', res: '4', pos: [11, 12, 13] },
];

export const gem_config: Source<'gem_config'> = Object.fromEntries(
  types.flatMap((type, i) => [1, 3, 5].map(rare => [100 * (i + 1) + rare, { ...type, rare }])),
);
