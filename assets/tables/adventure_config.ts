/*
 * Two adventures whose monster levels both span 1 to STAGES; the monster ids are keys of
 * npc_config, and '401' is a table of info_reward.
 */
import type { Source } from '../../tools/tables/sources';
import { STAGES } from './shared/rules';

export const adventure_config: Source<'adventure_config'> = {
  1: {
    name: '藏宝洞窟',
    map: 5,
    res: 'vista/5',
    npc_level: [1, STAGES],
    npc: [1201],
    boss_reward: ['401'],
    eventCnt: 8,
  },
  2: {
    name: '幽影地牢',
    map: 6,
    res: 'vista/6',
    key: 2,
    npc_level: [1, STAGES],
    npc: [1004, 1005, 1006, 1007, 1008],
    boss: [1105],
    eventCnt: 8,
  },
};
