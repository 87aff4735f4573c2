// The conditions under which a status acts, by their codes in `trigger_cond`.
import type { Equip } from '../../../equipment/equip/equip';
import { EquipMgr } from '../../../equipment/equip/equip_mgr';
import { EquipPos } from '../../../equipment/equip/positions';
import { Logger } from '../../../framework/logger';
import { Career } from '../../../hero/role/career';
import { AtkMethod, ElementType } from '../../../hero/role/kinds';
import { Leader } from '../../../hero/role/leader';
import { getMainAttr } from '../../../hero/role/stats';
import { DeathState } from '../../consts';
import type { CombatUnit } from '../../fighters/combat_unit';
import { type Cells, dec, int } from '../numbers';
import { resourceOf } from '../resource';
import type { Skill } from '../skill';
import { type ConditionCode, valueConditions } from './codes';
import { distanceBetween, type Moment, present } from './moment';

/**
 * One row of the table with its parameters already read, so that a check at a moment only
 * compares.
 */
export type Condition = (moment: Moment) => boolean;

/** The parameter of a row in each way that it can be read, and the second one. What does not read is NaN. */
interface Param {
  readonly text: string;
  /**
   * As NaN equals nothing, a test for "is" fails on it and a test for "is not" holds.
   */
  readonly whole: number;
  /**
   * Also used for distances and for the counts of 114 and 115, where fractions may matter.
   */
  readonly share: number;
  /**
   * Read only by 252 and 253, as the count of enemies; their first parameter is the radius.
   */
  readonly second: number;
}

/**
 * The moment comes along as third argument, so that a test of the target can still compare it with
 * the owner.
 */
type Test<Subject = Moment> = (subject: Subject, param: Param, moment: Moment) => boolean;

// Written as refusals, so that a bound that does not read refuses nothing.
const atLeast = (value: number, bound: number) => !(value < bound);
/**
 * With a readable bound this is the opposite of `atLeast`. With NaN both are true, so neither may
 * be replaced by negating the other.
 */
const below = (value: number, bound: number) => !(value >= bound);

// What a test looks at. Without it, the test fails.
const ofSkill =
  (test: Test<Skill>): Test =>
  (moment, param) =>
    !!moment.skill && test(moment.skill, param, moment);
const ofOwner =
  (test: Test<CombatUnit>): Test =>
  (moment, param) =>
    test(moment.owner, param, moment);
/**
 * `from` is the latest giver, but for a status that stacks it stays the first one.
 */
const ofSource =
  (test: Test<CombatUnit>): Test =>
  (moment, param) =>
    test(moment.status.from, param, moment);
/**
 * Without a target the refusing tests fail as well: 200 is not simply the negation of 201, nor 213
 * of 212.
 */
const ofTarget =
  (test: Test<CombatUnit>): Test =>
  (moment, param) => {
    const target = present(moment.target);
    return !!target && test(target, param, moment);
  };

// Tests of any fighter.
const carries: Test<CombatUnit> = (unit, { text }) => !!unit.getStatus(text);
const lacks: Test<CombatUnit> = (unit, { text }) => !unit.getStatus(text);
const carriesKind: Test<CombatUnit> = (unit, { whole }) => unit.hasStatusType(whole);
const isDoing: Test<CombatUnit> = (unit, { whole }) => unit.actSt === whole;
const isNotDoing: Test<CombatUnit> = (unit, { whole }) => unit.actSt !== whole;

/**
 * Comparing with a product avoids a division by the full life. At 5000 of 10000, a share of 0.6
 * gives 6000: `below` holds and `atLeast` does not.
 */
const life =
  (compare: typeof below): Test<CombatUnit> =>
  (unit, { share }) =>
    compare(unit.hp, unit.getPropVal('THP') * share);

/** It holds for everybody but hunters and mages. */
const resource =
  (compare: typeof below): Test<CombatUnit> =>
  (unit, { share }) => {
    if (unit.career !== Career.HUNTER && unit.career !== Career.MAGE) return true;
    const { now, max } = resourceOf(unit.career);
    // With 25 of 100, a share of 0.3 gives 30, so 104 holds; at 0.25 the two are equal and 105
    // holds.
    return compare(unit.getPropVal(now), unit.getPropVal(max) * share);
  };

const lifeAgainstTarget = (compare: typeof below) =>
  ofTarget((target, _, { owner }) => {
    const [own, other] = [owner.getPropVal('THP'), target.getPropVal('THP')];
    // Both maxima must be above 0, as 0 / 0 would give NaN, which `compare` lets pass. Half life
    // against full is 0.5 to 1, so 106 holds; at equal shares 107 does.
    return own > 0 && other > 0 && compare(owner.hp / own, target.hp / other);
  });

