/*
 * Tells a client which battle its role is in and lets it drop that battle. The fetch takes the
 * battle from the role, and a role without one is refused by `found`. The payload is encoded with
 * the schema of its mode and travels as bytes beside a `CType`, which tells the client how to
 * decode them.
 */
import type { MessageInitShape } from '@bufbuild/protobuf';
import { AdventureCombatDataSchema } from '../../src/messages/adventure_pb';
import { type CombatDataSchema, CombatType } from '../../src/messages/battle_pb';
import { MessageID } from '../../src/messages/message_id_pb';
import { RiftCombatDataSchema } from '../../src/messages/rift_pb';
import { StageCombatDataSchema } from '../../src/messages/stage_pb';
import { encode, type Handlers } from '../link/protocol';
import type { Player } from '../player';
import { found } from '../refusal';
import { adventureMessage } from '../rules/adventures';
import { leaveBattle, mapMessage } from '../rules/battles';
import type { Battle } from '../store/records';

/** What the client needs to set up the battle. */
export function combatMessage(player: Player, battle: Battle): MessageInitShape<typeof CombatDataSchema> {
  const { id, mode, target } = battle;
  const Data = mapMessage(player, mode, target);
  // `BigInt` throws on a fraction, so `startedAt` has to be a whole number.
  const StartTime = BigInt(battle.startedAt);
  if (mode === 'stage') {
    const data = encode(StageCombatDataSchema, { StageId: target, Data, StartTime });
    return { CombatId: id, CType: CombatType.STAGE, Data: data };
  }
  if (mode === 'rift') {
    const data = encode(RiftCombatDataSchema, { RiftId: target, Data, StartTime });
    return { CombatId: id, CType: CombatType.RIFT, Data: data };
  }
  // Whatever is neither stage nor rift lands here, so a new mode needs its own branch above. The
  // target serves just to pick the map.
  const data = encode(AdventureCombatDataSchema, { AdvData: adventureMessage(player), Data, StartTime });
  return { CombatId: id, CType: CombatType.ADVENTURE, Data: data };
}

export const combat = {
  [MessageID.C2S_FETCH_COMBAT_DATA]: player => combatMessage(player, found(player.role.battle)),

  [MessageID.C2S_CLEAN_COMBAT](player) {
    leaveBattle(player);
  },
} satisfies Partial<Handlers>;
