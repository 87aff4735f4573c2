import { homeButtonKinds } from '../../features/home/home_buttons';
import { homePageKinds, Tab } from '../../features/home/home_pages';
import { UnlockFuncId } from '../../features/home/unlock_func_id';
import { ScreenManager } from '../../framework/screens';
import { HintType } from '../../screens/hint/hint_type';
import { CampCom } from './camp_com';
import { CampMgr } from './camp_mgr';
import { ExploreView } from './explore/explore_view';
import { load } from './package';
import { initRpc } from './pushes';

export { load };

export function init(): void {
  initRpc();
  homePageKinds[Tab.Camp] = {
    load,
    create: CampCom.create,
    func: UnlockFuncId.CAMP,
    hintTypes: () => CampMgr.inst.hintTypes,
  };
  homeButtonKinds.btn_explore = {
    open: async () => (await load()) && ScreenManager.inst.open(ExploreView.URL),
    func: UnlockFuncId.EXPLORE,
    hintTypes: () => [HintType.HtOfflineBonus],
  };
}