const mainAttrIs = (key: string) =>
  ofOwner(unit => getMainAttr(unit.career, unit.getPropDict()) === unit.getPropVal(key));

/**
 * A radius of 0 or less fails both codes, even "fewer than". With one enemy 100 away, "252,100,1"
 * holds by 1 >= 1 and "253,99,1" by 0 < 1.
 */
const enemiesAround = (compare: typeof below) =>
  ofOwner((unit, { whole, second }) => !(whole <= 0) && compare(unit.getEnemyCountInRange(whole), second));

/**
 * Works without a skill too, when the moment itself names an element. `damageBy` needs a skill
 * that does damage.
 */
const damageOf =
  (element: ElementType): Test =>
  (moment, { whole }) =>
    elementOfHit(moment) === element && atLeast(moment.value, whole);

const damageBy = (method: AtkMethod) =>
  ofSkill(
    (skill, { whole }, { value }) =>
      doesDamage(skill) && skill.def.getAtkMethod(skill.owner) === method && atLeast(value, whole),
  );

/**
 * The key type ties this table to `conditions` in codes.ts: a code listed there without a test
 * here, or the reverse, does not compile.
 */
const tests: Readonly<Record<ConditionCode, Test>> = {
  1: ofSkill(({ def }, { whole }) => def.id === whole),
  2: ofSkill(({ def }, { whole }) => def.group === whole),
  3: ofSkill(({ def }, { whole }) => def.stype === whole),
  4: ofSkill(({ def, owner }, { whole }) => def.getElementType(owner) === whole),
  5: ofSkill(({ def }, { whole }) => def.id !== whole),
  6: ofSkill(({ def }, { whole }) => def.group !== whole),
  7: ofSkill(({ def }, { whole }) => def.stype !== whole),
  8: ofSkill(({ def, owner }, { whole }) => def.getElementType(owner) !== whole),
  // Not built with `ofSkill`, which fails wherever there is no skill.
  9: ({ skill }) => !skill,
  10: ({ skill }) => !!skill,

  11: damageOf(ElementType.PHY),
  12: damageOf(ElementType.ICE),
  13: damageOf(ElementType.FIRE),
  14: damageOf(ElementType.LIGHT),
  15: damageOf(ElementType.ROTE),
  16: damageOf(ElementType.SEC),
  // A missing flag counts as not critical. Both this and 18 are value conditions, so neither holds
  // at a value of 0.
  17: ({ extra }) => !!extra.isCritical,
  18: ({ extra }) => !extra.isCritical,
  19: ({ value }, { whole }) => atLeast(value, whole),
  20: ({ value }, { whole }) => below(value, whole),
  21: damageBy(AtkMethod.NEAR),
  22: damageBy(AtkMethod.FAR),

  23: ofSkill((skill, { whole }) => [isAttack(skill), skill.isAtkSk, skill.isOffAtkSk][whole] ?? true),
  24: ofSkill(skill => !isAttack(skill) && isOnHerosBar(skill.skId)),
  25: ofSkill(skill => !isAttack(skill) && !isOnHerosBar(skill.skId)),
  26: ofSkill(({ def, owner }) => def.isApsSk(owner)),
  // Asks about the skill named in the row, not the one in use. Unlike 28, it also needs a value
  // other than 0.
  27: (_, { whole }) => !isOnHerosBar(whole),
  28: (_, { whole }) => isOnHerosBar(whole),

  // What the player wears, whoever carries the status.
  31: () => worn(EquipPos.MainHand)?.isDoubleHand === false,
  // Compared with true, as 31 is with false, so an empty main hand fails both.
  32: () => worn(EquipPos.MainHand)?.isDoubleHand === true,
  33: () => isWeapon(worn(EquipPos.OffHand)),
  // Looks through every worn piece, not just the hands.
  34: (_, { whole }) => EquipMgr.inst.pos2Equip.values().some(piece => piece.type === whole),

  // At AddSt a new status still has depth 0, because `begin` adds the first stack afterwards;
  // "41,1" fails there.
  41: ({ status }, { whole }) => atLeast(status.depth, whole),
  42: ({ status }, { whole }) => below(status.depth, whole),

  100: ofOwner(lacks),
  101: ofOwner(carries),
  102: ofOwner(life(below)),
  103: ofOwner(life(atLeast)),
  104: ofOwner(resource(below)),
  105: ofOwner(resource(atLeast)),
  106: lifeAgainstTarget(below),
  107: lifeAgainstTarget(atLeast),
  108: mainAttrIs('STR'),
  109: mainAttrIs('DEX'),
  110: mainAttrIs('INT'),
  111: ofOwner(carriesKind),
  112: ofOwner(isDoing),
  113: ofOwner(isNotDoing),
  114: ofOwner((unit, { share }) => atLeast(unit.getEnemyCountInAtkRange(), share)),
  115: ofOwner((unit, { share }) => below(unit.getEnemyCountInAtkRange(), share)),
  116: ({ extra }) => !!extra.isStsTrigger,
  117: ({ extra }) => !extra.isStsTrigger,

  200: ofTarget(lacks),
  201: ofTarget(carries),
  202: ofTarget(life(below)),
  203: ofTarget(life(atLeast)),
  204: ofTarget(resource(below)),
  205: ofTarget(resource(atLeast)),
  211: ofTarget(carriesKind),
  212: ofTarget(isDoing),
  213: ofTarget(isNotDoing),
  221: ofTarget(({ cate }, { whole }) => cate === whole),
  222: ofTarget(({ cate }, { whole }) => cate !== whole),
  230: ofTarget(({ rare }, { whole }) => atLeast(rare, whole)),
  231: ofTarget(({ rare }, { whole }) => below(rare, whole)),
  240: ofTarget((target, { share }, { owner }) => atLeast(distanceBetween(owner, target), share)),
  241: ofTarget((target, { share }, { owner }) => below(distanceBetween(owner, target), share)),
  242: ofTarget((target, _, { owner }) => owner.getMov() > target.getMov()),
  243: ofTarget((target, _, { owner }) => owner.getMov() <= target.getMov()),
  244: ofTarget(target => target.getPropVal('MOI') < 0),
  245: ofTarget(target => target.getPropVal('MOI') > 0),

  252: enemiesAround(atLeast),
  253: enemiesAround(below),
  254: ofOwner(hasLivingSummon),

  300: ofSource(lacks),
  301: ofSource(carries),
};

