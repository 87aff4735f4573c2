// What a target does against a hit before it lands: dodge, block, armour and resistance, thorns.

import { clamp } from '../../framework/geometry';
import { random } from '../../framework/random';
import { AtkMethod, Rare } from '../../hero/role/kinds';
import { valRound } from '../../hero/role/numbers';
import { TriggerTiming } from '../../hero/skill/consts';
import type { Skill } from '../skills/skill';
import type { Attack } from './attack';
import type { CombatUnit } from './combat_unit';

/** A hit as its attacker has rolled it. */
export interface RawDamage extends Attack {
  readonly critical?: boolean;
  /** The share that splashes onto the target's neighbours. */
  readonly splashRate?: number;
}

export interface DamageResult {
  readonly dmg: number;
  /** What the attacker gets back. */
  readonly thorns: number;
  /** What each neighbour of the target gets. */
  readonly splash: number;
  readonly critical: boolean;
  readonly blocked: boolean;
  readonly dodged: boolean;
}

const MAX_DODGE_CHANCE = 0.75;
const MAX_BLOCKED_SHARE = 0.75;
const MAX_REDUCTION = 0.5;
const MAX_ARMOUR_SHARE = 0.95;
/** So much armour for each level of the attacker stops half of his damage. */
const ARMOUR_PER_LEVEL = 50;

const reductionByMethod: Readonly<Record<number, string | undefined>> = {
  [AtkMethod.NEAR]: 'CSR',
  [AtkMethod.FAR]: 'RMR',
};

/** Draws only when there is a chance at all. */
export function happens(chance: number, most = 1): boolean {
  return chance > 0 && random.next() < Math.min(chance, most);
}

/**
 * The order is fixed: dodge, block, the target's reductions, then the amounts that statuses add.
 * Those amounts come after the reductions, so neither armour nor a block lowers them.
 */
export function calcDmgWithTar(attacker: CombatUnit, target: CombatUnit, raw: RawDamage): DamageResult {
  const { skill, element, critical = false, splashRate = 0, trueDmg = 0 } = raw;
  // True damage leaves before any draw or trigger: 40 of it arrives as 40, unrounded, and is not
  // reported as critical even when the attack was marked so.
  if (trueDmg > 0)
    return { dmg: trueDmg, thorns: 0, splash: 0, critical: false, blocked: false, dodged: false };

  // A hit without a skill, or with nothing to deal, can be neither dodged nor blocked.
  const avoidable = skill !== null && raw.dmg > 0;
  const dodged = avoidable && dodges(attacker, target, skill);
  const blocked = avoidable && !dodged && blocks(attacker, target, skill);
  let dmg = dodged ? 0 : raw.dmg;
  if (blocked) dmg *= 1 - Math.min(target.getPropVal('BLK'), MAX_BLOCKED_SHARE);
  if (dmg > 0) dmg = mitigate(dmg, attacker, target, raw);

  // The attacker's statuses are asked after a dodge too, and may still add something.
  const extra = { etype: element, isCritical: critical };
  dmg += attacker.trigger(TriggerTiming.PreDmg, skill, target, dmg, extra, attacker);
  if (dmg > 0) dmg += target.trigger(TriggerTiming.PreHurt, skill, target, dmg, extra);
  // Written as a negation so that NaN becomes 0 as well as a negative sum.
  if (!(dmg > 0)) dmg = 0;

  const thorns = dmg > 0 ? thornsOf(target, skill) : 0;
  if (splashRate > 0) attacker.trigger(TriggerTiming.AftAoe, skill, target, 0);
  // The splash is a share of what the target's own defence has left: 80 at a rate of 0.5 gives
  // each neighbour 40.
  return {
    dmg: valRound(dmg),
    thorns,
    splash: valRound(Math.max(0, splashRate) * dmg),
    critical,
    blocked,
    dodged,
  };
}

function dodges(attacker: CombatUnit, target: CombatUnit, skill: Skill): boolean {
  let hit = attacker.getPropVal('HTC');
  hit += attacker.trigger(TriggerTiming.PreHit, skill, target, hit);
  let dodge = target.getPropVal('DGC');
  dodge += target.trigger(TriggerTiming.PreDodge, skill, target, dodge);
  // Against the leader or a summon, a target that is no leader gains 0.01 of dodge for each rank
  // above 1, so rank 4 adds 0.03.
  if ((attacker.isLeader || attacker.isSummon) && !target.isLeader)
    dodge += 0.01 * Math.max(0, target.rare - 1);
  if (!happens(dodge - hit, MAX_DODGE_CHANCE)) return false;
  target.trigger(TriggerTiming.AftDodge, skill, target, 0);
  attacker.trigger(TriggerTiming.AftDmgDodge, skill, target, 0);
  return true;
}

