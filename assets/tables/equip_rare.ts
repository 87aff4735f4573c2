/*
 * Costs by rarity; from rarity 4 on, the list for hardening is empty.
 */
import type { Source } from '../../tools/tables/sources';
import { gold, item, numbered } from './shared/rules';

export const equip_rare: Source<'equip_rare'> = numbered(5, rarity => {
  // Two fields share this one array, so a change through either shows in both.
  const change = [gold(200 * rarity), item('CL0002', rarity)];
  return {
    magically_cost: change,
    refine_cost: change,
    harden_cost: rarity < 4 ? [gold(1000 * rarity), item('CL0002', 5 * rarity)] : [],
  };
});
