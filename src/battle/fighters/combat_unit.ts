import { GlobalConfig } from '../../core/config/global_config';
import { Scheduler } from '../../engine/scheduler';
import type { Rect } from '../../framework/geometry';
import { clamp } from '../../framework/geometry';
import { TimerService } from '../../framework/timers';
import { Career } from '../../hero/role/career';
import { AtkMethod, Cate, ElementType, Rare } from '../../hero/role/kinds';
import { PropDict } from '../../hero/role/prop_dict';
import { baseProps, props } from '../../hero/role/props';
import { TargetType, TriggerTiming } from '../../hero/skill/consts';
import { DeathState, genUnitUUID, oppositeOf, SideType, UnitDir, UnitSt } from '../consts';
import { outside } from '../outside';
import type { Skill } from '../skills/skill';
import type { Status } from '../skills/statuses/status';
import type { TriggerExtra } from '../skills/statuses/status_def';
import type { Entity, Point } from '../world/entity';
import { StatusComponent, UIDataComponent, VelocityComponent } from '../world/stores';
import type { World } from '../world/world';
import type { Attack } from './attack';
import { type Blow, type DamageLabel, doDmg, doHeal, doLose } from './damage';
import { calcDmgWithTar, type DamageResult, type RawDamage } from './defence';
import type { MySide } from './my_side';
import type { OpSide } from './op_side';
import { ShownUnit } from './shown_unit';
import { StatusIndex } from './status_index';

export type Side = MySide | OpSide;

/** Changes of properties that come within this time share one calculation. */
const RECALCULATION_MS = 100;
const DEATH_MS = 300;
const MAX_MOVE_SPEED = 400;
/** However much a fighter is slowed, an attack that has begun must end. */
const MIN_APS_SCALE = 0.2;

/**
 * A fighter: the hero, a monster or a summon. It keeps its numbers, skills and statuses. It can exist outside a battle;
 * what needs one then does nothing.
 */
export abstract class CombatUnit extends ShownUnit {
  readonly uuid = genUnitUUID();
  readonly isLeader: boolean = false;
  readonly isSummon: boolean = false;
  /** Who summoned it. */
  readonly owner: CombatUnit | null = null;
  rare: number = Rare.ZY;
  level = 0;
  /** Peak level. */
  plevel = 0;
  cate: number = Cate.NONE;
  elemental: number = ElementType.NONE;
  atkMethod: number = AtkMethod.NONE;
  /** Size of its figure. */
  scale = 1;

  /** Its place in the battle; expired once it has left. */
  entity: Entity | null = null;
  side: Side | null = null;
  sideType = SideType.OP_SIDE;
  /** It keeps its facing, whichever way it moves. */
  lockDir = false;
  /** It casts nothing while a portal carries it. */
  teleportLock = false;
  protected inView = false;
  /** How many of its attacks are under way. */
  atkActSig = 0;

  /** What it has by itself, what statuses add, and the sum of both, which counts. */
  readonly fixProps = new PropDict();
  readonly tempProps = new PropDict();
  readonly props = new PropDict();
  /** What walking and aiming ask of `props` in every frame: a crowd's dictionaries overflow the processor's cache. */
  private speed = 0;
  private weaponRange = 0;
  private hasRangeBonus = false;
  protected calculating = false;
  private propDirty = false;
  /** What each status adds, by its id. */
  private readonly id2PropModify = new Map<string, PropDict>();

  /** By id: all its skills, and those that are cast once, when it starts. */
  readonly skills = new Map<number, Skill>();
  readonly passiveSkills = new Map<number, Skill>();
  /** By slot: those that it chooses from. */
  readonly pos2Sk = new Map<number, Skill>();

  /** By status: the second of the clock before which it cannot be gained again. */
  readonly statusGainCd = new Map<string, number>();
  /** Ids of those that are in the middle of acting. */
  readonly actingStatuses = new Set<string>();
  private readonly statuses = new StatusIndex();
  /** By status: the cooldown with which it comes back when the fighter's skills are built anew. */
  private readonly statusCd = new Map<string, number>();

