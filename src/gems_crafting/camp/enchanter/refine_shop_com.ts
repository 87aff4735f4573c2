/*
 * Fills the shop page with the offers of the enchanter's group, gifts first and then goods. init
 * may run at each turn to the tab, but the cells are made only once.
 */
import { ExchangeGiftCom } from '../../../features/shop/exchange/exchange_gift_com';
import { ExchangeItemCom } from '../../../features/shop/exchange/exchange_item_com';
import { ShopGroup } from '../../../features/shop/offers/exchange_item';
import { load as loadShop } from '../../../features/shop/package';
import { ShopMgr } from '../../../features/shop/shop_mgr';
import { UI_enchanter_shop_com } from '../../../screen_bindings/camp';

/** The enchanter's own offers; their cells do the buying. */
export class RefineShopCom extends UI_enchanter_shop_com {
  private filled = false;

  async init(): Promise<void> {
    // Tested after the wait, so two overlapping calls cannot both fill the list. A failed load
    // leaves the flag unset, and the next visit tries again.
    if (!(await loadShop()) || this.filled || this.disposed) return;
    this.filled = true;
    const sections = [
      [ExchangeGiftCom, ShopMgr.inst.giftItems],
      [ExchangeItemCom, ShopMgr.inst.goodsItems],
    ] as const;
    for (const [Cell, offers] of sections) {
      for (const offer of offers.filter(({ group }) => group === ShopGroup.Enchanter)) {
        this.m_list.addChild(Cell.create()).setItem(offer);
      }
    }
  }
}
