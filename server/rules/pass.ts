// The battle pass: a season's tracks of levels, paid for in stamina.
import type { Tables } from '../../src/core/config/data';
import { BattlePassType } from '../../src/messages/battlepass_pb';
import { found } from '../refusal';
import type { Account, Pass, Track } from '../store/records';

const SEASON_DAYS = 28;
const LEVEL_POINTS = 100;
export const POINTS_PER_STAMINA = 10;
const ALL_LEVELS = 0;

/** The free tier and the two that are bought. */
const tiers = [0, 1, 2] as const;
type Tier = (typeof tiers)[number];

const tracks = { [BattlePassType.GOLD]: 'gold', [BattlePassType.JADE]: 'jade' } as const;
export type TrackId = keyof typeof tracks;
export const trackIds: readonly TrackId[] = [BattlePassType.GOLD, BattlePassType.JADE];

/** A player, or an account that nobody plays just now. */
export interface Holder {
  readonly account: Account;
  readonly tables: Tables;
}

export const seasonOf = (day: number): number => Math.floor(day / SEASON_DAYS);

export const daysLeft = (day: number): number => SEASON_DAYS - (day % SEASON_DAYS);

const newTrack = (): Track => ({ bought: [false, false], taken: [[], [], []] });

export function newPass(season: number): Pass {
  return { season, points: 0, resets: 0, gold: newTrack(), jade: newTrack() };
}

export const trackOf = ({ account }: Holder, id: TrackId): Track => account.pass[tracks[id]];

/** The rows of both tables are alike. */
const levelsOf = ({ tables }: Holder, id: TrackId): Tables['battlepass_config'] =>
  id === BattlePassType.GOLD ? tables.battlepass_gold_config : tables.battlepass_config;

export function levelOf({ account, tables }: Holder): { level: number; points: number; needed: number } {
  const { points } = account.pass;
  const highest = tables.battlepass_config.keys.length;
  const level = Math.min(Math.floor(points / LEVEL_POINTS), highest);
  if (level === highest) return { level, points: 0, needed: 0 };
  return { level, points: points - level * LEVEL_POINTS, needed: LEVEL_POINTS };
}

/** Levels whose reward waits to be taken. */
function openLevels(holder: Holder, id: TrackId, tier: Tier): number[] {
  const { bought, taken } = trackOf(holder, id);
  if (tier > 0 && !bought[tier - 1]) return [];
  const { level } = levelOf(holder);
  return levelsOf(holder, id).keys.filter(key => key <= level && !taken[tier].includes(key));
}

export const openRewards = (holder: Holder, id: TrackId): number =>
  tiers.flatMap(tier => openLevels(holder, id, tier)).length;

/** Takes what waits of a level in all tiers, as reward strings. */
export function takeLevels(holder: Holder, id: TrackId, wanted = ALL_LEVELS): string[] {
  return tiers.flatMap(tier => {
    const levels = openLevels(holder, id, tier).filter(level => wanted === ALL_LEVELS || level === wanted);
    trackOf(holder, id).taken[tier].push(...levels);
    return levels.map(level => {
      const row = found(levelsOf(holder, id).get(level));
      return [row.reward1, row.reward2, row.reward3][tier] ?? '';
    });
  });
}
