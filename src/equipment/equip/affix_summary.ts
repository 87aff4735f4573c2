// All affixes of what the hero wears, as lines of text: one by one, or those of one kind added up.
import { Data } from '../../core/config/data';
import type { Affix } from './affix';
import { type AffixRow, lineColor } from './affix_row';
import { calcDesc } from './calc_desc';

/** Affixes of one kind. */
type Group = readonly [Affix, ...Affix[]];

/** Those that give skills come first. */
function inOrder(affixes: readonly Affix[]): Affix[] {
  // Rank 0 sorts before rank 1; within a rank the lower confId comes first.
  const rank = (affix: Affix) => (affix.skillIds.length > 0 ? 0 : 1);
  // Sorting a copy leaves the caller's array as it was. Equal affixes keep their given order,
  // since the sort is stable.
  return [...affixes].sort((a, b) => rank(a) - rank(b) || a.confId - b.confId);
}

/**
 * A Map yields its keys in the order of insertion, so the groups keep the order of inOrder.
 */
function groupsOf(affixes: readonly Affix[]): Group[] {
  const groups = new Map<number, Group>();
  for (const affix of inOrder(affixes)) {
    const group = groups.get(affix.confId);
    groups.set(affix.confId, group ? [...group, affix] : [affix]);
  }
  return [...groups.values()];
}

/**
 * The first affix can speak for the colour of the group, because all share one confId and thus the
 * same skills.
 */
function lineOf(row: AffixRow, value: number, [first]: Group): string {
  return `#c${lineColor(first.skillIds.length > 0)}${calcDesc(row.desc, value, 1, row.force_int > 0)}#n`;
}

export function singleLines(affixes: readonly Affix[]): string[] {
  return inOrder(affixes).map(affix => affix.desc);
}

export function mergedPieceLines(affixes: readonly Affix[]): string[] {
  return groupsOf(affixes).map(group => {
    const row = Data.equip_random_affix.get(group[0].confId);
    // Without a row or a template nothing can be added up, and the first affix's own line stands
    // for the group.
    if (!row?.desc) return group[0].desc;
    const values = group.map(affix => affix.displayValue);
    const sum = values.reduce((total, { val }) => total + val, 0);
    // Shares keep their fraction, since rounding down would turn 0.05 into 0. Fixed values lose it
    // only after adding: 5 + 7.5 gives 12.
    return lineOf(row, values.some(({ isPercent }) => isPercent) ? sum : Math.floor(sum), group);
  });
}

export function mergedGemLines(affixes: readonly Affix[]): string[] {
  return groupsOf(affixes).map(group => {
    const row = Data.gem_random_affix.get(group[0].confId);
    const levels = group.reduce((total, { level }) => total + level, 0);
    if (!row) return `${group[0].desc} #c999999[数量${group.length}总等级${levels}]#n`;
    // A row without the field "corrected" subtracts 0; otherwise it is taken off once per group,
    // not once per gem.
    const value = row.base * levels - Number(Reflect.get(row, 'corrected') ?? 0);
    const line = lineOf(row, row.force_int > 0 ? Math.round(value) : value, group);
    return `${line} #c999999[总等级${levels} 数量${group.length}]#n`;
  });
}
