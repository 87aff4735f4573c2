import { outside as misc } from '../../core/misc/outside';
import { outside as player } from '../../core/player/outside';
import { ScreenManager } from '../../framework/screens';
import { BuffMgr } from '../../hero/buff/buff_mgr';
import { closeAllAndShowHome } from '../home/home_mgr';
import { homePageKinds, Tab } from '../home/home_pages';
import { HomeView } from '../home/home_view';
import { UnlockFuncId } from '../home/unlock_func_id';
import { load } from './package';
import { initRpc } from './pushes';
import { CouponWnd } from './recharge/coupon_wnd';
import { JadeWnd } from './recharge/jade_wnd';
import { ShopCom } from './shop_com';
import { ShopMgr } from './shop_mgr';

export { load };

export function init(): void {
  initRpc();
  player.shopMgr = ShopMgr.inst;
  homePageKinds[Tab.Shop] = {
    load,
    create: ShopCom.create,
    func: UnlockFuncId.SHOP,
    hintTypes: () => [
      ...ShopMgr.inst.getExchangeHintTypes(),
      ...ShopMgr.inst.getBoxHintTypes(),
      ...BuffMgr.inst.getHintTypes(),
    ],
  };
  misc.shop = {
    openJadeWnd: JadeWnd.open,
    openCouponWnd: CouponWnd.open,
    focusJadeSection: async () => (await turnToShop())?.scrollToJadeSection(),
    focusCouponSection: async () => (await turnToShop())?.scrollToCouponSection(),
  };
}

async function turnToShop(): Promise<ShopCom | null> {
  await closeAllAndShowHome();
  const page = await ScreenManager.inst.getView<HomeView>(HomeView.URL)?.turnTo(Tab.Shop);
  return page instanceof ShopCom ? page : null;
}
