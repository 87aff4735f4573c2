import { load as loadCombat } from '../../battle/views/package';
import { ScreenManager } from '../../framework/screens';
import { Leader } from '../../hero/role/leader';
import { load as loadStage } from '../../modes/stage/package';
import { UI_help_panel } from '../../screen_bindings/help';
import { FunctionUnlockPanel } from '../../screens/common/function_unlock_panel';
import { outside as hint } from '../../screens/hint/outside';
import { GiftCodeWnd } from './gift_code_wnd';
import { homeButtonKinds } from './home_buttons';
import { HomeCom } from './home_com';
import { homePageKinds, Tab } from './home_pages';
import { HomeView } from './home_view';
import { outside } from './outside';
import { initRpc } from './pushes';
import { testFunctionUnlock, UnlockMgr } from './unlock_mgr';

export { load } from './package';

export function init(): void {
  initRpc();
  hint.getUnlockLevel = funcId => UnlockMgr.inst.getUnlockLevel(funcId);
  hint.stageMgr = () => Leader.inst.stage;
  outside.isHomeShown = () => {
    const view = ScreenManager.inst.getView<HomeView>(HomeView.URL);
    return view ? view.isShow() && !view.hidden : false;
  };
  outside.showFunctionUnlock = funcId => ScreenManager.inst.open(FunctionUnlockPanel.URL, funcId);
  homePageKinds[Tab.Home] = {
    load: async () => (await loadStage()) && (await loadCombat()),
    create: HomeCom.create,
  };
  homeButtonKinds.btn_code = { open: () => ScreenManager.inst.open(GiftCodeWnd.URL) };
  homeButtonKinds.btn_help = { open: () => ScreenManager.inst.open(UI_help_panel.URL) };
  Object.assign(globalThis, { testFunctionUnlock });
}
