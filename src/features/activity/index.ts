/*
 * Loads the activity screens and routes the two activity pushes into ActivityMgr. One shared
 * loader binds the package, registers the view and brings in the reward package, while init
 * attaches handlers that look up the manager only when a push arrives.
 */
import { registerRpcHandler } from '../../core/network/rpc';
import { areaLoader, registerView } from '../../core/res/screens';
import { MessageID } from '../../messages/message_id_pb';
import { load as loadReward } from '../../modes/reward/package';
import { bindUI } from '../../screen_bindings/activity';
import { ActivityMgr } from './activity_mgr';
import { ActivityView } from './activity_view';

const loader = areaLoader([['activity', bindUI]], () => registerView(ActivityView), [() => loadReward()]);

export function load(): Promise<boolean> {
  return loader.run();
}

export function init(): void {
  registerRpcHandler(MessageID.S2C_SYNC_ACTIVITIES, list => ActivityMgr.inst.updateBriefList(list));
  registerRpcHandler(MessageID.S2C_SYNC_ACT_ITEMS, list => ActivityMgr.inst.updateActItems(list));
}
