/*
 * Passes three kinds of server push on to the client's state: the role brief and the buy info go
 * to `Leader`, the resource maximums to `ResourceMgr`. `inst` is looked up when a push arrives, so
 * it reaches whichever instance is current then.
 */
import { registerRpcHandler } from '../../core/network/rpc';
import { ResourceMgr } from '../../core/player/resource_mgr';
import { Logger } from '../../framework/logger';
import { MessageID } from '../../messages/message_id_pb';
import { Leader } from './leader';

export function initRpc(): void {
  registerRpcHandler(MessageID.S2C_SYNC_ROLE_BRIEF, brief => {
    Logger.log('[rpc_SyncRoleBrief] args =', brief);
    Leader.inst.updateBrief(brief);
  });
  registerRpcHandler(MessageID.S2C_SYNC_ROLE_BUY_INFO, info => {
    Logger.log('[rpc_SyncRoleBuyInfo] args =', info);
    Leader.inst.updateBuyInfo(info);
  });
  registerRpcHandler(MessageID.S2C_SYNC_MAX_RES, maxRes => {
    Logger.log('[rpc_SyncMaxResNum] args =', maxRes);
    ResourceMgr.inst.updateMaxRes(maxRes);
  });
}
