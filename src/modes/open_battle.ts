// The battle that the server holds open, for a client that has lost the answer which would have told of it.
import { repeatableCall } from '../core/network/request';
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
