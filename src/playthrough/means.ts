// What the player asks himself before he uses a function.
import type { ResType } from '../core/player/res_type';
import { ResourceMgr } from '../core/player/resource_mgr';
import type { UnlockFuncId } from '../features/home/unlock_func_id';
import { UnlockMgr } from '../features/home/unlock_mgr';
import { type Reward, RewardCenter } from '../modes/reward/reward_center';

export function isOpen(func: UnlockFuncId): boolean {
  return UnlockMgr.inst.checkUnlock(func);
}

export function owned(kind: ResType): number {
  return ResourceMgr.inst.getResource(kind);
}

/** What has no price is not for sale. With `times` he wants to be able to pay so often. */
export function canPay(price: readonly Reward[] = [], times = 1): boolean {
  const parts = RewardCenter.inst.rewardList2RewardItems(price);
  return parts.length > 0 && parts.every(({ ownAmount, amount }) => ownAmount >= times * amount);
}
