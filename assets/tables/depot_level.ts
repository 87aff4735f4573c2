/*
 * Each step adds 20 to the size and 1000 gold to the cost.
 */
import type { Source } from '../../tools/tables/sources';
import { gold, numbered } from './shared/rules';

export const depot_level: Source<'depot_level'> = numbered(5, step => ({
  size: 20 * step,
  cost: [gold(1000 * step)],
}));
