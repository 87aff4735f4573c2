import { GlobalConfig } from '../../core/config/global_config';
import { formatStr } from '../../core/misc/values';
import { rpcPush } from '../../core/network/rpc';
import { lifecycle } from '../../engine/lifecycle';
import type { Equip } from '../../equipment/equip/equip';
import { EquipMgr } from '../../equipment/equip/equip_mgr';
import { EquipPos } from '../../equipment/equip/positions';
import { clamp, Rect } from '../../framework/geometry';
import { observable } from '../../framework/model';
import { TimerService } from '../../framework/timers';
import { Career, careerAtkKeyFrame, careerAtkTotalFrame } from '../../hero/role/career';
import type { Leader } from '../../hero/role/leader';
import type { PropDict } from '../../hero/role/prop_dict';
import { initFixProps } from '../../hero/role/props';
import { calcProps, calcTransProps, getMainAttr } from '../../hero/role/stats';
import { MAX_ROLE_SKILL_POS, MIN_ROLE_SKILL_POS, TriggerTiming } from '../../hero/skill/consts';
import { MessageID } from '../../messages/message_id_pb';
import type { SkillSet } from '../../messages/skill_pb';
import { DeathState, SideType, UnitDir } from '../consts';
import { type Attack, calcHeroDmg } from '../fighters/attack';
import { CombatUnit } from '../fighters/combat_unit';
import type { DamageLabel } from '../fighters/damage';
import type { DamageResult } from '../fighters/defence';
import { allResources, type Resource, resourceOf } from '../skills/resource';
import type { Skill } from '../skills/skill';
import { calcCombatVal, heroState, recalculateBDM } from './hero_numbers';
import { followBar, GrantedSkills, learnCareer } from './hero_skills';

const REGENERATION_MS = 1000;
/** Changes of the combat value that follow each other within this time are reported once. */
const REPORT_MS = 1000;

const projectileByCareer: Readonly<Record<number, string | undefined>> = {
  [Career.HUNTER]: 'arrow_{1}',
  [Career.MAGE]: 'orb_{1}',
};

/** What decides how a weapon is drawn. */
function lookOf(piece: Equip | undefined): string {
  return piece ? `${piece.confId} ${piece.rare} ${piece.upgradeCnt}` : '';
}

/**
 * The hero as a fighter: the only one that outlives a battle. His numbers and skills follow from the leader's levels
 * and skill bar and from all that the player has equipped; the leader asks for a recalculation after each change.
 */
export class PlayerChar extends CombatUnit {
  override readonly isLeader = true;
  override sideType = SideType.MY_SIDE;
  /** Career level. */
  clevel = 0;
  /** Total life. */
  @observable accessor mhp = 0;
  /** Rises after each calculation. */
  @observable accessor propSig = 0;
  @observable accessor combatVal = 0;

  /** Every skill of his career, on the bar or not. */
  readonly skId2Sk = new Map<number, Skill>();
  /** The skill in each slot of the bar, 0 for none. */
  @observable accessor roleSkId3 = 0;
  @observable accessor roleSkId4 = 0;
  @observable accessor roleSkId5 = 0;
  @observable accessor roleSkId6 = 0;
  @observable accessor roleSkId7 = 0;

  /** Each rises when that weapon has to be drawn anew. */
  @observable accessor mainEqVer = 0;
  @observable accessor offEqVer = 0;
  @observable accessor orbEqVer = 0;
  /** The part of the map that the camera sees; the map's view writes it. */
  viewRect = new Rect();

  private readonly granted = new GrantedSkills(this);
  private readonly looks = { mainEq: '', offEq: '', orbEq: '' };

  constructor(private readonly leader: Leader) {
    super();
  }

  /** To be called when everything that his numbers are made of is there. */
  initWithLeader(record: SkillSet | undefined): void {
    this.career = this.leader.career;
    learnCareer(this, record);
    this.showBar();
    this.calculate();
    this.resetBattleValue();
    this.leader.skillBar.watchProp('slots', this.onBarChanged, this);
    EquipMgr.inst.watchPropImmediate('MainHand', this.onWeaponsChanged, this);
    EquipMgr.inst.watchProp('OffHand', this.onWeaponsChanged, this);
  }

