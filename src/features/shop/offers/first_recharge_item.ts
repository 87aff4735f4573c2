/*
 * Holds the fixed content of a tier and its two observable flags. The constructor sets the flags
 * through `update`, as later records do; from those only the flags are taken, not the rewards or
 * the coupons.
 */
import { ObservableModel, observable } from '../../../framework/model';
import type { FirstRechargeGoodsItem } from '../../../messages/shop_pb';

/** One tier of the gift for a player's first payments. */
export class FirstRechargeItem extends ObservableModel {
  readonly idx: number;
  readonly rewards: readonly string[];
  readonly coupon: number;
  /** Reached. */
  @observable accessor unlock = false;
  @observable accessor rewarded = false;

  constructor(record: FirstRechargeGoodsItem) {
    super();
    this.idx = record.Idx;
    this.rewards = record.Rewards;
    this.coupon = record.Coupon;
    this.update(record);
  }

  update({ Unlock, Rewarded }: FirstRechargeGoodsItem): void {
    this.unlock = Unlock;
    this.rewarded = Rewarded;
  }
}
