import { Data } from '../../core/config/data';
import type { SkillRow } from '../../core/config/rows';
import { clamp } from '../../framework/geometry';
import { isMainAtkSk, isOffAtkSk, SkillType } from '../../hero/skill/consts';
import { gcdConfig } from '../consts';
import type { CombatUnit } from '../fighters/combat_unit';
import type { DamageLabel } from '../fighters/damage';
import { outside } from '../outside';
import { blankSkill } from './blank_rows';
import { NO_EFFECT, SkRangeType } from './consts';
import { describe, withoutValue } from './descriptions';
import { type Displacement, readDisplacements } from './hits/displacements';
import { castPassive } from './hits/hit';
import { type Cells, dec, int, perAttack, roundTo } from './numbers';
import { resourceOf } from './resource';
import type { Skill } from './skill';

/** No cooldown that runs at all is shorter, in seconds. */
export const SHORTEST_CD = 0.1;
/** As the value of `SK_ETYPE`: the skill loses its element. */
const ELEMENT_CLEARED = 7;
const USUAL_FLY_SPEED = 400;

/** A share of one of the caster's properties, or with the key "0" a flat amount. */
interface AmountPart {
  readonly key: string;
  readonly subKey: string;
  readonly rate: number;
}

const readParts = (rows: readonly Cells[]): AmountPart[] =>
  rows.map(([, key, subKey, rate]) => ({ key, subKey, rate: dec(rate) }));

/** What a bonus to attack speed or cooldowns multiplies the pace by. */
const pace = (bonus: number) => 1 + clamp(bonus, -0.8, 4);

/** A bonus that would stop time, or turn it back, changes nothing. */
const hastened = (ms: number, bonus: number) => (bonus > -1 ? ms / (1 + bonus) : ms);

const allSkDef = new Map<number, SkillDef>();

/** A row of the skill table, and the numbers that it gives in the hands of a caster. One for each id. */
export class SkillDef {
  static getSkillDef(id: number): SkillDef | null {
    const known = allSkDef.get(id);
    if (known) return known;
    const row = Data.skill.get(id);
    if (!row) return null;
    const def = new SkillDef(id, { ...blankSkill, ...row });
    allSkDef.set(id, def);
    return def;
  }

  /** Name and description, in colour markup. */
  readonly detail: string;
  /** How its damage stands in the statistics. */
  readonly label: DamageLabel;
  readonly displacements: readonly Displacement[];

  /** The sub-key under which fighters keep their bonuses to this skill. */
  private readonly key: string;
  private readonly dmgParts: readonly AmountPart[];
  private readonly healParts: readonly AmountPart[];

  private constructor(
    readonly id: number,
    readonly row: SkillRow,
  ) {
    this.key = String(id);
    this.detail = describe(row.name, withoutValue(row.desc));
    this.label = { name: row.name || this.key, icon: row.icon, detail: this.detail };
    this.displacements = readDisplacements(row.displacement);
    this.dmgParts = readParts(row.dmg);
    this.healParts = readParts(row.heal);
  }

  get name(): string {
    return this.row.name;
  }

  get desc(): string {
    return this.row.desc;
  }

  /** The name of its group. */
  get gname(): string {
    return this.row.gname;
  }

  /** Its icon. */
  get url(): string {
    return this.row.icon;
  }

  get group(): number {
    return this.row.group;
  }

  /** Its tier. */
  get stype(): number {
    return this.row.stype;
  }

  /** Passive skills that come and go with it. */
  get bindSkill(): readonly number[] {
    return this.row.bind;
  }

  get targetType(): number {
    return this.row.target_type;
  }

  get rangeType(): SkRangeType {
    return this.row.rangeType;
  }

  /** 1: its cast range counts for the distance that the caster keeps. */
  get isLockTar(): number {
    return this.row.lockTar;
  }

  get isPassive(): boolean {
    return this.row.type === SkillType.PASSIVE;
  }

  get isMainAtkSk(): boolean {
    return isMainAtkSk(this.id);
  }

  get isOffAtkSk(): boolean {
    return isOffAtkSk(this.id);
  }

  /** What the caster's property of this key adds to this skill. */
  bonus(caster: CombatUnit, key: string): number {
    return caster.getPropVal(key, this.key);
  }

  wholeBonus(caster: CombatUnit, key: string): number {
    return Math.floor(this.bonus(caster, key));
  }

  // Who may cast it, and at whom.

  concernInCombat(inCombat: boolean): boolean {
    return inCombat || this.row.outCombat === 1;
  }

  canPerform(caster: CombatUnit): boolean {
    return !carriesAny(caster, this.row.limit_status);
  }

