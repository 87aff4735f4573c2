/*
 * Hands pushed buff records to BuffMgr, looking the manager up at each push.
 */
import { registerRpcHandler } from '../../core/network/rpc';
import { MessageID } from '../../messages/message_id_pb';
import { BuffMgr } from './buff_mgr';

export function initRpc(): void {
  registerRpcHandler(MessageID.S2C_SYNC_BUFF_ITEM, record => BuffMgr.inst.updateBuff(record));
}
