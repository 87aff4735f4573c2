// What a status can do when it acts, besides changing properties. Each reads its own columns of the row.
import { Data } from '../../../core/config/data';
import { Logger } from '../../../framework/logger';
import { ElementType } from '../../../hero/role/kinds';
import { DamageType } from '../../consts';
import type { CombatUnit } from '../../fighters/combat_unit';
import { SkillComponent } from '../../world/stores';
import { GenCastIntent } from '../casting/gen_cast_intent';
import { displace } from '../hits/displacements';
import { dec, int, roundTo } from '../numbers';
import { changeResource, resourceOf } from '../resource';
import { Skill } from '../skill';
import { SkillDef } from '../skill_def';
import { addStacks, takeStacks } from './carrying';
import { calcAmount, calcPropertyRow, calcRate } from './formulas';
import { type Moment, present, whoIs } from './moment';
import { StatusDef } from './status_def';

/** Of `trigger_action`; below these, 1 to 6 are damage of that element. */
const DAMAGE_AS_SKILL = 7;
const LOSE_LIFE = 9;
const HEAL = 10;

/** By `trigger_tar`: who takes the damage. */
const victims: Readonly<Record<number, ((moment: Moment) => CombatUnit | null) | undefined>> = {
  0: ({ owner }) => owner,
  1: ({ owner }) => owner,
  2: ({ target }) => target,
  3: ({ source }) => source,
};

export function changeLife(moment: Moment): void {
  const { status, owner, skill, value } = moment;
  const { trigger_action: action, trigger_fixed_value, trigger_value, value_rate } = status.def.row;
  if (action === 0) return;
  // A share of the value in question has been through somebody's defences already.
  const isShare = trigger_fixed_value.length === 0 && value_rate.length > 0;
  const fixed = trigger_fixed_value.reduce((sum, row) => sum + calcPropertyRow(row, moment), 0);
  const factors = trigger_value.map(row => calcPropertyRow(row, moment));
  const scaled = factors.length > 0 ? factors.reduce((all, factor) => all * factor) : 0;
  const amount = Math.max(0, (isShare ? value : fixed + scaled) * calcRate(moment));

  if (action === HEAL) owner.doHeal(amount, skill, true);
  else if (action === LOSE_LIFE && amount > 0) owner.doLose(amount);
  else if (action === DAMAGE_AS_SKILL) hurt(moment, amount, skill?.def.getElementType(skill.owner) ?? 0);
  else if (action >= ElementType.PHY && action <= ElementType.SEC)
    hurt(moment, amount, isShare ? null : action);
}

/** Without an element the amount is dealt as it is. */
function hurt(moment: Moment, amount: number, element: number | null): void {
  const { status, skill } = moment;
  const { def, from } = status;
  const victim = present(victims[def.row.trigger_tar]?.(moment) ?? null);
  if (!victim) return;
  const { dmg, critical } =
    element === null
      ? { dmg: amount, critical: false }
      : from.calcDmg(victim, { dmg: amount, skill: null, element });
  const label = {
    name: def.name || skill?.def.name || def.id,
    icon: def.url || skill?.def.url || '',
    detail: def.getDetail(status),
  };
  victim.doDmg(dmg, { source: from, critical, type: DamageType.Status, label });
}

/** By the type of a `trigger_skill` row: the skill that it casts. */
const skillsToCast: Readonly<Record<number, ((moment: Moment, id: number) => Skill | null) | undefined>> = {
  1: newSkill,
  2: sameSkill,
  3: slottedSkill,
};
/** The mode of a row that keeps the moment's target; any other takes the nearest. */
const USE_GIVEN = 0;

/** The casts begin with the next choice of casts. */
export function castSkills(moment: Moment): void {
  const { status, owner, target } = moment;
  const rows = status.def.row.trigger_skill;
  if (rows.length === 0) return;
  const chooser = owner.world?.getSystem(GenCastIntent);
  if (!chooser) {
    Logger.log(`[TriggerSkill] status=${status.id} 没有合法 caster`);
    return;
  }
  for (const [type, id, mode] of rows) {
    const find = skillsToCast[int(type)];
    if (!find) Logger.warn(`[TriggerSkill] 未知触发类型 type=${type}`);
    const skill = find?.(moment, int(id));
    if (skill) chooser.addCastIntent(skill, int(mode, -1) === USE_GIVEN ? target : null, status.uuid);
  }
}

