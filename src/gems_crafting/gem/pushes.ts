/*
 * Passes the server's gem pushes on to GemMgr once initRpc has run; the instance is looked up at
 * each push, not at registration.
 */
import { registerRpcHandler } from '../../core/network/rpc';
import { MessageID } from '../../messages/message_id_pb';
import { GemMgr } from './gem_mgr';

export function initRpc(): void {
  registerRpcHandler(MessageID.S2C_SYNC_GEM, gem => GemMgr.inst.updateGem(gem));
  // A message without G changes nothing.
  registerRpcHandler(MessageID.S2C_SYNC_GEM_MODIFY, ({ G }) => G && GemMgr.inst.updateGem(G));
  registerRpcHandler(MessageID.S2C_SYNC_POS_GEM, info => GemMgr.inst.updatePosGem(info));
  registerRpcHandler(MessageID.S2C_SYNC_SLOT_GEM, info => GemMgr.inst.updateSlot(info));
  registerRpcHandler(MessageID.S2C_SYNC_GEM_MISC, misc => GemMgr.inst.updateMisc(misc));
}
