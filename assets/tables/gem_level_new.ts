import type { Source } from '../../tools/tables/sources';
import { numbered } from './shared/rules';

/** Gems exist in these rarities; the higher ones also take and return essence. */
const rarities = [1, 3, 5];

export const gem_level_new: Source<'gem_level_new'> = numbered(20, level =>
  Object.fromEntries(
    rarities.flatMap(rarity => [
      [`res${rarity}`, 20 * rarity * level],
      [`eng${rarity}`, 10 * rarity * level],
      [`echo${rarity}`, rarity * level],
      [`cost${rarity}`, rarity < 3 ? 0 : rarity * Math.ceil(level / 5)],
      [`elite${rarity}`, rarity < 3 ? 0 : rarity - 2],
    ]),
  ),
);
