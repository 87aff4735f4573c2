import type { Source } from '../../tools/tables/sources';
import { gold, item } from './shared/rules';

/** The same six pieces at each of four levels. */
const pieces = [10501, 10701, 601, 10401, 5302, 5502];
const levels = [15, 30, 45, 60];

const offers = levels.flatMap((level, i) =>
  pieces.map(eqid => ({
    eqid,
    rare: 3,
    level,
    artisan_level: i + 1,
    forge_cost: [gold(500 * level), item('CL0001', 5)],
  })),
);

export const forge_config: Source<'forge_config'> = Object.fromEntries(
  offers.map((offer, i) => [i + 1, offer]),
);
