import type { Affix } from './affix';
import type { Equip } from './equip';

/** By rarity. */
const QUALITY_BASE_MULTIPLIERS = [1, 1, 1.2, 1.5, 2, 2.5, 3, 4, 5];
const LEVEL_DECAY_FACTOR = 0.98;
const AFFIX_QUALITY_WEIGHTS = { PERFECT: 1.15, EXCELLENT: 1.1, GOOD: 1.05, NORMAL: 1 };
const AFFIX_TYPE_WEIGHTS = { DAMAGE: 1.3, DEFENSE: 1, UTILITY: 1.1, SPECIAL: 1.5 };
const ATTRIBUTE_VALUE_TYPE_WEIGHTS = { PERCENTAGE: 1, FIXED_VALUE: 1.4, SPECIAL_EFFECT: 1.6 };
/** An attack affix counts more on a weapon, and its roll less. */
const ON_WEAPON = { bonus: 1.2, highestQuality: 1.08 };

/** In each of these tables the first line that fits holds. From this share of the highest roll on: */
const rollWeights = [
  [0.95, AFFIX_QUALITY_WEIGHTS.PERFECT],
  [0.85, AFFIX_QUALITY_WEIGHTS.EXCELLENT],
  [0.7, AFFIX_QUALITY_WEIGHTS.GOOD],
] as const;

/** By the affix's name. */
const typeWeights = [
  [/伤害|攻击|暴击|穿透/, AFFIX_TYPE_WEIGHTS.DAMAGE],
  [/护甲|抗性|格挡|减伤/, AFFIX_TYPE_WEIGHTS.DEFENSE],
  [/技能|冷却|消耗|范围/, AFFIX_TYPE_WEIGHTS.SPECIAL],
] as const;

/** By its name and its line. */
const valueWeights = [
  [/技能等级|等级\+|额外|概率|次数|层数/, ATTRIBUTE_VALUE_TYPE_WEIGHTS.SPECIAL_EFFECT],
  [/\d%|百分比/, ATTRIBUTE_VALUE_TYPE_WEIGHTS.PERCENTAGE],
] as const;

/** For so many affixes or more, on top of 40 for each. */
const countBonuses = [
  [8, 240],
  [6, 120],
  [4, 40],
] as const;

/** Gives a piece the one number that ranks it. */
export class EquipScoreCalculator {
  static calculateComprehensiveScore(eq: Equip | null | undefined): number {
    if (!eq) return 0;
    const isWeapon = (eq.type >= 1 && eq.type <= 50) || (eq.type >= 101 && eq.type <= 150);
    const base = 5 * Math.max(0, eq.level) + (isWeapon ? damageScore(eq) : 0);
    const affixes = eq.affixs.reduce((sum, affix) => sum + affixScore(affix, isWeapon), 0);
    const count = eq.affixs.length;
    const countBonus = 40 * count + (byThreshold(countBonuses, count) ?? 0);
    return Math.floor((base + affixes) * (QUALITY_BASE_MULTIPLIERS[eq.rare] ?? 1) + countBonus);
  }
}

function damageScore({ DMG, level }: Equip): number {
  return DMG * (0.15 + 0.45 * LEVEL_DECAY_FACTOR ** Math.max(0, 2 * (level - 1)));
}

function affixScore(affix: Affix, onWeapon: boolean): number {
  const { desc } = affix;
  const name = affix.name || affix.randomName;
  const attacks = affix.prop.some(part => /ADM|STR|DEX|INT/i.test(part));
  const weaponDamage = attacks && /武器伤害\+(\d+)/.exec(desc);
  const score = weaponDamage ? 0.8 * Number(weaponDamage[1]) : affix.score;
  const quality =
    byThreshold(rollWeights, affix.float / (affix.maxfloat || 1)) ?? AFFIX_QUALITY_WEIGHTS.NORMAL;
  const rolled =
    attacks && onWeapon
      ? score * Math.min(quality, ON_WEAPON.highestQuality) * ON_WEAPON.bonus
      : score * quality;
  const typeWeight = byWords(typeWeights, name) ?? AFFIX_TYPE_WEIGHTS.UTILITY;
  const valueWeight = byWords(valueWeights, `${name} ${desc}`) ?? ATTRIBUTE_VALUE_TYPE_WEIGHTS.FIXED_VALUE;
  return rolled * typeWeight * valueWeight * (1 + 0.1 * affix.refineCnt);
}

function byThreshold(table: readonly (readonly [number, number])[], value: number): number | undefined {
  return table.find(([least]) => value >= least)?.[1];
}

function byWords(table: readonly (readonly [RegExp, number])[], text: string): number | undefined {
  return table.find(([words]) => words.test(text))?.[1];
}
