/*
 * Sets the bag up in one call of its init, which connects the pushes, registers two windows as
 * views and gives the factory a class for one component's URL, and passes on the loader.
 */
import { registerView } from '../../core/res/screens';
import { factory } from '../../kit/packages/factory';
import { initRpc } from './pushes';
import { ItemInfoWnd } from './windows/item_info_wnd';
import { RewardSelectItemCom } from './windows/reward_select_item_com';
import { RewardSelectWnd } from './windows/reward_select_wnd';

export { load } from './package';

export function init(): void {
  initRpc();
  registerView(ItemInfoWnd);
  registerView(RewardSelectWnd);
  factory.register(RewardSelectItemCom.URL, RewardSelectItemCom);
}
