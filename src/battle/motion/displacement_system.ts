import { clock, msSince } from '../../framework/clock';
import { Logger } from '../../framework/logger';
import { Config, DisplacementDirection, isDue } from '../consts';
import type { CombatUnit } from '../fighters/combat_unit';
import { System } from '../world/component';
import type { Entity } from '../world/entity';
import { DisplacementComponent, UIDataComponent, VelocityComponent } from '../world/stores';
import { ARMS_LENGTH, DisplacementData, instantHeading } from './displacement_data';

/** Whoever carries this status cannot be moved. */
const STEADFAST = '10800120';

/** Knock-backs, pulls, charges and side-steps. They follow the clock, however long the frames are. */
export class DisplacementSystem extends System {
  /** A fighter that is on such a way already stays on it. */
  addDisplacement(
    unit: CombatUnit,
    direction: number,
    distance: number,
    seconds = 0.5,
    reference: CombatUnit | null = null,
    instant = !(seconds > 0),
  ): void {
    const entity = unit.liveEntity;
    if (!entity) Logger.warn('[DisplacementSystem] 添加位移失败: 目标实体无效或已过期');
    if (!entity || unit.getStatus(STEADFAST) || !(distance > 0)) return;
    if (instant) {
      performInstantTeleport(unit, entity, direction, distance, reference ?? unit);
      return;
    }
    entity.addComponent(
      DisplacementComponent,
      new DisplacementData(direction, distance, seconds, reference ?? unit, unit),
    );
    unit.lockDir = true;
  }

  step(): void {
    this.world.getComponent(DisplacementComponent).forEach(carry);
  }
}

function carry(data: DisplacementData, entity: Entity): void {
  const { target, caster, duration, fromPos, way } = data;
  if (data.startTime === null && duration > 0) {
    // So that it counts as moving; its place comes from the easing.
    entity.getComData(VelocityComponent)?.set(way.x / duration, way.y / duration);
  }
  data.startTime ??= clock.now();
  const elapsed = msSince(data.startTime) / 1000;
  if (target.getStatus(STEADFAST) || isDue(elapsed, duration)) {
    finish(target, entity);
    return;
  }
  const eased = 1 - (1 - elapsed / duration) ** 2;
  entity.moveTo(Config.inst.clampX(fromPos.x + way.x * eased), Config.inst.clampY(fromPos.y + way.y * eased));
  const charges = data.direction === DisplacementDirection.CHARGE_TO_TARGET;
  if (charges && caster.entity && entity.distance(caster.entity) <= ARMS_LENGTH) finish(target, entity);
}

function finish(unit: CombatUnit, entity: Entity): void {
  unit.lockDir = false;
  halt(entity.delComponent(DisplacementComponent));
}

/** A jump covers the whole distance, past the other fighter too; where that leaves the map, it goes the other way. */
function performInstantTeleport(
  unit: CombatUnit,
  entity: Entity,
  direction: number,
  distance: number,
  reference: CombatUnit,
): void {
  const map = Config.inst;
  const figure = entity.getComData(UIDataComponent);
  const jump = instantHeading(direction, distance, unit, reference).scale(distance);
  const { x, y } = entity.pos.add(jump);
  if (x !== map.clampX(x, figure ? figure.width * figure.kp.x : 0)) jump.x = -jump.x;
  if (y !== map.clampY(y, figure ? figure.height * figure.kp.y : 0)) jump.y = -jump.y;
  entity.moveTo(map.clampX(entity.x + jump.x), map.clampY(entity.y + jump.y));
  halt(entity);
  unit.face(jump.x);
}

function halt(entity: Entity): void {
  entity.getComData(VelocityComponent)?.set(0, 0);
  entity.showVelocity(0, 0);
}
