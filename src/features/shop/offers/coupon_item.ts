import { Data } from '../../../core/config/data';
import type { CouponGoodsItem } from '../../../messages/shop_pb';

/** Coupons for money. */
export class CouponItem {
  readonly confId: number;
  /** In yuan. */
  readonly price: number;
  readonly coupon: number;
  readonly icon: string;
  /** What the host's payment calls it. */
  readonly name: string;
  /** What the shop calls it. */
  readonly desc: string;

  constructor({ ConfId, Price, Coupon }: CouponGoodsItem) {
    const row = Data.recharge.get(ConfId);
    this.confId = ConfId;
    this.price = Price;
    this.coupon = Coupon;
    this.icon = row?.icon ?? '';
    this.name = row?.desc ?? '';
    this.desc = row?.coupon ?? '';
  }
}
