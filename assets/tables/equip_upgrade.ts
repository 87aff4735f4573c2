/*
 * Level n costs 100 × n gold and n of CL0001.
 */
import type { Source } from '../../tools/tables/sources';
import { gold, item, numbered } from './shared/rules';

export const equip_upgrade: Source<'equip_upgrade'> = numbered(10, level => ({
  cost: [gold(100 * level), item('CL0001', level)],
}));
