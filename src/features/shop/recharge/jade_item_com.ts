/*
 * Sells diamonds for coupons. `fillJadeList` binds each cell to an offer, whose `isFirst` switches
 * the mark for the doubled first purchase. A tap builds the question and leaves asking and buying
 * to `buyForCoupons`.
 */
import { formatStr } from '../../../core/misc/values';
import { ResType } from '../../../core/player/res_type';
import { ResourceMgr } from '../../../core/player/resource_mgr';
import { ModelBinding, observes } from '../../../framework/binding';
import { thousands } from '../../../framework/text';
import type { List } from '../../../kit/lists/list';
import { TargetGoods_GoodsType as GoodsType } from '../../../messages/shop_pb';
import { UI_jade_item } from '../../../screen_bindings/shop';
import { onPress } from '../../../screens/press';
import { buyForCoupons } from '../buy_for_coupons';
import { fillOfferList } from '../offer_list';
import { JadeItem } from '../offers/jade_item';
import { ShopMgr } from '../shop_mgr';

/**
 * {0} takes the image tag of the diamond icon, {1} the plain amount, without the doubling.
 */
const QUESTION = '确定兑换 {0}#cy钻石x{1}#n 吗？';
const DOUBLE_NOTE = '\n\n#cg当前该档位首次兑换，可获得双倍钻石！#n';

/** A heap of diamonds; a tap anywhere on it asks whether to buy it. */
export class JadeItemCom extends UI_jade_item {
  private offer: JadeItem | null = null;

  override onConstruct(): void {
    super.onConstruct();
    // Set once, since the price is in coupons for each offer.
    this.m_res_icon.url = ResourceMgr.resType2Icon(ResType.T_COUPON);
    onPress(this, () => this.buy());
  }

  bindItem(offer: JadeItem): void {
    // A refilled cell would otherwise still follow the `isFirst` of its former offer.
    ModelBinding.unbindAll(this);
    this.offer = offer;
    this.m_icon.url = offer.icon;
    this.m_name.text = thousands(offer.jadeVal);
    this.m_price.text = thousands(offer.coupon);
    ModelBinding.bind(this, offer);
  }

  @observes(() => JadeItem, 'isFirst')
  protected showDouble(isFirst: boolean): void {
    // Page 0 announces the double amount, page 1 does not.
    this.ctr_double.selectedIndex = isFirst ? 0 : 1;
  }

  private async buy(): Promise<void> {
    const { offer } = this;
    if (!offer) return;
    const question = formatStr(
      QUESTION,
      `[img]${ResourceMgr.resType2Icon(ResType.T_JADE)}[/img]`,
      offer.jadeVal,
    );
    // `isFirst` is read at the tap, so the note is gone once the first purchase has been recorded.
    await buyForCoupons(offer.isFirst ? question + DOUBLE_NOTE : question, offer, GoodsType.Jade);
  }
}

export function fillJadeList(list: List): void {
  fillOfferList(list, ShopMgr.inst.jadeItems, (cell: JadeItemCom, offer) => cell.bindItem(offer));
}
