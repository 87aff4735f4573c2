/*
 * Size grows by 5 with each level, while the cost stays the same.
 */
import type { Source } from '../../tools/tables/sources';
import { item, numbered } from './shared/rules';

export const bag_level: Source<'bag_level'> = numbered(20, level => ({
  size: 5 * level,
  cost: [item('CL0011', 5)],
}));
