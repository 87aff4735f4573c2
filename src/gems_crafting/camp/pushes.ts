/*
 * Routes three server messages into CampMgr, single tasks going on to its taskMgr. The manager is
 * looked up when a message arrives, not at registration.
 */
import { registerRpcHandler } from '../../core/network/rpc';
import { MessageID } from '../../messages/message_id_pb';
import { CampMgr } from './camp_mgr';

export function initRpc(): void {
  registerRpcHandler(MessageID.S2C_SYNC_CAMP_DATA, data => CampMgr.inst.update(data));
  registerRpcHandler(MessageID.S2C_SYNC_CAMP_TASK, task => CampMgr.inst.taskMgr.updateTask(task));
  registerRpcHandler(MessageID.S2C_SYNC_OFFLINE_BONUS, bonus => CampMgr.inst.updateOfflineBonus(bonus));
}
