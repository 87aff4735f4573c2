// A request that was lost with its connection may have been carried out all the same, and much that a request changes
// is told by nothing but its answer. The role's record tells it again.
import { rpcCall } from '../../core/network/rpc';
import { EquipMgr } from '../../equipment/equip/equip_mgr';
import { callSafely, logError } from '../../framework/callbacks';
import { Logger } from '../../framework/logger';
import { ForgeMgr } from '../../gems_crafting/camp/artisan/forge_mgr';
import { MessageID } from '../../messages/message_id_pb';
import type { Role } from '../../messages/role_pb';
import { SpecializeMgr } from '../skill/specialize/specialize_mgr';
import type { Leader } from './leader';

/** Each changes its models in place: screens may be open, and a battle may run. */
const followers: readonly ((role: Role, leader: Leader) => void)[] = [
  role => EquipMgr.inst.updateArrangements(role),
  role => role.Forge && ForgeMgr.inst.update(role.Forge),
  role => SpecializeMgr.inst.update(role),
  (role, leader) => role.Stage && leader.stage.update(role.Stage),
  (role, leader) => role.Adventure && leader.adventure.update(role.Adventure),
  (role, leader) => role.Rift && leader.rift.update(role.Rift),
  (role, leader) => leader.skillBar.update(role.SkSet, leader.career),
  (_role, leader) => leader.playerChar.onSkillChanged(),
];

export async function catchUp(leader: Leader): Promise<void> {
  const { errcode, reply } = await rpcCall(MessageID.C2S_SET_AND_FETCH_ROLE_DATA, { Career: leader.career });
  if (!reply) return Logger.error('[catchUp] errcode =', errcode);
  for (const follow of followers) callSafely(logError, follow, undefined, reply, leader);
}
