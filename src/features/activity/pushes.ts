/*
 * Hands the pushed activity list and the pushed activity items to ActivityMgr, whose instance is
 * looked up at each push.
 */
import { registerRpcHandler } from '../../core/network/rpc';
import { MessageID } from '../../messages/message_id_pb';
import { ActivityMgr } from './activity_mgr';

export function initRpc(): void {
  registerRpcHandler(MessageID.S2C_SYNC_ACTIVITIES, list => ActivityMgr.inst.updateBriefList(list));
  registerRpcHandler(MessageID.S2C_SYNC_ACT_ITEMS, list => ActivityMgr.inst.updateActItems(list));
}
