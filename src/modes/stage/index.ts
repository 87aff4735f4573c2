/*
 * Connects the stage area to the game: it registers the handlers of the server's pushes and tells
 * the two map buttons of the home page what to open.
 */
import { homeButtonKinds } from '../../features/home/home_buttons';
import { ScreenManager } from '../../framework/screens';
import { Leader } from '../../hero/role/leader';
import { HintType } from '../../screens/hint/hint_type';
import { initRpc } from './pushes';
import { StageChooseWnd } from './screens/stage_choose_wnd';
import { StageInfoWnd } from './screens/stage_info_wnd';

export { load } from './package';

export function init(): void {
  initRpc();
  // The home page has loaded this area before it shows them.
  homeButtonKinds.btn_map = {
    open: () => ScreenManager.inst.open(StageChooseWnd.URL),
    hintTypes: () => [HintType.HtStageBoxRwd],
  };
  homeButtonKinds.btn_map_info = {
    // Read at the tap, so the window follows the stage last chosen on the map.
    open: () => ScreenManager.inst.open(StageInfoWnd.URL, Leader.inst.stage.showStageId),
  };
}
