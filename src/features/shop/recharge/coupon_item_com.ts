/*
 * Sells packs of coupons for money. `fillCouponList` gives each pack a cell, and a tap on a cell
 * hands the pack's `confId` to `PayMgr` and tells the outcome. The coupons themselves are not
 * added here.
 */
import { TipToaster } from '../../../framework/tips';
import type { List } from '../../../kit/lists/list';
import { SdkPayType } from '../../../messages/payment_pb';
import { PayMgr } from '../../../platforms/payment/pay_mgr';
import { UI_coupon_item } from '../../../screen_bindings/shop';
import { onPress } from '../../../screens/press';
import { fillOfferList } from '../offer_list';
import type { CouponItem } from '../offers/coupon_item';
import { ShopMgr } from '../shop_mgr';

/** The player is offered no choice. */
const PAY_METHOD = SdkPayType.Wechat;

/** A pack of coupons; a tap anywhere on it starts the payment. */
export class CouponItemCom extends UI_coupon_item {
  private offer: CouponItem | null = null;

  override onConstruct(): void {
    super.onConstruct();
    // Registered once per cell; `pay` reads the offer at the tap, so a refilled cell sells what it
    // shows.
    onPress(this, () => this.pay());
  }

  setItem(offer: CouponItem): void {
    this.offer = offer;
    this.m_icon.url = offer.icon;
    this.m_name.text = offer.desc;
    this.m_price.text = `¥${offer.price}`;
  }

  private async pay(): Promise<void> {
    // A cell that has not been filled yet ignores the tap.
    if (!this.offer) return;
    const { success, reason } = await PayMgr.inst.pay(this.offer.confId, PAY_METHOD);
    TipToaster.inst.tip(success ? '支付成功' : reason);
  }
}

export function fillCouponList(list: List): void {
  fillOfferList(list, ShopMgr.inst.couponItems, (cell: CouponItemCom, offer) => cell.setItem(offer));
}