  /** He is dropped with his leader. A death ends none of this. */
  destroy(): void {
    TimerService.inst.removeOwner(this);
    EquipMgr.inst.removeOwner(this);
  }

  // Numbers

  /** Managers that are filled before him ask for it too early. */
  override calculate(): void {
    if (this.career !== Career.NONE) super.calculate();
  }

  protected calcFixProps(fixProps: PropDict): void {
    const { leader } = this;
    this.level = leader.level;
    this.clevel = leader.clevel;
    this.plevel = leader.plevel;
    calcProps(fixProps.overwrite(initFixProps), heroState(this));
    calcTransProps(fixProps);
    this.copyStatusCd();
    leader.adventure.calculate(fixProps);
    this.granted.update(leader.adventure.getSkillIds());
    // What lasting statuses add may depend on the numbers that have just changed.
    for (const status of this.getStatusByTiming(TriggerTiming.AddSt)) {
      if (status.def.maxDu === 0) status.def.reTriggerModify(status);
    }
  }

  protected onCalculated(): void {
    calcTransProps(this.props);
    recalculateBDM(this);
    this.mhp = this.getPropVal('THP');
    this.setHp(clamp(this.hp, 0, this.mhp));
    this.setResource(this.resource, this.sp);
    // Only now is his damage final, as a new summon would find it.
    this.world?.summonMgr.syncSummonsByOwner(this);
    for (const [pos, skill] of this.pos2Sk) {
      if (pos < MIN_ROLE_SKILL_POS) continue;
      skill.costChSignal++;
      skill.etypeChSignal++;
      skill.cdChSignal++;
    }
    this.updateCombatVal();
    this.propSig++;
  }

  calcMainAttr(): number {
    return getMainAttr(this.career, this.props);
  }

  private updateCombatVal(): void {
    const value = calcCombatVal(this);
    if (value === this.combatVal) return;
    this.setCombatVal(value);
    TimerService.inst.add(REPORT_MS, 1, this.reportCombatVal, this);
  }

  setCombatVal(value: number): void {
    this.combatVal = value;
    this.leader.combatVal = value;
  }

  reportCombatVal(): void {
    rpcPush(MessageID.C2S_REPORT_COMBAT_VAL, { CombatVal: BigInt(this.combatVal), Career: this.career });
  }

  // The skill bar

  /** The slot of each skill on the bar. */
  get skId2Pos(): ReadonlyMap<number, number> {
    return new Map([...this.leader.skillBar.slots].map(([pos, skId]) => [skId, pos]));
  }

  /** Asks the server to put a skill into a slot, 0 to empty it. */
  changeSkill(pos: number, skId: number): Promise<void> {
    return this.leader.skillBar.changeSkill(pos, skId);
  }

  private onBarChanged(slots: ReadonlyMap<number, number>): void {
    followBar(this, slots);
    this.onSkillChanged();
  }

  onSkillChanged(): void {
    this.showBar();
    this.calculate();
  }

  private showBar(): void {
    for (const pos of [MIN_ROLE_SKILL_POS, 4, 5, 6, MAX_ROLE_SKILL_POS] as const) {
      this[`roleSkId${pos}`] = this.pos2Sk.get(pos)?.skId ?? 0;
    }
  }

  // The resource

  private get resource(): Resource {
    return resourceOf(this.career);
  }

  get maxSp(): number {
    return this.getPropVal(this.resource.max);
  }

  override hasEnoughCost(cost: number): boolean {
    return this.sp >= Math.round(cost);
  }

  override cost(amount: number): boolean {
    if (amount > this.sp) return false;
    if (amount > 0) this.setResource(this.resource, this.sp - amount);
    return true;
  }

  /** Changes the resource of one career, or without a career all three. */
  override modifySp(change: number, career: number = Career.NONE): void {
    for (const resource of career === Career.NONE ? allResources : [resourceOf(career)]) {
      this.setResource(resource, this.props.getNumber(resource.now) + change);
    }
  }

  private setResource(resource: Resource, amount: number): void {
    const kept = clamp(amount, 0, this.props.getNumber(resource.max));
    this.setPropVal(resource.now, null, kept);
    if (resource === this.resource) this.sp = kept;
  }

