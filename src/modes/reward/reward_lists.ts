// Lists of reward cells, and the pools that every area's lists take them from.
import { tipsAmountNotEnough } from '../../core/misc/shortage';
import { ObjectPool } from '../../framework/pool';
import type { List } from '../../kit/lists/list';
import { type Reward, RewardCenter } from './reward_center';
import type { RewardItem } from './reward_item';
import { RewardItemCom } from './reward_item_com';

const POOL_SIZE = 20;

export const smallRewardItemComPool = new ObjectPool(POOL_SIZE, () => RewardItemCom.create('small'));
export const bigRewardItemComPool = new ObjectPool(POOL_SIZE, () => RewardItemCom.create('big'));
const costCellPool = new ObjectPool(POOL_SIZE, () => RewardItemCom.create('cost'));

/** Gives each reward a cell, in their order, and answers them as items. The cells go back when the list goes. */
export function fillRewardList(
  list: List,
  rewards: readonly Reward[],
  pool = smallRewardItemComPool,
  finish?: (cell: RewardItemCom) => void,
): RewardItem[] {
  const items = RewardCenter.inst.rewardList2RewardItems(rewards, false, false);
  list.pool = pool;
  list.renderItem = (index, cell: RewardItemCom) => {
    cell.fillReward(items[index]);
    finish?.(cell);
  };
  list.itemCount = items.length;
  return items;
}

/** Shows what something costs beside what the player holds, and follows his holding. */
export function fillCostList(list: List, costs: readonly Reward[]): RewardItem[] {
  return fillRewardList(list, costs, costCellPool, cell => cell.bindRewardItem());
}

/** Whether the player can pay now; if not, he is told the first thing that he lacks. */
export function checkCosts(costs: readonly Reward[], openShopDirect = true): boolean {
  const items = RewardCenter.inst.rewardList2RewardItems(costs, false, false);
  const lacking = items.find(({ ownAmount, amount }) => ownAmount < amount);
  if (lacking) tipsAmountNotEnough(lacking, openShopDirect);
  return !lacking;
}