  deathState = DeathState.ALIVE;
  /** Its death has been credited and begun. */
  killProcessed = false;
  /** How many blows it is taking right now: a status may answer one with another. */
  blowsUnderWay = 0;

  abstract get name(): string;
  abstract get hitSound(): string;
  abstract get castSound(): string;
  /** The frame of its attack in which the blow lands. */
  abstract get atkFrame(): number;
  /** Its projectile, or the one that a skill names. */
  abstract getFlyEffByEle(element: number, override?: string): string;
  /** The damage of one hit on the target. Each kind has bonuses and luck of its own. */
  abstract calcDmg(target: CombatUnit, attack: Attack): DamageResult;

  // Its place in the battle

  get liveEntity(): Entity | null {
    const { entity } = this;
    return entity && !entity.expired ? entity : null;
  }

  get world(): World | null {
    return this.liveEntity?.world ?? null;
  }

  /** Whether the camera sees it. */
  get entInView(): boolean {
    return this.inView;
  }

  set entInView(inView: boolean) {
    if (inView !== this.inView) {
      this.inView = inView;
      this.notifyProp('entInView', inView, !inView);
    }
    if (inView) this.onSeen?.();
  }

  protected onSeen?(): void;

  checkInView(view: Rect): boolean {
    const figure = this.entity?.getComData(UIDataComponent);
    if (!this.entity || !figure) return false;
    const { width, height, kp } = figure;
    const left = this.entity.x - width * kp.x;
    const top = this.entity.y - height * kp.y;
    return (
      left <= view.x + view.width &&
      left + width >= view.x &&
      top <= view.y + view.height &&
      top + height >= view.y
    );
  }

  startCombat(): void {
    this.castAllPassiveSks();
  }

  castAllPassiveSks(): void {
    for (const skill of this.passiveSkills.values()) skill.def.castPassive(skill);
    this.trigger(TriggerTiming.AftStart, null, this, 0);
  }

  /** Whether the other is alive, and what a skill with this kind of target asks for. */
  isTargetTypeFit(other: CombatUnit, type: number): boolean {
    if (!this.liveEntity || !other.liveEntity || other.deathState !== DeathState.ALIVE) return false;
    switch (type) {
      case TargetType.MySide:
        return this.sideType === other.sideType;
      case TargetType.Friend:
        return this.sideType === other.sideType && this !== other;
      case TargetType.Self:
        return this === other;
      case TargetType.Leader:
        return this.isLeader;
      case TargetType.EnemySide:
        return this.sideType !== other.sideType;
      default:
        return true;
    }
  }

  getEnemyCountInAtkRange(): number {
    return this.getEnemyCountInRange(this.getAtkRange());
  }

  /** Those that are dying count too. */
  getEnemyCountInRange(radius: number): number {
    const entity = this.liveEntity;
    if (!entity || !(radius > 0)) return 0;
    return entity.world.grid.queryRadius(entity.x, entity.y, radius, undefined, oppositeOf(this.sideType))
      .length;
  }

  // Walking

  /** Tells the view only of a change. */
  act(state: UnitSt): void {
    if (this.actSt !== state) this.actSt = state;
  }

  /** Turns to the right for a positive number, to the left for a negative one. */
  face(dx: number): void {
    if (!this.lockDir && dx * this.dir < 0) this.dir = dx > 0 ? UnitDir.D_RIGHT : UnitDir.D_LEFT;
  }

  /** Sets out at full speed. */
  walkTowards({ x, y }: Point): void {
    const { entity } = this;
    if (!entity) return;
    const dx = x - entity.x;
    const dy = y - entity.y;
    const scale = this.getMov() / (Math.sqrt(dx * dx + dy * dy) || 1);
    entity.getComData(VelocityComponent)?.set(dx * scale, dy * scale);
  }

