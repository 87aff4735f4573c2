/*
 * Routes the three battle pass pushes to BattlePassMgr; pushed items go on to the track that their
 * Bt names, if there is one.
 */
import { registerRpcHandler } from '../../core/network/rpc';
import { MessageID } from '../../messages/message_id_pb';
import { BattlePassMgr } from './battle_pass_mgr';

export function initRpc(): void {
  registerRpcHandler(MessageID.S2C_SYNC_BATTLE_PASS, data => BattlePassMgr.inst.update(data));
  registerRpcHandler(MessageID.S2C_SYNC_BP_LEVEL, level => BattlePassMgr.inst.updateLevelInfo(level));
  registerRpcHandler(MessageID.S2C_SYNC_BP_ITEMS, items => BattlePassMgr.inst.getBp(items.Bt)?.update(items));
}
