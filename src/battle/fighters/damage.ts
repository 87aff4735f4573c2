// How a fighter's life changes: blows with all that follows from them, healing, and losses without an attacker.
import { formatStr } from '../../core/misc/values';
import { Color, clamp } from '../../framework/geometry';
import { calcPopupNum } from '../../hero/role/numbers';
import { stDmgColor, TriggerTiming } from '../../hero/skill/consts';
import { CObjType, CombatSt, DamageType, DeathState, SideType } from '../consts';
import { outside } from '../outside';
import type { Skill } from '../skills/skill';
import { StatisticCollect } from '../skills/statistics/statistic_collect';
import { CombatObjComponent, TargetComponent } from '../world/stores';
import type { CombatUnit } from './combat_unit';
import { WHITE } from './popup_mgr';

/** How the statistics name a source of damage. */
export interface DamageLabel {
  readonly name: string;
  readonly icon: string;
  readonly detail: string;
}

export interface Blow {
  readonly source: CombatUnit;
  readonly skill?: Skill | null;
  readonly type?: DamageType;
  readonly label?: DamageLabel;
  readonly critical?: boolean;
  readonly blocked?: boolean;
  /** The direct hit of a skill, which gives life on hit. */
  readonly isHit?: boolean;
  /** False when the source is not to be rewarded for a kill. */
  readonly killCredit?: boolean;
}

const GREEN = new Color(0, 255, 0);
const damageColors: Readonly<Record<DamageType, Color>> = {
  [DamageType.Normal]: WHITE,
  [DamageType.Reflect]: new Color(255, 192, 203),
  [DamageType.Splash]: new Color(255, 255, 0),
  [DamageType.Bounce]: new Color(135, 206, 235),
  [DamageType.Status]: stDmgColor,
};
const NO_LABEL: DamageLabel = { name: '', icon: '', detail: '' };
const INDIRECT = '（间接）';

export function doDmg(victim: CombatUnit, amount: number, blow: Blow): number {
  if (!(amount > 0) || !canBeHurt(victim, blow.source)) return 0;
  victim.blowsUnderWay++;
  try {
    return takeBlow(victim, amount, blow);
  } finally {
    victim.blowsUnderWay--;
    // A status that answered the blow may have taken the rest of the victim's life.
    handleKill(victim, blow);
  }
}

/** Nothing from the hero's side lands while he is down. */
function canBeHurt(victim: CombatUnit, source: CombatUnit): boolean {
  if (victim.entity?.expired || victim.deathState !== DeathState.ALIVE) return false;
  if (source.sideType !== SideType.MY_SIDE || victim.sideType === SideType.MY_SIDE) return true;
  const hero = victim.side?.combat.mside.playerChar;
  return !hero || hero.deathState === DeathState.ALIVE;
}

function takeBlow(victim: CombatUnit, given: number, blow: Blow): number {
  const { source, skill = null } = blow;
  let amount = given + victim.trigger(TriggerTiming.PreDhp, skill, victim, given);
  if (!(amount > 0)) return 0;
  const saved = cheatsDeath(victim, amount, skill);
  if (!saved) amount = applyShields(victim, amount);
  if (amount <= 0) return 0;

  const lost = saved ? 0 : Math.min(amount, victim.hp);
  victim.setHp(victim.hp - lost);
  if (!victim.hasHp() && victim.deathState === DeathState.ALIVE) victim.setDeathState(DeathState.DYING);
  showBlow(victim, amount, blow);
  handleKill(victim, blow);
  if (source !== victim) provoke(victim, source);
  answerBlow(victim, amount, blow);
  if (!victim.isLeader) recordDealt(amount, blow);
  else if (!source.isLeader) recordTaken(lost || amount, blow);
  return amount;
}

function cheatsDeath(unit: CombatUnit, amount: number, skill: Skill | null): boolean {
  return amount >= unit.hp && unit.trigger(TriggerTiming.PreDie, skill, unit, 0) !== 0;
}

/** Gives what the shields let through. Those that were never renewed go first, then the earliest renewed. */
function applyShields(victim: CombatUnit, amount: number): number {
  const shields = victim.sts.filter(status => status.shieldRemaining > 0);
  if (shields.length === 0) return amount;
  let left = amount;
  for (const shield of shields.sort((a, b) => a.applyOrder - b.applyOrder)) {
    if (left <= 0 || shield.owner !== victim) continue;
    const absorbed = Math.min(left, shield.shieldRemaining);
    shield.shieldRemaining -= absorbed;
    left -= absorbed;
    if (shield.shieldRemaining <= 0) shield.del();
  }
  victim.popupMgr.add('吸收', WHITE);
  return left;
}

function showBlow(
  victim: CombatUnit,
  amount: number,
  { type = DamageType.Normal, critical, blocked }: Blow,
): void {
  const { hide, bigNumbers } = outside;
  if (!hide.dmgPopup) {
    const number = calcPopupNum(amount, bigNumbers);
    victim.popupMgr.add(blocked ? `格挡${number}` : number, damageColors[type], critical);
  }
  if (hide.hitEff) return;
  if (type === DamageType.Reflect) victim.addEffect({ effName: 'trs' });
  if (blocked) victim.addEffect({ effName: 'blc' });
}

