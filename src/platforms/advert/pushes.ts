/*
 * Passes advert records pushed by the server to the manager, which ignores types it does not hold
 * yet.
 */
import { registerRpcHandler } from '../../core/network/rpc';
import { MessageID } from '../../messages/message_id_pb';
import { AdvertMgr } from './advert_mgr';

export function initRpc(): void {
  registerRpcHandler(MessageID.S2C_SYNC_ADVERT_INFO, record => AdvertMgr.inst.updateAdvertInfo(record));
}
