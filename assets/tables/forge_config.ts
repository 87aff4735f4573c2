/*
 * Flattens ten offers of six pieces each into sixty forge rows. Row ids simply count up from 1, so
 * an offer or piece put in the middle shifts the id of every row after it.
 */
import type { Source } from '../../tools/tables/sources';
import { gold, item } from './shared/rules';

const ordinary = [10501, 10701, 601, 10401, 5302, 5502];
const legendary = [10505, 10705, 605, 10405, 5305, 5306];

/** What each artisan level brings: pieces of one level and rarity. */
const offers = [
  { level: 15, rare: 3, pieces: ordinary },
  { level: 30, rare: 3, pieces: ordinary },
  { level: 45, rare: 3, pieces: ordinary },
  { level: 60, rare: 3, pieces: ordinary },
  { level: 60, rare: 4, pieces: ordinary },
  { level: 70, rare: 4, pieces: ordinary },
  { level: 80, rare: 4, pieces: ordinary },
  { level: 90, rare: 4, pieces: ordinary },
  { level: 100, rare: 4, pieces: ordinary },
  { level: 100, rare: 5, pieces: legendary },
];

/**
 * The place in offers is the artisan level. At level 60 a piece of rarity 3 costs 30000 gold and 5
 * of CL0001, one of rarity 4 twice as much; at rarity 2 the factor would be zero.
 */
const rows = offers.flatMap(({ level, rare, pieces }, i) =>
  pieces.map(eqid => ({
    eqid,
    rare,
    level,
    artisan_level: i + 1,
    forge_cost: [gold(500 * level * (rare - 2)), item('CL0001', 5 * (rare - 2))],
  })),
);

export const forge_config: Source<'forge_config'> = Object.fromEntries(rows.map((row, i) => [i + 1, row]));
