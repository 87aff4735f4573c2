// What the levels of the exploring party cost and bring.
import { Data } from '../../../core/config/data';
import { RewardCenter } from '../../../modes/reward/reward_center';
import { RewardItem } from '../../../modes/reward/reward_item';

/** What a party of this level brings home from so many hours. */
export function exploreYield(level: number, hours = 1): RewardItem[] {
  const tables = hours > 0 ? (Data.offline_explore_config.get(level)?.reward ?? []) : [];
  return tables
    .flatMap(table => RewardCenter.inst.rewardTbl2RewardItem(table, true))
    .flatMap(({ type, id, amount }) => RewardItem.read(type, id, amount * hours) ?? []);
}

/** Of the step from this level to the next. */
export function explorePrice(level: number): RewardItem[] {
  return RewardCenter.inst.rewardList2RewardItems(Data.offline_explore_config.get(level)?.cost, false, false);
}

export function canRaiseExploreLevel(level: number): boolean {
  const levels = Data.offline_explore_config;
  if (!levels.get(level) || level >= levels.keys.length) return false;
  return explorePrice(level).every(({ ownAmount, amount }) => ownAmount >= amount);
}
