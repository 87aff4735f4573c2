/*
 * Artisan levels whose cap matters only at 9, where 20 + 90 would give 110.
 */
import type { Source } from '../../tools/tables/sources';
import { item, numbered } from './shared/rules';

export const artisan_level: Source<'artisan_level'> = numbered(9, level => ({
  level: Math.min(20 + 10 * level, 100),
  cost: [item('CL0011', 5 * level)],
}));
