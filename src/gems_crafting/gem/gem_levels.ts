// What the levels of a gem cost and give.
import { Data } from '../../core/config/data';
import { ResType } from '../../core/player/res_type';

/** Gem energy and gem elite. */
export interface GemPrice {
  readonly eng: number;
  readonly elite: number;
}

function cell(column: 'res' | 'cost' | 'eng' | 'elite' | 'echo', level: number, rare: number): number {
  return Data.gem_level_new.get(level)?.[`${column}${rare}`] ?? 0;
}

export function maxGemLevel(): number {
  return Data.gem_level_new.keys.length;
}

export function echoAt(level: number, rare: number): number {
  return cell('echo', level, rare);
}

/** Of the step from this level to the next. */
export function upgradePrice(level: number, rare: number): GemPrice {
  return { eng: cell('res', level, rare), elite: cell('cost', level, rare) };
}

/** What is left of a gem that was never upgraded. */
export function scrapValue(level: number, rare: number): GemPrice {
  return { eng: cell('eng', level, rare), elite: cell('elite', level, rare) };
}

export function sumOf(prices: readonly GemPrice[]): GemPrice {
  return {
    eng: prices.reduce((sum, { eng }) => sum + eng, 0),
    elite: prices.reduce((sum, { elite }) => sum + elite, 0),
  };
}

/** As reward strings, without what is 0. */
export function toRewards({ eng, elite }: GemPrice): string[] {
  const amounts = [
    [ResType.T_GEM_ENG, eng],
    [ResType.T_GEM_ELITE, elite],
  ];
  return amounts.filter(([, amount]) => amount > 0).map(([kind, amount]) => `resource:${kind}:${amount}`);
}