/** True once in a life: when it has just ended. */
function claimDeath(unit: CombatUnit): boolean {
  if (unit.hasHp() || unit.killProcessed || !unit.liveEntity) return false;
  unit.killProcessed = true;
  return true;
}

function handleKill(victim: CombatUnit, { source, skill = null, killCredit = true }: Blow): void {
  if (!claimDeath(victim)) return;
  const killer = source === victim ? null : source;
  killer?.trigger(TriggerTiming.PreKill, skill, victim, 0);
  if (killCredit) killer?.onKill();
  victim.startDeathSequence();
  killer?.trigger(TriggerTiming.AftKill, skill, victim, 0);
}

/** A monster that chases nobody turns on its attacker, and so do those of its pack that chase nobody. */
function provoke(victim: CombatUnit, attacker: CombatUnit): void {
  const entity = victim.liveEntity;
  const enemy = attacker.liveEntity;
  const record = entity?.getComData(CombatObjComponent);
  if (!entity || !enemy || record?.objType !== CObjType.T_MONSTER) return;
  record.combatSt = CombatSt.ST_IN_COMBAT;
  if (entity.getComData(TargetComponent)?.getComData(CombatObjComponent)?.unit.hasHp()) return;
  entity.delComponent(TargetComponent).addComponent(TargetComponent, enemy);
  const radius = record.aggroRange || victim.getAtkRange();
  for (const ally of entity.world.grid.queryRadius(entity.x, entity.y, radius, undefined, victim.sideType)) {
    if (!ally.isSummon) ally.entity?.addComponent(TargetComponent, enemy);
  }
}

/** What statuses of both do after a blow that the victim has survived. */
function answerBlow(
  victim: CombatUnit,
  amount: number,
  { source, skill = null, critical = false, isHit }: Blow,
): void {
  const extra = { isCritical: critical };
  if (skill && victim.hasHp()) victim.trigger(TriggerTiming.AftHurt, skill, victim, amount, extra, source);
  if (source === victim || !source.liveEntity || !victim.hasHp()) return;
  if (isHit && skill) {
    source.trigger(TriggerTiming.AftHit, skill, victim, 0);
    gainLifeOnHit(source, skill);
  }
  source.trigger(TriggerTiming.AftDmg, skill, victim, amount, extra, source);
}

/** A slow weapon gains more with each hit. */
function gainLifeOnHit(source: CombatUnit, skill: Skill): void {
  const aps = source.getPropVal('APS');
  const life = aps > 0 ? (source.getPropVal('RPH') / aps) * skill.def.getHitRph() : 0;
  const capped = Math.min(life, 0.01 * source.getPropVal('THP'));
  if (capped >= 1) source.doHeal(capped, null, true);
}

function recordDealt(amount: number, { source, label = NO_LABEL, type }: Blow): void {
  const credit = source.creditOf(label);
  if (!credit?.name) return;
  const name = type === DamageType.Status ? credit.name + INDIRECT : credit.name;
  StatisticCollect.inst.dpsStat.recordDamage(name, amount, credit.icon, credit.detail);
}

function recordTaken(amount: number, { source, skill, label = NO_LABEL, type }: Blow): void {
  const name = source.name || label.name || '未知来源';
  const icon = `skill/1${skill ? skill.def.getElementType(source) : source.elemental}`;
  const detail = skill?.def.detail || label.detail;
  const { htsStat } = StatisticCollect.inst;
  if (type === DamageType.Status) {
    const text = formatStr(detail ? '[间接伤害] {0}\n{1}' : '[间接伤害] {0}', name, detail);
    htsStat.recordDamage(name + INDIRECT, amount, icon, text);
  } else htsStat.recordDamage(name, amount, icon, detail);
}

/** Outside a battle it heals too. Nothing brings back a fighter that has fallen. */
export function doHeal(unit: CombatUnit, given: number, skill: Skill | null, bonus: boolean): void {
  if (!(given > 0) || unit.entity?.expired || unit.deathState !== DeathState.ALIVE) return;
  let amount = given;
  if (bonus && unit.entity) {
    amount *= 1 + unit.getPropVal('HLI');
    amount += unit.trigger(TriggerTiming.PreHeal, skill, unit, amount);
  }
  unit.setHp(clamp(unit.hp + amount, 0, unit.props.getNumber('THP')));
  if (bonus) unit.trigger(TriggerTiming.AftHeal, skill, unit, 0);
  if (bonus && amount > 0 && !outside.hide.nonDmgPopup) {
    unit.popupMgr.add(`+${calcPopupNum(amount, outside.bigNumbers)}`, GREEN);
  }
  // A status may have turned the healing into harm.
  dieIfSpent(unit);
}

export function doLose(unit: CombatUnit, amount: number): void {
  if (!unit.liveEntity || !(amount > 0) || cheatsDeath(unit, amount, null)) return;
  unit.setHp(Math.max(0, unit.hp - amount));
  dieIfSpent(unit);
}

/** In the middle of a blow the death is left to that, so that its source gets the kill. */
function dieIfSpent(unit: CombatUnit): void {
  if (unit.blowsUnderWay === 0 && claimDeath(unit)) unit.startDeathSequence();
}