  canBeTarget(unit: CombatUnit): boolean {
    return !carriesAny(unit, this.row.tar_limit_status);
  }

  /** Puts the statuses of a passive skill on its owner. */
  castPassive(skill: Skill): void {
    castPassive(skill);
  }

  // Reach and area.

  getCastRange(caster: CombatUnit): number {
    const { originRange, castRange } = this.row;
    const range = originRange > 0 ? originRange : caster.getAtkRange() + castRange;
    return Math.max(range + caster.getRangeBonus(this.id), 0);
  }

  /** The radius of its circle, or the width of its band. */
  getRangeSize(caster: CombatUnit): number {
    return Math.max(this.row.rangeSize + this.wholeBonus(caster, 'SK_SIZE'), 0);
  }

  hitsCircle(caster: CombatUnit): boolean {
    return this.rangeType === SkRangeType.RT_CIRCLE && this.getRangeSize(caster) > 0;
  }

  getTargetCnt(caster: CombatUnit): number {
    return Math.max(this.row.target_cnt + this.wholeBonus(caster, 'SK_TCNT'), 1);
  }

  /** How far falling objects scatter. */
  getEnterRadius(caster: CombatUnit): number {
    return this.row.multi_dis + this.bonus(caster, 'SK_MUL_DIS');
  }

  getSpreadAngleDeg(caster: CombatUnit): number {
    return this.row.spread_ang + this.bonus(caster, 'SK_SPR_ANG');
  }

  // Cooldown, in seconds.

  /** Above 0: the cooldown follows the attack speed. */
  getApsCdMark(caster: CombatUnit): number {
    return this.row.apscd + this.wholeBonus(caster, 'SK_APSCD');
  }

  isApsSk(caster: CombatUnit): boolean {
    return this.getApsCdMark(caster) > 0;
  }

  calcGcdGroup(caster: CombatUnit): number {
    return this.row.gcd + this.bonus(caster, 'SK_GCD');
  }

  calcApsCd(caster: CombatUnit, mainHand = !this.isOffAtkSk): number {
    const aps = caster.getRawAps(mainHand) * pace(caster.getPropVal('ASI') + this.bonus(caster, 'SK_APS'));
    const rate = this.row.aps_rate + this.bonus(caster, 'SK_APS_RATE');
    return aps > 0 ? (rate > 0 ? rate : 1) / aps : 0;
  }

  calcCd(caster: CombatUnit): number {
    if (this.isApsSk(caster)) return this.calcApsCd(caster);
    const full = this.getShowCd(caster);
    const cd = full > 0 ? full / pace(this.bonus(caster, 'CDR') + caster.getPropVal('CDR', '0')) : full;
    const group = this.calcGcdGroup(caster);
    return group > 0 ? Math.max(cd, gcdConfig.get(group) ?? 0, SHORTEST_CD) : cd;
  }

  /** Before all bonuses but attack speed. */
  getOriginCd(caster: CombatUnit): number {
    return this.isApsSk(caster) ? this.calcApsCd(caster) : this.row.cd;
  }

  /** Before the reduction of cooldowns. */
  getShowCd(caster: CombatUnit): number {
    return this.row.cd + this.bonus(caster, 'SK_CD');
  }

  // Cost.

  getCost(caster: CombatUnit): number {
    const cost = this.perCast(this.row.cost + this.bonus(caster, 'SK_SP'), caster);
    if (cost <= 0) return 0;
    const reduction =
      caster.getPropVal('RCR') +
      caster.getPropVal(resourceOf(caster.career).reduction) +
      this.bonus(caster, 'SK_RCR');
    return roundTo(cost * (1 - clamp(reduction, -1, 1)), 0);
  }

  /** Before all bonuses. */
  getOriginCost(caster: CombatUnit): number {
    return Math.max(this.perCast(this.row.cost, caster), 0);
  }

  /** The cost as a share of what the caster can hold. */
  getCostRate(caster: CombatUnit): number {
    const most = caster.getPropVal(resourceOf(caster.career).max);
    return most > 0 ? this.getCost(caster) / most : 0;
  }

  // Damage and healing.

  /** Its damage before the caster's bonuses and the target's defences; 0 for a skill that does none. */
  getSkBdm(caster: CombatUnit): number {
    return this.sum(this.dmgParts, caster);
  }

  getSkHeal(caster: CombatUnit): number {
    return this.sum(this.healParts, caster);
  }

  /** The factor of the life that its hits give. */
  getHitRph(): number {
    return this.row.rph || 1;
  }

  getAtkMethod(caster: CombatUnit): number {
    return this.row.ranged || caster.atkMethod;
  }