  standStill(): void {
    this.entity?.getComData(VelocityComponent)?.set(0, 0);
    this.act(UnitSt.ST_IDLE);
  }

  // Properties

  /** Builds all its numbers anew. Meanwhile it answers with what it has by itself. */
  calculate(): void {
    this.propDirty = false;
    if (this.calculating) return;
    this.calculating = true;
    try {
      this.calcFixProps(this.fixProps.init(baseProps));
      this.tempProps.reset();
      for (const modifier of this.id2PropModify.values()) this.tempProps.compose(modifier);
      this.props.reset().compose(this.fixProps).compose(this.tempProps).trim();
    } finally {
      this.calculating = false;
    }
    this.noteSpeedAndRange();
    this.onCalculated();
  }

  private noteSpeedAndRange(): void {
    this.speed = clamp(this.getPropVal('MOV') * (1 + this.getPropVal('MOI')), 0, MAX_MOVE_SPEED);
    this.weaponRange = this.getPropVal('AKR');
    this.hasRangeBonus = this.props.getValue('SK_RNG') !== 0;
  }

  /** Adds its own to what every fighter begins with. */
  protected abstract calcFixProps(fixProps: PropDict): void;
  /** Puts back what is no sum of anything, such as its present life. */
  protected abstract onCalculated(): void;

  getPropDict(): PropDict {
    return this.calculating ? this.fixProps : this.props;
  }

  /** 0 for what it does not have. Sub-key "0" is the number itself, or what counts for every element or skill. */
  getPropVal(key: string, subKey: string | number = '0'): number {
    return this.getPropDict().getNumber(key, subKey);
  }

  /** The value for one element or skill, together with that for all. */
  getPropValWithAll(key: string, subKey: string | number): number {
    return this.getPropVal(key, subKey) + this.getPropVal(key);
  }

  /** Holds until the next calculation. */
  setPropVal(key: string, subKey: string | number | null, value: number): void {
    withPlaceFor(key, this.props).setValue(key, subKey, value);
    this.noteSpeedAndRange();
  }

  /** Adds to a property for as long as the status with this id lasts; it counts from the next calculation on. */
  tempModifyPropVal(key: string, subKey: string | null, value: number, id: string): void {
    const modifier = this.id2PropModify.get(id) ?? new PropDict();
    this.id2PropModify.set(id, modifier);
    withPlaceFor(key, modifier).addValue(key, subKey || '0', value);
    this.calculateSoon();
  }

  removePropModify(id: string): void {
    if (this.id2PropModify.delete(id)) this.calculateSoon();
  }

  private calculateSoon(): void {
    if (this.propDirty || this.calculating) return;
    this.propDirty = true;
    TimerService.inst.add(RECALCULATION_MS, 1, this.calculateIfDirty, this);
  }

  private calculateIfDirty(): void {
    if (this.propDirty) this.calculate();
  }

  // Speeds and ranges

  /** Attacks a second, of the main hand or the other, before any increase. */
  getRawAps(_mainHand = true): number {
    return this.getPropVal('APS');
  }

  getAps(mainHand = true): number {
    return this.getRawAps(mainHand) * (1 + clamp(this.getPropVal('ASI'), -1, 5));
  }

  get apsScale(): number {
    const aps = this.getPropVal('APS');
    return aps > 0 ? Math.max(MIN_APS_SCALE, this.getAps() / aps) : 1;
  }

  /** Seconds from the start of an attack to its blow. */
  get atkDelay(): number {
    return (6 * this.atkFrame) / this.apsScale / GlobalConfig.inst.fps;
  }

  /** Seconds to its end. */
  get atkTotalSec(): number {
    return this.atkDelay;
  }

  get isFarAtkType(): boolean {
    return true;
  }

  canOffAtk(): boolean {
    return false;
  }

  getMov(): number {
    return this.speed;
  }

  get movScale(): number {
    const mov = this.getPropVal('MOV');
    return mov > 0 ? this.getMov() / mov : 1;
  }

