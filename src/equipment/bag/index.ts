import { registerView } from '../../core/res/screens';
import { homePageKinds, Tab } from '../../features/home/home_pages';
import * as role from '../../hero/role';
import { factory } from '../../kit/packages/factory';
import { HintType } from '../../screens/hint/hint_type';
import * as equip from '../equip';
import { BagCom } from './page/bag_com';
import { bagItemComPool } from './page/bag_item_com';
import { initRpc } from './pushes';
import { ItemInfoWnd } from './windows/item_info_wnd';
import { RewardSelectItemCom } from './windows/reward_select_item_com';
import { RewardSelectWnd } from './windows/reward_select_wnd';

export function init(): void {
  initRpc();
  registerView(ItemInfoWnd);
  registerView(RewardSelectWnd);
  factory.register(RewardSelectItemCom.URL, RewardSelectItemCom);
  homePageKinds[Tab.Role] = { load, create: BagCom.create, hintTypes: () => [HintType.HtEqUpHint] };
}

/** Brings what the role page is built of; the bag has no package of its own. */
export async function load(): Promise<boolean> {
  if (!(await equip.load()) || !(await role.load())) return false;
  bagItemComPool.init();
  return true;
}