  // In battle

  /** Full life and full resource; only rage begins empty. */
  resetBattleValue(): void {
    this.setHp(this.mhp);
    this.setResource(this.resource, this.career === Career.WARRIOR ? 0 : this.maxSp);
  }

  /** What a new level gives. */
  refresh(): void {
    this.calculate();
    this.doHeal(this.mhp);
    this.modifySp(this.maxSp, this.career);
  }

  override startCombat(): void {
    super.startCombat();
    TimerService.inst.add(REGENERATION_MS, -1, this.regenerate, this);
  }

  stopTimer(): void {
    TimerService.inst.remove(this.regenerate, this);
  }

  /** Timers go on behind a hidden page, where no monster moves. */
  private regenerate(): void {
    if (this.deathState !== DeathState.ALIVE || lifecycle.hidden) return;
    this.doHeal(this.getPropVal('RPS'));
    this.modifySp(this.getPropVal(this.resource.perSecond), this.career);
  }

  /** Makes him whole, with every skill ready. */
  onRevive(): void {
    this.delAllStatus();
    this.resetDeathState();
    this.calculate();
    this.resetBattleValue();
    // A skill that has left the bar may still be cooling down.
    for (const skill of this.skId2Sk.values()) skill.cd = 0;
    for (const skill of this.pos2Sk.values()) {
      const full = skill.def.calcCd(this);
      if (full > 0) skill.maxCd = skill.originalMaxCd = full;
      skill.cd = 0;
    }
  }

  onCombatStop(): void {
    this.entity = null;
    this.side = null;
    this.dir = UnitDir.D_LEFT;
    this.viewRect = new Rect();
    this.forgetUnseen();
    this.statusGainCd.clear();
    this.onRevive();
    this.castAllPassiveSks();
    this.propSig++;
  }

  calcDmg(target: CombatUnit, attack: Attack): DamageResult {
    return calcHeroDmg(this, target, attack);
  }

  override creditOf(label: DamageLabel): DamageLabel {
    return label;
  }

  override getRawAps(mainHand = true): number {
    return mainHand ? super.getRawAps() : (this.worn(EquipPos.OffHand)?.APS ?? 0);
  }

  override canOffAtk(): boolean {
    return this.getRawAps(false) > 0;
  }

  get atkFrame(): number {
    return careerAtkKeyFrame[this.career] ?? 0;
  }

  override get atkTotalSec(): number {
    return (careerAtkTotalFrame[this.career] ?? 0) / this.apsScale / GlobalConfig.inst.fps;
  }

  // How he looks and sounds

  get name(): string {
    return '';
  }

  get hitSound(): string {
    return `${this.career}_hit`;
  }

  get castSound(): string {
    return `${this.career}_atk`;
  }

  /** In the pattern, "{0}" stands for his career and "{1}" for the element. */
  getFlyEffByEle(element: number, pattern = ''): string {
    return formatStr(pattern || (projectileByCareer[this.career] ?? '1_fly'), this.career, element);
  }

  private worn(pos: EquipPos): Equip | undefined {
    return EquipMgr.inst.pos2Equip.getValue(pos);
  }

  get mainEq(): Equip | undefined {
    return this.worn(EquipPos.MainHand);
  }

  /** An orb is not held but floats beside him. */
  get offEq(): Equip | undefined {
    const piece = this.worn(EquipPos.OffHand);
    return piece?.isOrb ? undefined : piece;
  }

  get orbEq(): Equip | undefined {
    const piece = this.worn(EquipPos.OffHand);
    return piece?.isOrb ? piece : undefined;
  }

  get mainEqUrl(): string {
    return this.mainEq?.resUrl ?? '';
  }

  get offEqUrl(): string {
    return this.offEq?.resUrl ?? '';
  }

  get orbEqUrl(): string {
    return this.orbEq?.resUrl ?? '';
  }

  private onWeaponsChanged(): void {
    for (const weapon of ['mainEq', 'offEq', 'orbEq'] as const) {
      const look = lookOf(this[weapon]);
      if (look === this.looks[weapon]) continue;
      this.looks[weapon] = look;
      this[`${weapon}Ver`]++;
    }
  }
}
