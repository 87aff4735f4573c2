import { Data } from '../../../core/config/data';
import { ObservableModel, observable } from '../../../framework/model';
import type { JadeGoodsItem } from '../../../messages/shop_pb';

/** Diamonds for coupons. */
export class JadeItem extends ObservableModel {
  readonly id: number;
  /** The price. */
  readonly coupon: number;
  readonly jadeVal: number;
  readonly icon: string;
  /** It is offered to players who have paid so many yuan. */
  readonly needRechargeToShow: number;
  /** The first purchase gives twice as much. */
  @observable accessor isFirst = false;

  constructor({ GoodsId, Coupon, Jade, IsFirst }: JadeGoodsItem) {
    super();
    const row = Data.purchase_diamond.get(GoodsId);
    this.id = GoodsId;
    this.coupon = Coupon;
    this.jadeVal = Jade;
    this.icon = row?.icon ?? '';
    this.needRechargeToShow = row?.needRecharge ?? 0;
    this.isFirst = IsFirst;
  }
}
