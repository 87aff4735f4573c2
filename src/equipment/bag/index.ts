import { registerView } from '../../core/res/screens';
import * as role from '../../hero/role';
import { factory } from '../../kit/packages/factory';
import * as equip from '../equip';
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
}

/** Brings what the role page is built of; the bag has no package of its own. */
export async function load(): Promise<boolean> {
  if (!(await equip.load()) || !(await role.load())) return false;
  bagItemComPool.init();
  return true;
}
