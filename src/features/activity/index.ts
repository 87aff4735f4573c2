import { registerRpcHandler } from '../../core/network/rpc';
import { areaLoader, registerView } from '../../core/res/screens';
import { ScreenManager } from '../../framework/screens';
import { MessageID } from '../../messages/message_id_pb';
import { load as loadReward } from '../../modes/reward/package';
import { bindUI } from '../../screen_bindings/activity';
import { homeButtonKinds } from '../home/home_buttons';
import { UnlockFuncId } from '../home/unlock_func_id';
import { ActivityMgr } from './activity_mgr';
import { ActivityView } from './activity_view';

const loader = areaLoader([['activity', bindUI]], () => registerView(ActivityView), [() => loadReward()]);

export function load(): Promise<boolean> {
  return loader.run();
}

export function init(): void {
  registerRpcHandler(MessageID.S2C_SYNC_ACTIVITIES, list => ActivityMgr.inst.updateBriefList(list));
  registerRpcHandler(MessageID.S2C_SYNC_ACT_ITEMS, list => ActivityMgr.inst.updateActItems(list));
  homeButtonKinds.btn_activity = {
    open: async () => (await load()) && ScreenManager.inst.open(ActivityView.URL),
    func: UnlockFuncId.ACTIVITY,
    hintTypes: () => ActivityMgr.inst.getAllRedHintTypes(),
  };
}
