import type { Source } from '../../tools/tables/sources';

const jade = 'resource:2:20';

export const tavern_quest: Source<'tavern_quest'> = {
  1: { desc: '赢得{0}波战斗', event: 'wave', cnt: 30, reward: [jade, 'item:CL0002:2'] },
  2: { desc: '分解{0}件装备', event: 'sell', cnt: 10, reward: [jade] },
  3: { desc: '强化装备{0}次', event: 'upgrade', cnt: 3, reward: [jade] },
  4: { desc: '通过{0}次关卡', event: 'stage', cnt: 3, reward: [jade] },
};
