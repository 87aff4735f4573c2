import { TimerService } from '../../framework/timers';
import { Config } from '../consts';
import { InstructionQueue } from '../skills/casting/instruction_queue';
import { SkillSet } from '../skills/cooldowns/skill_set';
import { StCtrl } from '../skills/statuses/st_ctrl';
import { StatusDef } from '../skills/statuses/status_def';
import type { Entity, Point } from '../world/entity';
import {
  type CombatObj,
  CombatObjComponent,
  InstructionComponent,
  SkillComponent,
  StatusComponent,
  UIData,
  UIDataComponent,
  Velocity,
  VelocityComponent,
} from '../world/stores';
import type { CombatUnit, Side } from './combat_unit';

/** Puts a fighter on the map, with every record that it needs there. */
export function enterWorld(record: CombatObj, side: Side, at: Point): Entity {
  const { unit } = record;
  const { world } = side.combat;
  const entity = world.createEntity(Config.inst.clampX(at.x), Config.inst.clampY(at.y));
  unit.entity = entity;
  unit.side = side;
  unit.sideType = side.sideType;
  const statuses = new StCtrl();
  // The hero brings the statuses of his passive skills along; they have to age too.
  for (const status of unit.sts) statuses.addSt(status);
  entity
    .addComponent(VelocityComponent, new Velocity())
    .addComponent(CombatObjComponent, record)
    .addComponent(SkillComponent, new SkillSet(unit.pos2Sk, unit))
    .addComponent(StatusComponent, statuses)
    .addComponent(InstructionComponent, new InstructionQueue())
    .addComponent(UIDataComponent, new UIData());
  world.grid.addFighter(entity, unit);
  return entity;
}

/** The statuses that the set-up of the battle gives. */
export function addBattleStatuses(unit: CombatUnit, ids: readonly string[] = []): void {
  for (const id of ids) if (id) StatusDef.add(id, unit, unit, 0, null, null, 1);
}

/** A dead fighter's entity goes in the next pass of the timers, when its view has seen the death. */
export function leaveWorld(unit: CombatUnit): void {
  const entity = unit.liveEntity;
  unit.onDead();
  if (entity) TimerService.inst.add(1, 1, () => entity.world.deleteEntity(entity), entity.world);
}

/** The battle is over: no status, cooldown or ray of it may reach into the next. */
export function stopFighting(unit: CombatUnit): void {
  unit.delAllStatus();
  unit.entity?.delComponent(SkillComponent);
}
