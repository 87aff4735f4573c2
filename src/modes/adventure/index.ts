import { registerRpcHandler } from '../../core/network/rpc';
import { Leader } from '../../hero/role/leader';
import { MessageID } from '../../messages/message_id_pb';
import * as screens from './adventure_screens';
import { outside } from './outside';

export { load } from './package';

export function init(): void {
  registerRpcHandler(MessageID.S2C_SYNC_ADVENTURE_DATA, data => Leader.inst.adventure.onPushed(data));
  outside.screens = screens;
}
