/*
 * Hands the server's hint messages to HintMgr; a single record goes in as a list of one.
 */
import { registerRpcHandler } from '../../core/network/rpc';
import { MessageID } from '../../messages/message_id_pb';
import { HintMgr } from './hint_mgr';

export function initRpc(): void {
  registerRpcHandler(MessageID.S2C_UPDATE_HINT, hint => HintMgr.inst.setHints([hint]));
  registerRpcHandler(MessageID.S2C_UPDATE_HINTS, ({ Hints }) => HintMgr.inst.setHints(Hints));
}
