import type { Source } from '../../tools/tables/sources';
import { gemEnergy, gold, jade, numbered, STAGES } from './shared/rules';

const regions = [
  { name: '青草原野', map: 1, boss_reward: ['101'], npc: [1001, 1002, 1003], boss: [1101] },
  { name: '幽暗林地', map: 2, boss_reward: ['102'], npc: [1003, 1004, 1005], boss: [1102] },
  { name: '荒石墓园', map: 3, boss_reward: ['103'], npc: [1006, 1007, 1008], boss: [1103] },
  { name: '熔火裂谷', map: 4, boss_reward: ['104'], npc: [1006, 1009, 1010], boss: [1104] },
];

/** The road leads twice through the four regions, eight stages in each; the first round ends one earlier. */
function regionOf(stage: number) {
  const step = stage <= 31 ? stage - 1 : stage - 32;
  return regions[Math.floor(step / 8)];
}

function wavesOf(stage: number): number {
  if (stage <= 3) return 3;
  return stage <= 10 ? 4 : 5;
}

function monstersOf(stage: number): number {
  if (stage <= 3) return 4;
  return stage <= 6 ? 6 : 8;
}

export const world_config: Source<'world_config'> = numbered(STAGES, stage => {
  const region = regionOf(stage);
  const waves = wavesOf(stage);
  return {
    ...region,
    res: `vista/${region?.map}`,
    key: 1,
    npc_level: [stage, stage],
    eventCnt: waves,
    npc_amount: monstersOf(stage),
    time1: 60 * waves,
    time2: 40 * waves,
    time3: 25 * waves,
    rwd1: [gold(100 * stage)],
    rwd2: [gemEnergy(10 * stage)],
    rwd3: [jade(10)],
  };
});
