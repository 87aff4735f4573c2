/*
 * Stacks five sections in one scrolling list and fills four of them from the shop's offers. The
 * sections exist from construction; init puts them in the list, fills them and subscribes the same
 * filling to the count of shown jade offers and to the leader's stage progress. Filling also
 * decides which sections are visible, and scrolling to a hidden one does nothing.
 */
import { Leader } from '../../hero/role/leader';
import type { List } from '../../kit/lists/list';
import type { KitObject } from '../../kit/objects/object';
import { build } from '../../kit/packages/binding';
import { UI_shop_com } from '../../screen_bindings/home';
import { UI_coupon_com, UI_gift_com, UI_goods_com, UI_jade_com } from '../../screen_bindings/shop';
import type { HomePage } from '../home/home_pages';
import { VipCom } from './cards/vip_com';
import { type ExchangeItemCom, exItemComPool } from './exchange/exchange_item_com';
import { fillOfferList } from './offer_list';
import { type ExchangeItem, ShopGroup } from './offers/exchange_item';
import { fillCouponList } from './recharge/coupon_item_com';
import { fillJadeList } from './recharge/jade_item_com';
import { ShopMgr } from './shop_mgr';

/** The shop page of the main window: privileges, gifts, goods, diamonds and coupons, one below the other. */
export class ShopCom extends UI_shop_com implements HomePage {
  static override create(): ShopCom {
    return build(ShopCom.URL, ShopCom);
  }

  private readonly carousel = VipCom.create();
  private readonly gifts = UI_gift_com.create();
  private readonly goods = UI_goods_com.create();
  private readonly jade = UI_jade_com.create();
  private readonly coupons = UI_coupon_com.create();

  init(): void {
    for (const section of [this.carousel, this.gifts, this.goods, this.jade, this.coupons]) {
      this.m_list_shop.addChild(section);
    }
    this.carousel.init();
    this.fillSections();
    // ShopMgr counts this anew when the player's totalRecharge changes, so a payment that brings
    // more jade offers refills the sections.
    ShopMgr.inst.watchProp('showJadeItemCnt', this.fillSections, this);
    Leader.inst.stage.watchProp('maxPassedStageId', this.fillSections, this);
  }

  onFocus(): void {
    this.carousel.restart();
  }

  scrollToJadeSection(): void {
    this.scrollTo(this.jade);
  }

  scrollToCouponSection(): void {
    this.scrollTo(this.coupons);
  }

  private scrollTo(section: KitObject): void {
    if (section.visible) this.m_list_shop.scrollToItem(this.m_list_shop.indexOf(section), true, true);
  }

  private fillSections(): void {
    const { gifts, goods, jade, coupons } = this;
    fillExchangeList(gifts.m_list_shop, ShopMgr.inst.giftItems);
    fillExchangeList(goods.m_list_shop, ShopMgr.inst.goodsItems);
    fillJadeList(jade.m_list_shop);
    fillCouponList(coupons.m_list_shop);
    // Has to follow the filling, as it reads the cells: a list without cells, or with hidden ones
    // only, gives false and hides its section.
    for (const section of [gifts, goods, jade, coupons]) {
      section.visible = section.m_list_shop.children.some(cell => cell.visible);
    }
  }
}

/**
 * Lets in only offers of the Main group. The pool is set before filling, since the callback takes
 * each cell for an ExchangeItemCom.
 */
function fillExchangeList(list: List, offers: readonly ExchangeItem[]): void {
  const own = offers.filter(({ group }) => group === ShopGroup.Main);
  list.pool = exItemComPool;
  fillOfferList(list, own, (cell: ExchangeItemCom, offer) => cell.setItem(offer));
}
