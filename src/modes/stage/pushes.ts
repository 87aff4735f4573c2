/*
 * Routes the server's pushes about stages, dungeons and realms to the models under `Leader.inst`,
 * which is looked up when a message arrives and not at registration.
 */
import { registerRpcHandler } from '../../core/network/rpc';
import { Leader } from '../../hero/role/leader';
import { MessageID } from '../../messages/message_id_pb';

export function initRpc(): void {
  registerRpcHandler(MessageID.S2C_SYNC_STAGE_DATA, data => Leader.inst.stage.update(data));
  registerRpcHandler(MessageID.S2C_SYNC_STAGE_MOP, counts => Leader.inst.stage.updateMop(counts));
  registerRpcHandler(MessageID.S2C_SYNC_DUNGEON_BOSS, bosses => Leader.inst.dungeon.updateBoss(bosses));
  registerRpcHandler(MessageID.S2C_SYNC_DUNGEON_TIME, times =>
    Leader.inst.dungeon.updateDunTime(times, false),
  );
  registerRpcHandler(MessageID.S2C_SYNC_DUNGEON_MOP, counts => Leader.inst.dungeon.updateDunMop(counts));
  registerRpcHandler(MessageID.S2C_SYNC_REALM_BOSS, bosses => Leader.inst.realm.updateBoss(bosses));
  // Replaces all three guarantees at once; a realm window shows them when it next opens.
  registerRpcHandler(MessageID.S2C_SYNC_REALM_KEY, keys => Leader.inst.realm.updateKey(keys));
}
