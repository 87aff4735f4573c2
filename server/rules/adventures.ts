// The two adventures: what a run gathers, its blessings, and how the client sees them.
import type { MessageInitShape } from '@bufbuild/protobuf';
import {
  type AdvDunBuffSchema,
  type AdventureDataSchema,
  AdventureType,
} from '../../src/messages/adventure_pb';
import type { Player } from '../player';
import { found } from '../refusal';
import type { Battle, Blessing } from '../store/records';
import { type AdventureMode, gathered, mapMessage, wavesOf } from './battles';
import { pickSome } from './chance';
import { countOf } from './counts';

/**
 * Each mode has its own: the client is sent this number less what role.daily counts under 'gold'
 * or 'dungeon'.
 */
export const ATTEMPTS = 2;
const OPTIONS = 3;

/** Blessings that the next won wave can bring; the last wave brings none. */
export function drawOptions(player: Player, battle: Battle): Blessing[] {
  const { random, tables } = player;
  // A dungeon has 8 waves. With 6 won, the seventh can still bring blessings; with 7 won only the
  // last is left, so the list is empty.
  if (battle.won >= wavesOf(tables, 'dungeon', battle.target) - 1) return [];
  const levels = new Map(battle.blessings.map(({ id, level }) => [id, level]));
  // A blessing at its highest level is not offered again. Fewer than OPTIONS may then be open, and
  // pickSome returns them all.
  const open = tables.adventure_dungeon_buff.keys.filter(
    id => (levels.get(id) ?? 0) < found(tables.adventure_dungeon_buff.get(id)).max,
  );
  // An option carries the level it would have once taken: 1 for a new blessing, 3 for one held at
  // level 2.
  return pickSome(random, open, OPTIONS).map(id => ({ id, level: (levels.get(id) ?? 0) + 1 }));
}

export function blessingMessage(
  player: Player,
  { id, level }: Blessing,
): MessageInitShape<typeof AdvDunBuffSchema> {
  return { Id: id, CurLv: level, MaxLv: found(player.tables.adventure_dungeon_buff.get(id)).max };
}

export function adventureMessage(player: Player): MessageInitShape<typeof AdventureDataSchema> {
  const { role, tables } = player;
  const { battle, daily } = role;
  // The wave being fought counts already, so a gold run with nothing won shows 10000. A mode
  // without an open run shows 0.
  const cumulated = (mode: AdventureMode) => (battle?.mode === mode ? gathered(player, battle).amount : 0);
  const running = battle?.mode === 'dungeon' ? battle : null;
  const blessings = (list: Blessing[]) => list.map(blessing => blessingMessage(player, blessing));
  // An open stage or rift battle gives None here. Each map shows the progress of a run only if the
  // target passed to mapMessage equals the battle's: 0 for gold, role.difficulty for the dungeon.
  // Otherwise it shows the beginning.
  return {
    CurType:
      battle?.mode === 'gold' ? AdventureType.Gold : running ? AdventureType.Dungeon : AdventureType.None,
    GoldAdv: {
      RestCnt: ATTEMPTS - countOf(daily, 'gold'),
      MaxCnt: ATTEMPTS,
      CumuGold: cumulated('gold'),
      Passed: role.goldPassed,
      MapData: mapMessage(player, 'gold', 0),
    },
    DunAdv: {
      RestCnt: ATTEMPTS - countOf(daily, 'dungeon'),
      MaxCnt: ATTEMPTS,
      LastDifficulty: role.difficulty,
      CumuEng: cumulated('dungeon'),
      Rogue: running
        ? { Buffs: blessings(running.blessings), NextOpts: blessings(running.options) }
        : undefined,
      Difficulties: tables.adventure_dungeon_diffculty.keys.map(Difficulty => ({
        Difficulty,
        Passed: role.difficulties.includes(Difficulty),
      })),
      MapData: mapMessage(player, 'dungeon', role.difficulty),
    },
  };
}