function newSkill({ status, owner }: Moment, id: number): Skill | null {
  if (!SkillDef.getSkillDef(id)) {
    Logger.warn(`[TriggerSkill] 无法获取技能定义 id=${id}`);
    return null;
  }
  const skill = new Skill(id, owner);
  skill.level = status.level;
  skill.isAtkSk = skill.def.isMainAtkSk;
  skill.isOffAtkSk = skill.def.isOffAtkSk;
  return skill;
}

function sameSkill({ skill }: Moment): Skill | null {
  if (!skill) Logger.warn('[TriggerSkill] 无法重复施放 null 技能');
  return skill;
}

function slottedSkill({ owner }: Moment, stype: number): Skill | null {
  const skills = owner.liveEntity?.getComData(SkillComponent);
  return skills?.roleSkills.find(({ def }) => def.stype === stype) ?? null;
}

export function changeResources({ status, owner }: Moment): void {
  for (const [named, key, subKey, amount, isShare] of status.def.row.trigger_sp) {
    const career = int(named) || owner.career;
    const whole = int(isShare) === 1 ? owner.getPropVal(resourceOf(career).max) : 1;
    changeResource(owner, roundTo(calcAmount(owner, key, subKey, dec(amount)) * whole, 1), career);
  }
}

/** A row with the id 0 means the moment's skill. */
export function changeCooldowns({ status, owner, skill }: Moment): void {
  for (const [named, key, subKey, seconds] of status.def.row.trigger_cd) {
    const id = int(named) || skill?.skId;
    const skills = owner.liveEntity?.getComData(SkillComponent);
    if (id) skills?.modifyCd(id, calcAmount(owner, key, subKey, dec(seconds)));
  }
}

export function move(moment: Moment): void {
  const { status, owner, target } = moment;
  for (const how of status.def.displacements) {
    // Source, owner and target: each moves as seen from the next.
    const round = [status.from, owner, present(target)];
    const mover = round[how.kind];
    if (!mover) continue;
    const distance = how.distance * calcRate(moment) + (status.skill?.def.bonus(mover, 'SK_DIS') ?? 0);
    displace(mover, how, distance, round[(how.kind + 1) % round.length]);
  }
}

/** Its tint becomes the newest, which is the one that shows. */
export function tint({ status }: Moment): void {
  const { owner, def, uuid } = status;
  if (def.tint && owner?.liveEntity) owner.applyColorModify(uuid, def.tint);
}

/** The operations of a `trigger_status` row that names no count of stacks. */
const GIVE = 1;
const TAKE = -1;

export function changeStatuses(moment: Moment): void {
  const { status } = moment;
  for (const [who, named, operation, count] of status.def.row.trigger_status) {
    const def = named === '0' ? status.def : StatusDef.getStDef(named);
    if (!def) Logger.error('stId %s is wrong, status = %s trigger_status', named, status.id);
    const unit = whoIs(int(who, -1), moment);
    if (!def || !unit) continue;
    if (int(count) !== 0) restack(moment, unit, def, int(count));
    else if (int(operation) === GIVE) give(moment, unit, def);
    else if (int(operation) === TAKE) StatusDef.del(def.id, unit);
  }
}

/** A status that is named after a skill stays with the skill of the one that gives it. */
function give({ status, skill, target, value }: Moment, unit: CombatUnit, def: StatusDef): void {
  const by = Data.skill.get(def.skillKey) ? status.skill : (skill ?? status.skill);
  StatusDef.add(def.id, unit, status.from, 0, by, target, status.level, value);
}

/** The duration runs on. */
function restack(
  { status, skill, target, source }: Moment,
  unit: CombatUnit,
  def: StatusDef,
  count: number,
): void {
  const occasion = { skill: skill ?? status.skill, target, source, value: 0 };
  const isNew = count > 0 && !unit.getStatus(def.id);
  if (isNew) StatusDef.add(def.id, unit, status.from, 0, occasion.skill, target, status.level);
  const carried = unit.getStatus(def.id);
  if (!carried) return;
  if (count > 0) addStacks(carried, isNew ? count - 1 : count, occasion);
  else takeStacks(carried, -count, occasion);
}
