import { openLoaded } from '../../../core/res/screens';
import { UI_coupon_wnd } from '../../../screen_bindings/shop';
import { load } from '../package';
import { fillCouponList } from './coupon_item_com';

/** Sells coupons over whatever screen the player has run short in. */
export class CouponWnd extends UI_coupon_wnd {
  static async open(): Promise<void> {
    await openLoaded(load, CouponWnd);
  }

  override async open(): Promise<void> {
    fillCouponList(this.m_list_shop);
    await super.open();
  }
}
