import type { Source } from '../../tools/tables/sources';
import { gemEnergy, gold, numbered } from './shared/rules';

/** One row for each gem slot that begins closed. */
export const jeweler_level: Source<'jeweler_level'> = numbered(28, slot => ({
  cost: [gold(100 * slot), gemEnergy(20 * slot)],
}));
