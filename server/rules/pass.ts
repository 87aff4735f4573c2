// The battle pass: a season's track of levels, paid for in stamina.
import type { Pass, Track } from '../store/records';

const SEASON_DAYS = 28;
const LEVEL_POINTS = 100;
export const POINTS_PER_STAMINA = 10;

export const seasonOf = (day: number): number => Math.floor(day / SEASON_DAYS);

export const daysLeft = (day: number): number => SEASON_DAYS - (day % SEASON_DAYS);

const newTrack = (): Track => ({ bought: [false, false], taken: [[], [], []] });

export function newPass(season: number): Pass {
  return { season, points: 0, resets: 0, gold: newTrack(), jade: newTrack() };
}

export function passLevel(pass: Pass, maxLevel: number): { level: number; points: number; needed: number } {
  const level = Math.min(Math.floor(pass.points / LEVEL_POINTS), maxLevel);
  if (level === maxLevel) return { level, points: 0, needed: 0 };
  return { level, points: pass.points - level * LEVEL_POINTS, needed: LEVEL_POINTS };
}
