// The open battle of a role: where it stands on its map, and what every mode does with a report.
import type { MessageInitShape } from '@bufbuild/protobuf';
import type { Tables } from '../../src/core/config/data';
import type { CombatCalcArg, CombatCalcResultSchema, MapDataSchema } from '../../src/messages/battle_pb';
import type { Player } from '../player';
import { found, need } from '../refusal';
import type { Battle } from '../store/records';
import { addCount } from './counts';
import { Res } from './resources';
import { grant, type Reward, resource } from './rewards';

export type Mode = Battle['mode'];
type Result = MessageInitShape<typeof CombatCalcResultSchema>;

const GOLD_PER_WAVE = 10000;
const maxLives: Record<Mode, number> = { stage: 2, gold: 4, dungeon: 4, rift: 2 };

/** Events of a stage, by its number of waves. */
const stageEvents: Readonly<Record<number, readonly number[]>> = {
  3: [1, 1, 4],
  4: [1, 2, 1, 6],
  5: [1, 2, 3, 2, 6],
};

const count = (to: number): number[] => Array.from({ length: to }, (_, i) => i + 1);

interface Course {
  RowCnt: number;
  ColCnt: number;
  Ranges: number[];
  EventIds: readonly number[];
}

function stageCourse(tables: Tables, stage: number): Course {
  const row = found(tables.world_config.get(stage));
  const [width = 0, height = 0] = found(tables.map_config.get(row.map)).size;
  const ranges = row.eventCnt + 1;
  const [RowCnt, ColCnt] = height > width ? [ranges, 1] : [1, ranges];
  return { RowCnt, ColCnt, Ranges: count(ranges), EventIds: found(stageEvents[row.eventCnt]) };
}

const adventure = (...EventIds: number[]): Course => ({ RowCnt: 1, ColCnt: 2, Ranges: [1, 2], EventIds });

const courses: Record<Mode, (tables: Tables, target: number) => Course> = {
  stage: stageCourse,
  gold: () => adventure(5, 5, 5, 5, 5, 5, 5, 5),
  dungeon: () => adventure(9, 1, 9, 2, 9, 1, 9, 6),
  rift: () => ({
    RowCnt: 3,
    ColCnt: 3,
    Ranges: [1, 2, 3, 6, 5, 4, 7, 8, 9],
    EventIds: [2, 2, 3, 2, 3, 2, 3, 8],
  }),
};

export const wavesOf = (tables: Tables, mode: Mode, target: number): number =>
  mode === 'rift' ? 1 : courses[mode](tables, target).EventIds.length;

function place(mode: Mode, won: number): { CurRange: number; CurEvent: number } {
  if (mode === 'rift') return { CurRange: 1, CurEvent: 1 };
  return { CurRange: mode === 'stage' ? won + 1 : 2, CurEvent: won + 1 };
}

/** The map of a mode as its open battle has left it, or at its beginning. */
export function mapMessage(
  { role, tables }: Player,
  mode: Mode,
  target: number,
): MessageInitShape<typeof MapDataSchema> {
  const battle = role.battle?.mode === mode && role.battle.target === target ? role.battle : null;
  const course = courses[mode](tables, target);
  return {
    ...course,
    EventIds: [...course.EventIds],
    ...place(mode, battle?.won ?? 0),
    LoseCnt: battle?.lives ?? maxLives[mode],
    MaxLoseCnt: maxLives[mode],
  };
}

export type AdventureMode = 'gold' | 'dungeon';

/** What so many waves are worth. */
export function worth(player: Player, mode: AdventureMode, difficulty: number, waves: number): Reward {
  if (mode === 'gold') return resource(Res.gold, GOLD_PER_WAVE * waves);
  return resource(
    Res.gemEnergy,
    found(player.tables.adventure_dungeon_diffculty.get(difficulty)).res * waves,
  );
}

/** What the run has gathered. The wave being fought counts already. */
export function gathered(player: Player, battle: Battle): Reward {
  return worth(player, battle.mode as AdventureMode, battle.target, battle.won + 1);
}

/** A run that brought nothing costs nothing, adventures excepted. */
function refundFruitless(player: Player, { mode, won, price }: Battle): boolean {
  const fruitless = won === 0 && (mode === 'stage' || mode === 'rift');
  if (fruitless) grant(player, [resource(price.kind, price.amount)]);
  return fruitless;
}

/** Ends the open battle before its time. What an adventure has gathered is the player's all the same. */
export function leaveBattle(player: Player): void {
  const { battle } = player.role;
  if (battle?.mode === 'gold' || battle?.mode === 'dungeon') grant(player, [gathered(player, battle)]);
  else if (battle) refundFruitless(player, battle);
  player.role.battle = null;
}

/** Takes the place of the battle that was open before. */
export function openBattle(player: Player, mode: Mode, target: number, price: Battle['price']): Battle {
  const { role } = player;
  leaveBattle(player);
  role.battles += 1;
  role.battle = {
    id: role.battles,
    mode,
    target,
    startedAt: player.now,
    won: 0,
    lives: maxLives[mode],
    price,
    blessings: [],
    options: [],
  };
  return role.battle;
}

/** The open battle, if the report is about it. */
export function reported(
  player: Player,
  mode: Mode,
  target: number,
  report: CombatCalcArg | undefined,
): Battle {
  const battle = found(player.role.battle);
  need(battle.mode === mode && battle.target === target);
  need(report?.Range === place(mode, battle.won).CurRange);
  return battle;
}

/** Counts a won wave; the last one ends the battle. */
export function winWave(player: Player, battle: Battle): { last: boolean } {
  battle.won += 1;
  addCount(player.role.daily, 'wave');
  const last = battle.won >= wavesOf(player.tables, battle.mode, battle.target);
  if (last) player.role.battle = null;
  return { last };
}

/** Takes a life; without one the battle ends. */
export function loseWave(player: Player, battle: Battle): Result {
  if (battle.lives > 0) {
    battle.lives -= 1;
    return { CanRevive: true };
  }
  player.role.battle = null;
  return { Reset: true, ReturnTl: refundFruitless(player, battle) };
}

/** Damage a second as reported, if it is a number at all. */
export const dpsOf = (report: CombatCalcArg | undefined): number =>
  Number.isFinite(report?.Dps)
    ? Math.min(Math.max(Math.round(report?.Dps ?? 0), 0), Number.MAX_SAFE_INTEGER)
    : 0;
