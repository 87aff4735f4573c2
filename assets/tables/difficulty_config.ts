/*
 * Row 1 leaves out npc_mhp; the other two raise it above 1.
 */
import type { Source } from '../../tools/tables/sources';

export const difficulty_config: Source<'difficulty_config'> = {
  1: { name: '普通' },
  2: { name: '困难', npc_mhp: 1.1 },
  3: { name: '专家', npc_mhp: 1.15 },
};
