/*
 * Connects the shop with the rest of the game. `init` registers the server's messages and fills
 * `misc.shop`, through which other code opens the two windows or scrolls to a section of the page.
 */
import { outside as misc } from '../../core/misc/outside';
import { ScreenManager } from '../../framework/screens';
import { closeAllAndShowHome } from '../home/home_mgr';
import { Tab } from '../home/home_pages';
import { HomeView } from '../home/home_view';
import { initRpc } from './pushes';
import { CouponWnd } from './recharge/coupon_wnd';
import { JadeWnd } from './recharge/jade_wnd';
import { ShopCom } from './shop_com';

export { load } from './package';

export function init(): void {
  initRpc();
  misc.shop = {
    openJadeWnd: JadeWnd.open,
    openCouponWnd: CouponWnd.open,
    focusJadeSection: async () => (await turnToShop())?.scrollToJadeSection(),
    focusCouponSection: async () => (await turnToShop())?.scrollToCouponSection(),
  };
}

/**
 * Null when there is no home view or the tab shows no `ShopCom`; the callers then skip the
 * scrolling.
 */
async function turnToShop(): Promise<ShopCom | null> {
  await closeAllAndShowHome();
  const page = await ScreenManager.inst.getView<HomeView>(HomeView.URL)?.turnTo(Tab.Shop);
  return page instanceof ShopCom ? page : null;
}
