/*
 * Joins the home to the rest of the client. `init` registers the server pushes and fills both
 * hooks of `outside`, which are null until then.
 */
import { IS_RELEASE } from '../../framework/build';
import { ScreenManager } from '../../framework/screens';
import { FunctionUnlockPanel } from '../../screens/common/function_unlock_panel';
import { HomeView } from './home_view';
import { outside } from './outside';
import { initRpc } from './pushes';
import { testFunctionUnlock } from './unlock_mgr';

export { load } from './package';

export function init(): void {
  initRpc();
  outside.isHomeShown = () => {
    // Without a view the answer is false, as it is for a hidden one.
    const view = ScreenManager.inst.getView<HomeView>(HomeView.URL);
    return view ? view.isShow() && !view.hidden : false;
  };
  outside.showFunctionUnlock = funcId => ScreenManager.inst.open(FunctionUnlockPanel, funcId);
  if (!IS_RELEASE) Object.assign(globalThis, { testFunctionUnlock });
}
