/*
 * Twenty floors that differ only in monster level, a range of one value: 20 on floor 1, 58 on
 * floor 20.
 */
import type { Source } from '../../tools/tables/sources';
import { numbered } from './shared/rules';

export const rift_config: Source<'rift_config'> = numbered(20, floor => ({
  name: '霜岚幽域',
  map: 7,
  res: 'vista/7',
  npc_level: [18 + 2 * floor, 18 + 2 * floor],
  npc_mhp: 1.05,
  npc_bdm: 1.2,
  pro: 120,
  time: 600,
  npc: [1006, 1007, 1008, 1009, 1010],
  boss: [1105],
  boss_reward: ['410'],
}));
