import { registerRpcHandler } from '../../core/network/rpc';
import { Leader } from '../../hero/role/leader';
import { MessageID } from '../../messages/message_id_pb';

export function init(): void {
  registerRpcHandler(MessageID.S2C_SYNC_STAGE_DATA, data => Leader.inst.stage.update(data));
}
