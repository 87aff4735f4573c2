import { registerRpcHandler } from '../../core/network/rpc';
import { factory } from '../../kit/packages/factory';
import { MessageID } from '../../messages/message_id_pb';
import { UI_redhint } from '../../screen_bindings/basic';
import { HintMgr } from './hint_mgr';
import { RedHintCom } from './red_hint_com';

/** To be called when the basic package is bound: its red dots then follow their hints. */
export function init(): void {
  factory.register(UI_redhint.URL, RedHintCom);
  registerRpcHandler(MessageID.S2C_UPDATE_HINT, hint => HintMgr.inst.setHints([hint]));
  registerRpcHandler(MessageID.S2C_UPDATE_HINTS, ({ Hints }) => HintMgr.inst.setHints(Hints));
}
