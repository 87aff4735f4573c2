// The battle that the server holds open, for a client that has lost the answer which would have told of it.
import { CombatFlow } from '../battle/combat_flow';
import { repeatableCall } from '../core/network/request';
import { TipToaster } from '../framework/tips';
import { Leader } from '../hero/role/leader';
import { type CombatData, CombatType } from '../messages/battle_pb';
import { MessageID } from '../messages/message_id_pb';

/** Its set-up, where the server has the run now; null when there is none. */
export async function fetchOpenBattle(): Promise<CombatData | null> {
  return (await repeatableCall(MessageID.C2S_FETCH_COMBAT_DATA)).reply;
}

/** Gives the set-up to its mode, as the answer to a start does. */
export function enterMode(setUp: CombatData): void {
  const { stage, adventure, rift } = Leader.inst;
  if (setUp.CType === CombatType.STAGE) stage.enter(setUp);
  else if (setUp.CType === CombatType.ADVENTURE) adventure.enter(setUp);
  else if (setUp.CType === CombatType.RIFT) rift.enter(setUp);
}

/** Goes on here with the run as the server has it, in place of whatever is fought. */
export function takeUp(setUp: CombatData): void {
  CombatFlow.inst.takeDown();
  enterMode(setUp);
  CombatFlow.inst.loadCombat(setUp.CType, setUp.Data);
}

/** After a new login: somebody else may have begun the battle with this id, or ended the one that is fought here. */
export async function followOpenBattle(id: number): Promise<void> {
  const flow = CombatFlow.inst;
  const { combat } = flow;
  // A run that has ended stays until the player has read its result.
  if (id === Leader.inst.combatId || combat?.prepareQuit) return;
  const setUp = id > 0 ? await fetchOpenBattle() : null;
  if (flow.combat !== combat) return;
  if (setUp) takeUp(setUp);
  else if (combat) {
    TipToaster.inst.tip('这场战斗已在别处结束');
    flow.destroyCombat();
  }
}
