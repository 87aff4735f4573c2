/*
 * Steers the fighters in every step, while Movement does the actual moving from their velocity. A
 * fixed point to go to takes precedence over a target, which is followed only when there is no
 * such point. Either way ends by deleting its component, which lets FindTarget choose again.
 */
import { UnitSt } from '../consts';
import type { CombatUnit } from '../fighters/combat_unit';
import { System } from '../world/component';
import type { Entity } from '../world/entity';
import {
  type CombatObj,
  CombatObjComponent,
  type PosTarget,
  PosTargetComponent,
  StatusComponent,
  TargetComponent,
  VelocityComponent,
} from '../world/stores';

/** Pursuit: heads each fighter for its target, until it is near enough to act. */
export class Purchase extends System {
  step(): void {
    this.world.getComponent(CombatObjComponent).forEach(steer);
  }
}

function steer({ unit }: CombatObj, entity: Entity): void {
  const point = entity.getComData(PosTargetComponent);
  const target = entity.getComData(TargetComponent);
  if (point) goTo(unit, entity, point);
  else if (target) chase(unit, entity, target);
}

function goTo(unit: CombatUnit, entity: Entity, point: PosTarget): void {
  unit.walkTowards(point);
  unit.face(point.x - entity.x);
  if (entity.distance(point) > 0) return;
  // Deleted before the callback runs, so that a new point set by the callback is not deleted in
  // its place.
  entity.delComponent(PosTargetComponent);
  point.callback?.();
}

function chase(unit: CombatUnit, entity: Entity, target: Entity): void {
  const distance = entity.distance(target.position);
  // The reach is never beyond the attack range, and costs a look at every skill.
  if (target.expired || (distance < unit.getAtkRange() && distance < unit.getMaxPurchaseDis())) {
    endChase(unit, entity);
    return;
  }
  unit.walkTowards(target.position);
  unit.face(target.x - entity.x);
  if (unit.actSt !== UnitSt.ST_ATK && !entity.getComData(StatusComponent)?.dizzy) unit.act(UnitSt.ST_WALK);
}

/**
 * Also called by FindTarget for expired targets. An attack under way keeps its state and is not
 * cut short by idling.
 */
export function endChase(unit: CombatUnit, entity: Entity): void {
  entity.delComponent(TargetComponent).getComData(VelocityComponent)?.set(0, 0);
  if (unit.actSt !== UnitSt.ST_ATK) unit.act(UnitSt.ST_IDLE);
}