  /** Its weapon reaches on from where its shots start. */
  getAtkRange(): number {
    const figure = this.entity?.getComData(UIDataComponent);
    return this.weaponRange + (figure ? Math.abs(figure.foot.x - figure.emit.x) : 0);
  }

  /** What its properties add to the cast range of a skill. */
  getRangeBonus(skId: number): number {
    return this.hasRangeBonus ? Math.floor(this.getPropVal('SK_RNG', skId)) : 0;
  }

  /** The shortest range of the skills that could be cast now and need a target; not above 0 when none counts. */
  getNearestCastRange(): number {
    let nearest = 0;
    for (const skill of this.pos2Sk.values()) {
      const { def } = skill;
      if (def.isLockTar !== 1 || skill.isInCd() || !this.hasEnoughCost(def.getCost(this))) continue;
      // One without any range switches the others off.
      const range = def.getCastRange(this) || -25;
      if (nearest === 0 || range < nearest) nearest = range;
    }
    return nearest;
  }

  /** How near it walks to an enemy. */
  getMaxPurchaseDis(): number {
    const castRange = this.getNearestCastRange();
    return castRange > 0 ? Math.min(castRange, this.getAtkRange()) : this.getAtkRange();
  }

  // The resource: only the hero pays for skills

  hasEnoughCost(_cost: number): boolean {
    return true;
  }

  cost(_amount: number): boolean {
    return true;
  }

  modifySp(_change: number, _career: number = Career.NONE): void {}

  // Statuses

  /** In the order in which they act. */
  get sts(): readonly Status[] {
    return this.statuses.all;
  }

  getStatus(id: string): Status | undefined {
    return this.statuses.get(id);
  }

  getStatusByTiming(timing: TriggerTiming): readonly Status[] {
    return this.statuses.at(timing);
  }

  hasStatusType(type: number): boolean {
    return this.sts.some(status => status.def.stypes.includes(type));
  }

  /** Only files it: statuses are given and taken through their definition. */
  addStatus(status: Status): void {
    status.cd = this.statusCd.get(status.id) ?? status.cd;
    this.statusCd.delete(status.id);
    this.statuses.add(status);
    if (status.def.url) this.stSignal++;
  }

  delStatus(id: string, notify = true): Status | undefined {
    const status = this.statuses.remove(id);
    if (!status) return undefined;
    this.entity?.getComData(StatusComponent)?.delSt(id, false);
    if (notify && status.def.url) this.stSignal++;
    return status;
  }

  delAllStatus(): void {
    for (const status of this.sts) status.del(false);
    // Some answer their end with another, and none ends by itself once the entity is gone.
    for (const { id } of this.sts) {
      this.delStatus(id, false);
      this.onStatusDel(id);
      this.removePropModify(id);
    }
    this.stSignal++;
    this.clearAllColorModifiers();
  }

  protected copyStatusCd(): void {
    this.statusCd.clear();
    for (const { id, cd } of this.sts) if (cd > 0) this.statusCd.set(id, cd);
  }

  /**
   * Lets the statuses of a moment act, and gives by how much they change the value in question. Those that add all see
   * the value as it was given; those that multiply come after them, and each sees the result so far.
   */
  trigger(
    timing: TriggerTiming,
    skill: Skill | null,
    target: CombatUnit | null,
    value: number,
    extra?: TriggerExtra,
    source?: CombatUnit | null,
  ): number {
    const acting = this.statuses.at(timing);
    if (acting.length === 0 || !this.liveEntity) return 0;
    let result = value;
    for (const status of acting) {
      if (status.def.multipleVal || !this.statuses.holds(status)) continue;
      result += status.def.trigger(status, timing, skill, target, value, extra, source);
    }
    for (const status of acting) {
      if (!status.def.multipleVal || !this.statuses.holds(status)) continue;
      const factor = 1 + status.def.trigger(status, timing, skill, target, result, extra, source);
      if (factor !== 0) result *= factor;
    }
    return result - value;
  }

  // Life and death