/**
 * `HTC` counts against a block as well, but without what `PreHit` added in `dodges`. `PreBlk` is
 * asked even when the chance is 0 or less, and can lift it above that.
 */
function blocks(attacker: CombatUnit, target: CombatUnit, skill: Skill): boolean {
  const chance = target.getPropVal('BLC') - attacker.getPropVal('HTC');
  if (!happens(chance + target.trigger(TriggerTiming.PreBlk, skill, target, chance))) return false;
  target.trigger(TriggerTiming.AftBlk, skill, target, 0);
  return true;
}

/** Reductions have an upper limit only: a negative one raises the damage. */
function mitigate(
  dmg: number,
  attacker: CombatUnit,
  target: CombatUnit,
  { skill, element }: RawDamage,
): number {
  const byMethod = skill && reductionByMethod[skill.def.getAtkMethod(skill.owner)];
  // Reductions multiply instead of adding up: two at the limit of 0.5 leave a quarter of the
  // damage, not nothing.
  let share = leftBy(target, 'DMR');
  if (byMethod) share *= leftBy(target, byMethod);
  if (attacker.rare >= Rare.BY) share *= leftBy(target, 'ARR');
  share *= 1 - armourShare(attacker, target, skill);
  share *= 1 - resistanceShare(attacker, target, skill, element);
  // The flat part comes off after all the shares, and only from a hit with a skill; the floor
  // keeps it from turning the hit negative.
  return Math.max(0, dmg * share - (skill ? target.getPropVal('DDM') : 0));
}

function leftBy(target: CombatUnit, reduction: string): number {
  return 1 - Math.min(target.getPropVal(reduction), MAX_REDUCTION);
}

function armourShare(attacker: CombatUnit, target: CombatUnit, skill: Skill | null): number {
  let armour = target.getPropVal('AMR');
  if (armour > 0) armour -= attacker.trigger(TriggerTiming.PreBka, skill, target, armour);
  return stoppedShare(armour, attacker.level, attacker.getPropVal('BKA'));
}

function resistanceShare(
  attacker: CombatUnit,
  target: CombatUnit,
  skill: Skill | null,
  element: number,
): number {
  // Without an element there is no resistance, but the breaking numbers still count: 0.1 from each
  // of the two gives a share of -0.2, which raises the damage by a fifth.
  let resistance = element ? target.getPropValWithAll('EDR', element) : 0;
  if (resistance > 0) resistance -= attacker.trigger(TriggerTiming.PreBke, skill, target, resistance);
  const byElement = element ? attacker.getPropValWithAll('BKE', element) : attacker.getPropVal('BKE');
  const bySkill = skill ? attacker.getPropValWithAll('SKE', skill.skId) : attacker.getPropVal('SKE');
  return stoppedShare(resistance, attacker.level, byElement + bySkill);
}

/**
 * For an attacker of level 10, a defence of 500 stops 500 / (500 + 500), a half, and one of -500
 * gives -0.5, which raises the damage by half. The absolute value keeps a negative defence from
 * shrinking the divisor to zero. Breaking comes off the finished share, and the clamp then lets
 * through between a twentieth and double.
 */
function stoppedShare(defence: number, attackerLevel: number, broken: number): number {
  const whole = Math.abs(defence) + ARMOUR_PER_LEVEL * attackerLevel;
  const share = whole > 0 ? defence / whole : 0;
  return clamp(share - broken, -1, MAX_ARMOUR_SHARE);
}

/** A flat amount, whatever the size of the hit. */
function thornsOf(target: CombatUnit, skill: Skill | null): number {
  const own = target.getPropVal('TRS');
  // Statuses can add to thorns but not create them: with `TRS` at 0, `PreTrs` is not asked.
  const thorns = own > 0 ? own + target.trigger(TriggerTiming.PreTrs, skill, target, own) : 0;
  if (!(thorns > 0)) return 0;
  target.trigger(TriggerTiming.AftTrs, skill, target, 0);
  return thorns;
}