  getElementType(caster: CombatUnit): number {
    const given = this.wholeBonus(caster, 'SK_ETYPE');
    return given === ELEMENT_CLEARED ? 0 : given || this.row.elemental || caster.elemental;
  }

  // Repetition.

  getExtraExecAmount(caster: CombatUnit): number {
    return Math.floor(Math.max(0, this.row.exec + this.bonus(caster, 'SK_EXEC')));
  }

  /** Seconds between executions, waves of falling objects, and pulses of a ray. */
  getExtraExecInterval(caster: CombatUnit): number {
    return Math.max(hastened(this.row.interval, this.bonus(caster, 'SK_INT')), 10) / 1000;
  }

  getEnterWaves(caster: CombatUnit): number {
    return Math.max(0, this.row.waves + this.bonus(caster, 'SK_WAVE'));
  }

  // Projectiles.

  /** How many fighters one arrow can hit. */
  getHits(caster: CombatUnit): number {
    return Math.max(1, (this.row.hits || 1) + this.wholeBonus(caster, 'SK_HITS'));
  }

  getFlyEffSpeed(caster: CombatUnit): number {
    const speed = Math.trunc(this.row.fly_speed) || USUAL_FLY_SPEED;
    return Math.max(speed * (1 + this.bonus(caster, 'SK_FLY_SPEED')), 10);
  }

  /** Seconds between the pulses of a projectile; 0 when it does not pulse. */
  getFlyInterval(caster: CombatUnit): number {
    const ms = this.row.fly_interval;
    return ms === 0 ? 0 : Math.max(hastened(ms, this.bonus(caster, 'SK_FINT')), 100) / 1000;
  }

  // Effects and sounds. An empty name means none.

  /** Its effects keep their size instead of following its area. */
  get banEffScale(): boolean {
    return this.row.ban_eff_scale > 0;
  }

  /** Of the objects that it lets fall. */
  get enterEff(): string {
    return this.row.effect_res_enter;
  }

  get lineEff(): string {
    return this.row.effect_res_line[0] ?? '';
  }

  /** How often the clip of a line plays. */
  get lineEffRepCnt(): number {
    return int(this.row.effect_res_line[1]) || 1;
  }

  getCastEff(): string {
    return this.row.effect_res_cast[0] ?? '';
  }

  getCastEffBehind(): boolean {
    return this.row.effect_res_cast[1] === '1';
  }

  getHitEff(caster: CombatUnit): string {
    const name = this.row.effect_res_tar[0] || `${this.getElementType(caster)}_hit`;
    return name === NO_EFFECT ? '' : name;
  }

  getHitEffBehind(): boolean {
    return this.row.effect_res_tar[1] === '1';
  }

  /** The hit effect shows once in a cast, over the whole area. */
  isHitEffOnlyMainTarget(): boolean {
    return Boolean(this.row.effect_res_tar[2]);
  }

  /** Of its projectile. Attacks look as their caster's do, and the skills of a summon as its owner's. */
  getFlyEffectRes(caster: CombatUnit, skill: Skill): string {
    const supplier = (!skill.isAtkSk && caster.owner) || caster;
    const element = this.getElementType(caster);
    if (skill.isAtkSk || skill.isOffAtkSk) return supplier.getFlyEffByEle(element, '');
    const name = this.row.effect_res_fly || `${element}_fly`;
    return name === NO_EFFECT ? '' : supplier.getFlyEffByEle(element, name);
  }

  playCastSound(caster: CombatUnit): void {
    this.play(this.row.sound_cast || caster.castSound, caster);
  }

  playHitSound(caster: CombatUnit): void {
    this.play((caster.isLeader && this.row.sound_hit) || caster.hitSound, caster);
  }

  private play(sound: string, caster: CombatUnit): void {
    if (sound && caster.liveEntity && !this.isPassive) outside.sound(sound);
  }

  /** A skill that follows the attack speed names its cost for each second. */
  private perCast(cost: number, caster: CombatUnit): number {
    return cost !== 0 && this.isApsSk(caster) ? perAttack(cost, caster) : cost;
  }

  private sum(parts: readonly AmountPart[], caster: CombatUnit): number {
    let total = 0;
    for (const { key, subKey, rate } of parts) {
      const raised = rate > 0 ? rate + this.bonus(caster, 'SK_DMG_RATE') : rate;
      total += key === '0' ? raised : caster.getPropVal(key, subKey) * raised;
    }
    return total;
  }
}

function carriesAny(unit: CombatUnit, statusIds: readonly string[]): boolean {
  for (const id of statusIds) if (unit.getStatus(id)) return true;
  return false;
}
