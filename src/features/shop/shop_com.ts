import { Leader } from '../../hero/role/leader';
import type { List } from '../../kit/lists/list';
import type { KitObject } from '../../kit/objects/object';
import { build } from '../../kit/packages/binding';
import { UI_shop_com } from '../../screen_bindings/home';
import { UI_coupon_com, UI_gift_com, UI_goods_com, UI_jade_com } from '../../screen_bindings/shop';
import type { HomePage } from '../home/home_pages';
import { VipCom } from './cards/vip_com';
import { type ExchangeItemCom, exItemComPool } from './exchange/exchange_item_com';
import { type Stocking, stock, stockOffers } from './offer_list';
import { type ExchangeItem, ShopGroup } from './offers/exchange_item';
import { stockCouponList } from './recharge/coupon_item_com';
import { stockJadeList } from './recharge/jade_item_com';
import { ShopMgr } from './shop_mgr';

/** How far the page is filled below the view before it has been scrolled: just over a line of offers. */
const AHEAD = 200;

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
  private stocking = this.stockSections();

  init(): void {
    const list = this.m_list_shop;
    list.addChild(this.carousel).init();
    for (const section of [this.gifts, this.goods, this.jade, this.coupons]) {
      list.addChild(section).visible = false;
    }
    for (const event of ['scroll', 'resize']) list.on(event, this.stockAhead, this);
    this.stockAhead();
    ShopMgr.inst.watchProp('showJadeItemCnt', this.restock, this);
    Leader.inst.stage.watchProp('maxPassedStageId', this.restock, this);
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
    stock(this.stocking);
    if (section.visible) this.m_list_shop.scrollToItem(this.m_list_shop.indexOf(section), true, true);
  }

  /** Few visits lead far down, so offers get their cells as the player comes near them. */
  private stockAhead(): void {
    const { scroll } = this.m_list_shop;
    stock(this.stocking, () => !scroll || scroll.contentHeight < scroll.viewHeight + AHEAD + 2 * scroll.y);
  }

  private restock(): void {
    this.stocking = this.stockSections();
    stock(this.stocking);
  }

  private *stockSections(): Stocking {
    const { gifts, goods, jade, coupons } = this;
    yield* showing(gifts, stockExchangeList(gifts.m_list_shop, ShopMgr.inst.giftItems));
    yield* showing(goods, stockExchangeList(goods.m_list_shop, ShopMgr.inst.goodsItems));
    yield* showing(jade, stockJadeList(jade.m_list_shop));
    yield* showing(coupons, stockCouponList(coupons.m_list_shop));
  }
}

/** A section is seen as soon as one of its offers is. */
function* showing(section: KitObject & { m_list_shop: List }, stocking: Stocking): Stocking {
  for (const _ of stocking) {
    section.visible = section.m_list_shop.children.some(cell => cell.visible);
    yield;
  }
}

function stockExchangeList(list: List, offers: readonly ExchangeItem[]): Stocking {
  const own = offers.filter(({ group }) => group === ShopGroup.Main);
  list.pool = exItemComPool;
  return stockOffers(list, own, (cell: ExchangeItemCom, offer) => cell.setItem(offer));
}
