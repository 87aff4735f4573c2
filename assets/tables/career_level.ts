/*
 * Row n costs 40 × n gold and names level n + 1.
 */
import type { Source } from '../../tools/tables/sources';
import { numbered } from './shared/rules';

export const career_level: Source<'career_level'> = numbered(30, level => ({
  gold: 40 * level,
  level: level + 1,
}));
