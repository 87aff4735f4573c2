import { registerRpcHandler } from '../../core/network/rpc';
import { Leader } from '../../hero/role/leader';
import { MessageID } from '../../messages/message_id_pb';
import { outside } from './outside';
import * as screens from './rift_screens';

export { load } from './package';

export function init(): void {
  registerRpcHandler(MessageID.S2C_SYNC_RIFT_ITEM, floor => Leader.inst.rift.updateRift(floor));
  registerRpcHandler(MessageID.S2C_SYNC_RIFT_DATA, data => Leader.inst.rift.update(data));
  outside.screens = screens;
}
