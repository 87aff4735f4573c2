/*
 * Runs the rift, a row of numbered floors that open one after another. Starting a floor takes a
 * ticket and opens a battle; the report of its end closes that battle, records the time and pays
 * out pieces and loot on a win. The floor records in the role decide which floors may be started
 * and feed the messages that show progress.
 */
import type { MessageInitShape } from '@bufbuild/protobuf';
import { MessageID } from '../../src/messages/message_id_pb';
import type { RiftDataSchema, RiftItemSchema } from '../../src/messages/rift_pb';
import type { Handlers } from '../link/protocol';
import type { Player } from '../player';
import { found, need } from '../refusal';
import { dpsOf, loseWave, mapMessage, openBattle, reported, winWave } from '../rules/battles';
import { dayOf, secondsToNextWeek, weekOf } from '../rules/calendar';
import { pickWeighted } from '../rules/chance';
import { dropPiece } from '../rules/pieces';
import { Res } from '../rules/resources';
import { drawTable, grant, pay, pickUp, resource } from '../rules/rewards';
import { needUnlocked } from '../rules/unlocks';
import { combatMessage } from './combat';

const LOOT = '410';
const PIECES = 2;
const BLESSINGS = 3;
/** How often a piece has rarity 1 to 5. */
const rarities = [0, 0, 70, 22, 8];

function floorMessage(player: Player, floor: number): MessageInitShape<typeof RiftItemSchema> {
  const record = player.role.floors[floor];
  return {
    RiftId: floor,
    Passed: record !== undefined,
    PassTime: record?.time ?? 0,
    MapData: mapMessage(player, 'rift', floor),
  };
}

/** Each week has the next ones. */
export function weeksBlessings({ now, tables }: Player): number[] {
  // The window moves on by three a week and wraps around. With 7 blessings, week 5 starts at 15 %
  // 7 = 1 and takes indexes 1, 2 and 3; week 6 takes 4, 5 and 6. With fewer than three blessings
  // the length shrinks, so none comes twice.
  const ids = tables.rift_buff.keys;
  const first = BLESSINGS * weekOf(dayOf(now));
  return Array.from({ length: Math.min(BLESSINGS, ids.length) }, (_, i) => ids[(first + i) % ids.length]);
}

export function riftMessage(player: Player): MessageInitShape<typeof RiftDataSchema> {
  const { role } = player;
  const passed = Object.keys(role.floors).map(Number);
  // The current floor may not have been passed yet, so it is added; the Set drops it if it has.
  const floors = [...new Set([...passed, role.floor])];
  return {
    CurRiftId: role.floor,
    MaxRiftId: Math.max(0, ...passed),
    BuffIds: weeksBlessings(player),
    RefreshTime: secondsToNextWeek(player.now),
    Rifts: floors.map(floor => floorMessage(player, floor)),
  };
}

export const rift = {
  [MessageID.C2S_START_RIFT_COMBAT](player, { RiftId }) {
    const { role, tables } = player;
    needUnlocked(player, 'rift');
    // The floor has to exist, and the one before it needs a record; floor 1 has none before it.
    // This comes before the payment, so a closed floor costs no ticket.
    need(tables.rift_config.get(RiftId) && (RiftId === 1 || role.floors[RiftId - 1]));
    const price = { kind: Res.riftTicket, amount: 1 };
    pay(player, [resource(price.kind, price.amount)]);
    // Remembers the floor last started, passed or not, which riftMessage reports as the current
    // one.
    role.floor = RiftId;
    return combatMessage(player, openBattle(player, 'rift', RiftId, price));
  },

  [MessageID.C2S_END_RIFT_COMBAT](player, { RiftId, CalcArg }) {
    const { role, tables } = player;
    const battle = reported(player, 'rift', RiftId, CalcArg);
    // Measured from the stored start of the battle to this request, not taken from the client's
    // report.
    const time = player.now - battle.startedAt;
    if (!CalcArg?.IsWin) {
      return {
        Result: loseWave(player, battle),
        LastPassTime: time,
        CurRift: floorMessage(player, RiftId),
      };
    }
    winWave(player, battle);
    const row = found(tables.rift_config.get(RiftId));
    // Read before the record below is written, as the reply must still know whether this was the
    // first pass.
    const before = role.floors[RiftId];
    // A late win is paid, and counts for nothing else.
    const inTime = time <= row.time;
    // With a limit of 300 seconds, a first win in 280 is recorded, a later one in 290 changes
    // nothing, and one in 260 replaces both time and dps.
    if (inTime && (!before || time < before.time)) role.floors[RiftId] = { time, dps: dpsOf(CalcArg) };
    // The first level in the row sets the level of the dropped pieces; an empty list gives level
    // 1.
    const [level = 1] = row.npc_level;
    const pieces = Array.from({ length: PIECES }, () =>
      pickUp(player, dropPiece(player, level, pickWeighted(player.random, rarities) + 1)),
    );
    // Passed is true just for the first win in time on a floor that has a next one, so neither a
    // repeat nor the last floor reports it.
    return {
      Result: { Reset: true, Rewards: { Rewards: [...pieces, ...grant(player, drawTable(player, LOOT))] } },
      LastPassTime: time,
      Passed: inTime && !before && tables.rift_config.get(RiftId + 1) !== undefined,
      CurRift: floorMessage(player, RiftId),
    };
  },
} satisfies Partial<Handlers>;