/** All of them must hold. One with an unknown code never does. */
export function readConditions(rows: readonly Cells[], statusId: string): Condition[] {
  return rows.map(([code, text, second]) => {
    // The cast promises too much, as a row can hold any number. The annotation brings `undefined`
    // back, so that the check below is not forgotten.
    const test: Test | undefined = tests[int(code) as ConditionCode];
    const needsValue = valueConditions.includes(int(code));
    const param = {
      text,
      whole: int(text, Number.NaN),
      share: dec(text, Number.NaN),
      second: int(second, Number.NaN),
    };
    // An unknown code is reported at each check, not once at reading.
    return moment => {
      if (!test) Logger.error('unknown condition actId = %d, status = %s', int(code), statusId);
      // The value is looked at first: "19,x" holds for a blow of 40 but not at 0. The moment is
      // passed twice because it is both the subject of an unwrapped test and its context.
      return !(needsValue && moment.value === 0) && !!test?.(moment, param, moment);
    };
  });
}

function doesDamage({ def, owner }: Skill): boolean {
  return def.getSkBdm(owner) > 0;
}

/**
 * A skill that does no damage is treated like none: the element then comes from `extra`, or is
 * NONE.
 */
function elementOfHit({ skill, extra }: Moment): number {
  if (!skill || !doesDamage(skill)) return extra.etype ?? ElementType.NONE;
  // An element of 0 on the skill falls through to that of its owner.
  return skill.def.getElementType(skill.owner) || skill.owner.elemental;
}

function isAttack(skill: Skill): boolean {
  return skill.isAtkSk || skill.isOffAtkSk;
}

function isOnHerosBar(skId: number): boolean {
  // Compared by id, so another `Skill` object with the same id counts as well. The bar is the
  // player's, whoever carries the status.
  return [...Leader.inst.playerChar.pos2Sk.values()].some(skill => skill.skId === skId);
}

function worn(pos: EquipPos): Equip | undefined {
  return EquipMgr.inst.pos2Equip.getValue(pos);
}

function isWeapon(piece: Equip | undefined): boolean {
  // Any one of these values other than 0 makes it a weapon, such as an ASI of 0.1. An empty slot
  // gives false.
  return !!(piece?.APS || piece?.ASI || piece?.CHC);
}

function hasLivingSummon(unit: CombatUnit): boolean {
  // Being listed is not enough, the summon must be alive. A fighter outside a world has none.
  return !!unit.world?.summonMgr.summonsOf(unit).some(({ deathState }) => deathState === DeathState.ALIVE);
}
