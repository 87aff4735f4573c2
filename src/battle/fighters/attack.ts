// How each kind of fighter rolls the damage of a hit, before its target defends itself.
import { Rare } from '../../hero/role/kinds';
import { TriggerTiming } from '../../hero/skill/consts';
import type { Skill } from '../skills/skill';
import type { CombatUnit } from './combat_unit';
import { type DamageResult, happens } from './defence';

/** A hit before its attacker's bonuses. */
export interface Attack {
  readonly dmg: number;
  /** None for the damage of a status, which can be neither dodged nor blocked. */
  readonly skill: Skill | null;
  readonly element: number;
  /** An amount above 0 is dealt as it is, in place of all this. */
  readonly trueDmg?: number;
}

const MAX_SPLASH_CHANCE = 0.3;

export function calcHeroDmg(hero: CombatUnit, target: CombatUnit, attack: Attack): DamageResult {
  const { skill, element } = attack;
  const extra = { etype: element };
  let dmg = attack.dmg + (skill ? ofSkill(hero, 'EDM', skill) : hero.getPropVal('EDM'));
  dmg += hero.trigger(TriggerTiming.PreEdm, skill, target, dmg, extra);
  dmg *= increases(hero, element, target.rare >= Rare.BY) * (1 + ofSkill(hero, 'SDI', skill));
  const critical = rollsCritical(hero, target, attack);
  if (critical)
    dmg *= criticalFactor(hero, skill, hero.trigger(TriggerTiming.PreChd, skill, target, dmg, extra));
  const splashRate = skill ? rollSplash(hero, target, skill) : 0;
  if (skill) dmg += hero.trigger(TriggerTiming.AftSkill, skill, target, dmg);
  return hero.calcDmgWithTar(target, { ...attack, dmg, critical, splashRate });
}

/** Monsters know neither critical hits nor bonuses. */
export function calcMonsterDmg(monster: CombatUnit, target: CombatUnit, attack: Attack): DamageResult {
  const { skill } = attack;
  let { dmg } = attack;
  if (skill) dmg += monster.trigger(TriggerTiming.AftSkill, skill, target, dmg);
  return monster.calcDmgWithTar(target, { ...attack, dmg });
}

export function calcSummonDmg(summon: CombatUnit, target: CombatUnit, attack: Attack): DamageResult {
  const { skill, element } = attack;
  let dmg = attack.dmg + summon.getPropVal('EDM');
  if (skill) dmg += summon.trigger(TriggerTiming.AftSkill, skill, target, dmg);
  dmg *= increases(summon, element, target.rare >= Rare.JY);
  const critical = rollsCritical(summon, target, attack);
  if (critical) dmg *= criticalFactor(summon, skill, 0);
  return summon.calcDmgWithTar(target, { ...attack, dmg, critical });
}

/** What a property adds for this skill and for all; nothing without a skill. */
function ofSkill(unit: CombatUnit, key: string, skill: Skill | null): number {
  return skill ? unit.getPropValWithAll(key, skill.skId) : 0;
}

function increases(unit: CombatUnit, element: number, againstElite: boolean): number {
  const byElement = element ? unit.getPropValWithAll('EDI', element) : 0;
  const byRank = againstElite ? unit.getPropVal('ARI') : 0;
  return (1 + unit.getPropVal('DMI')) * (1 + byElement) * (1 + byRank);
}

function rollsCritical(unit: CombatUnit, target: CombatUnit, { skill, element }: Attack): boolean {
  const chance = unit.getPropVal('CHC') + ofSkill(unit, 'SK_CHC', skill);
  return happens(chance + unit.trigger(TriggerTiming.PreCritical, skill, target, chance, { etype: element }));
}

function criticalFactor(unit: CombatUnit, skill: Skill | null, bonus: number): number {
  return Math.max(1, unit.getPropVal('CHD') + ofSkill(unit, 'SK_CHD', skill) + bonus);
}

/** The share of the damage that splashes; mostly 0. */
function rollSplash(hero: CombatUnit, target: CombatUnit, skill: Skill): number {
  const chance = hero.getPropVal('AOC') + ofSkill(hero, 'SK_AOC', skill);
  if (!happens(chance + hero.trigger(TriggerTiming.PreAoe, skill, target, chance), MAX_SPLASH_CHANCE))
    return 0;
  return Math.min(hero.getPropVal('AOE') + ofSkill(hero, 'SK_AOE', skill), 1);
}
