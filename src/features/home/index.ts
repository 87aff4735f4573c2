import { ScreenManager } from '../../framework/screens';
import { Leader } from '../../hero/role/leader';
import { load as loadRole } from '../../hero/role/package';
import { load as loadSkill } from '../../hero/skill';
import { FunctionUnlockPanel } from '../../screens/common/function_unlock_panel';
import { outside as hint } from '../../screens/hint/outside';
import { HomeCom } from './home_com';
import { homePageKinds } from './home_pages';
import { HomeView, Tab } from './home_view';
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
    load: async () => (await loadRole()) && (await loadSkill()),
    create: HomeCom.create,
  };
  Object.assign(globalThis, { testFunctionUnlock });
}
