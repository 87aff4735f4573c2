import { Logger } from '../../../framework/logger';
import { ATK_MAIN_POS, ATK_OFF_POS, Stype, TriggerTiming } from '../../../hero/skill/consts';
import { CombatSt, DeathState } from '../../consts';
import type { CombatUnit } from '../../fighters/combat_unit';
import { System } from '../../world/component';
import type { Entity } from '../../world/entity';
import {
  CastIntentComponent,
  type CombatObj,
  CombatObjComponent,
  SkillComponent,
  StatusComponent,
} from '../../world/stores';
import type { SkillSet } from '../cooldowns/skill_set';
import type { Skill } from '../skill';
import { CastIntent } from './cast_intent';
import { findCastTar } from './targets';

/** Decides in every frame which skills each fighter casts, and at whom. `Cast` carries that out. */
export class GenCastIntent extends System {
  /** Casts that statuses have set off. They go with the next fighter who is able to cast. */
  private pending: CastIntent[] = [];
  /** Of the fighter whose turn it is. */
  private chosen: CastIntent[] = [];

  step(): void {
    this.world.getComponent(CombatObjComponent).forEach(this.choose);
  }

  /** For a status that casts a skill: at the given target while that is there, else at the nearest. */
  addCastIntent(skill: Skill, given: CombatUnit | null, statusUuid: number): void {
    if (!skill.owner.liveEntity) return;
    const target = given?.liveEntity ? given : findCastTar(skill);
    if (!target && skill.def.row.summon.length === 0) {
      Logger.warn(`[GenCastIntent.addCastIntent] 技能 id=${skill.skId} 未找到目标`, skill.owner.sideType);
      return;
    }
    const isSame = ({ sk, casterTar, sourceStatusUuid }: CastIntent) =>
      sk.skId === skill.skId &&
      sk.owner === skill.owner &&
      casterTar === target &&
      sourceStatusUuid === statusUuid;
    if (this.pending.some(isSame)) return;
    const intent = new CastIntent(skill, target, this.world);
    intent.sourceStatusUuid = statusUuid;
    this.pending.push(intent);
  }

  private readonly choose = ({ unit, combatSt }: CombatObj, entity: Entity): void => {
    const skills = entity.getComData(SkillComponent);
    if (!skills || !isAbleToCast(unit, entity)) return;
    const inCombat = combatSt !== CombatSt.ST_OUT_COMBAT;

    const cost = this.chooseRoleSkills(skills, inCombat);
    if (!hasBasicSkill(skills, inCombat)) this.chooseAttack(skills, ATK_MAIN_POS, inCombat);
    if (unit.canOffAtk()) this.chooseAttack(skills, ATK_OFF_POS, inCombat);
    if (cost > 0) unit.cost(cost);
    if (this.pending.length > 0) this.takePending();

    if (this.chosen.length === 0) return;
    entity.addComponent(CastIntentComponent, this.chosen);
    this.chosen = [];
  };

  /** In the order of the slots, as far as the fighter can pay for them together; gives that price. */
  private chooseRoleSkills(skills: SkillSet, inCombat: boolean): number {
    let total = 0;
    for (const skill of skills.roleSkills) {
      if (!isReady(skill, inCombat) || skills.isGroupCasting(skill)) continue;
      const cost = costOf(skill);
      if (!skills.owner.hasEnoughCost(total + cost) || !this.aim(skill)) continue;
      total += cost;
      if (skill.def.getExtraExecAmount(skill.owner) > 0) skill.isCasting = true;
      else skills.enterCd(skill.skId);
    }
    return total;
  }

  private chooseAttack(skills: SkillSet, pos: number, inCombat: boolean): void {
    const attack = skills.getSk(pos);
    if (attack && isReady(attack, inCombat) && this.aim(attack)) skills.enterCd(attack.skId);
  }

  /** Chooses the skill if it has a target. */
  private aim(skill: Skill): boolean {
    const target = findCastTar(skill);
    if (!target || !skill.def.canBeTarget(target)) return false;
    this.chosen.push(new CastIntent(skill, target, this.world));
    return true;
  }

  private takePending(): void {
    for (const intent of this.pending.splice(0)) {
      if (!intent.caster.liveEntity) continue;
      if (!intent.casterTar?.liveEntity) intent.casterTar = findCastTar(intent.sk);
      if (intent.casterTar) this.chosen.push(intent);
    }
  }
}

function isAbleToCast(unit: CombatUnit, entity: Entity): boolean {
  if (unit.teleportLock || unit.deathState !== DeathState.ALIVE) return false;
  return entity.getComData(StatusComponent)?.canCast() !== false;
}

function isReady(skill: Skill, inCombat: boolean): boolean {
  return skill.def.concernInCombat(inCombat) && !skill.isInCd() && skill.def.canPerform(skill.owner);
}

function costOf(skill: Skill): number {
  const cost = skill.def.getCost(skill.owner);
  return cost > 0 ? cost + skill.owner.trigger(TriggerTiming.PreCost, skill, null, cost) : 0;
}

/** A basic skill on the bar takes the place of the attack with the main hand, also while it cools down. */
function hasBasicSkill(skills: SkillSet, inCombat: boolean): boolean {
  return skills.roleSkills.some(({ def }) => def.stype === Stype.BAS && def.concernInCombat(inCombat));
}