  hasHp(): boolean {
    return this.hp > 0;
  }

  setHp(hp: number): void {
    this.props.setValue('CUR_HP', null, hp);
    this.props.setValue('LOS_HP', null, this.props.getNumber('THP') - hp);
    this.hp = hp;
  }

  /** What gets through the target's defences. */
  calcDmgWithTar(target: CombatUnit, raw: RawDamage): DamageResult {
    return calcDmgWithTar(this, target, raw);
  }

  /** Takes a blow, and gives what was left of it after the shields. */
  doDmg(amount: number, blow: Blow): number {
    return doDmg(this, amount, blow);
  }

  /** With `bonus`, increases and statuses have their say, and the amount is shown. */
  doHeal(amount: number, skill: Skill | null = null, bonus = false): void {
    doHeal(this, amount, skill, bonus);
  }

  /** Loses life without an attacker, and past every shield. */
  doLose(amount: number): void {
    doLose(this, amount);
  }

  /** The entry of the hero's statistics under which its damage counts; none for the monsters' side. */
  creditOf(_label: DamageLabel): DamageLabel | null {
    return null;
  }

  onKill(): void {
    if (!this.liveEntity) return;
    const life = Math.min(this.getPropVal('RPK'), 0.2 * this.getPropVal('THP'));
    if (life >= 1) this.doHeal(life, null, true);
    if (this.side?.sideType === SideType.MY_SIDE) this.side.onKillUnit();
  }

  setDeathState(state: DeathState): void {
    if (state === this.deathState) return;
    this.deathState = state;
    this.deathStateSignal++;
  }

  /** It falls, and leaves the battle a moment later. */
  startDeathSequence(): void {
    const entity = this.liveEntity;
    if (!entity || this.deathState > DeathState.DYING) return;
    if (this.deathState === DeathState.ALIVE) {
      this.setDeathState(DeathState.DYING);
      this.actSt = UnitSt.ST_DEAD;
    }
    this.setDeathState(DeathState.DEATH_EFFECT);
    if (!outside.hide.hitEff) {
      this.addEffect({
        effName: 'gone',
        size: { width: 150, height: 150 },
        position: entity.pos,
        scaleMul: this.scale || 1,
        allowScaleDown: true,
      });
    }
    TimerService.inst.add(DEATH_MS, 1, this.endDeathSequence, this);
  }

  private endDeathSequence(): void {
    const { world } = this;
    if (!world || this.deathState !== DeathState.DEATH_EFFECT) return;
    this.setDeathState(DeathState.DEAD);
    if (this.isSummon) world.summonMgr.onSummonDie(this.uuid);
    else this.side?.onUnitDie(this.uuid);
  }

  /** Called by whoever takes it out of the battle. */
  onDead(): void {
    this.delAllStatus();
    this.setHp(0);
    this.sp = 0;
    this.atkActSig = 0;
    this.actSt = UnitSt.ST_IDLE;
    this.world?.summonMgr.onOwnerDeath(this);
  }

  protected resetDeathState(): void {
    this.killProcessed = false;
    this.lockDir = false;
    this.teleportLock = false;
    this.atkActSig = 0;
    this.actSt = UnitSt.ST_IDLE;
    this.deathState = DeathState.ALIVE;
    this.deathStateSignal++;
  }

  // What its view shows

  /** Its own effect on whom it hits; "" for none. */
  get hEff(): string {
    return '';
  }

  /** Waits for the end of the frame, by when its view is there. */
  playEnterEffect(): void {
    Scheduler.inst.onceEndOfFrame(() => {
      const position = this.liveEntity?.pos;
      if (position) this.addEffect({ effName: 'enter', size: { width: 90, height: 80 }, position });
    });
  }
}

/** A property that is a map stays one: a bare number for "0" would take the place of the whole map. */
function withPlaceFor(key: string, dict: PropDict): PropDict {
  return typeof props[key] === 'object' && dict.getValue(key) === 0 ? dict.setValue(key, null, {}) : dict;
}
