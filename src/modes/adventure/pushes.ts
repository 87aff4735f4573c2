/*
 * Hands the adventure data that the server pushes to the adventure model of the leader.
 */
import { registerRpcHandler } from '../../core/network/rpc';
import { Leader } from '../../hero/role/leader';
import { MessageID } from '../../messages/message_id_pb';

export function initRpc(): void {
  registerRpcHandler(MessageID.S2C_SYNC_ADVENTURE_DATA, data => Leader.inst.adventure.onPushed(data));
}
