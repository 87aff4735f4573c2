/*
 * Factors by monster rarity: row 1 is neutral and has no affix, row 5 reaches 7 for mhp, 8 for rwd
 * and three affixes.
 */
import type { Source } from '../../tools/tables/sources';

export const npc_rare: Source<'npc_rare'> = {
  1: { mhp: 1, bdm: 1, amr: 1, rwd: 1, affix_cnt: 0, scale: 1 },
  2: { mhp: 1.8, bdm: 1.15, amr: 1, rwd: 1.5, affix_cnt: 1, scale: 1.1 },
  3: { mhp: 3, bdm: 1.3, amr: 1.2, rwd: 2.5, affix_cnt: 1, scale: 1.25 },
  4: { mhp: 4, bdm: 1.6, amr: 1.3, rwd: 5, affix_cnt: 2, scale: 1.5 },
  5: { mhp: 7, bdm: 1.8, amr: 1.4, rwd: 8, affix_cnt: 3, scale: 1.7 },
};
