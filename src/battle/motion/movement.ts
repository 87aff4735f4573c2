import { Config, UnitSt } from '../consts';
import { System } from '../world/component';
import type { Entity } from '../world/entity';
import {
  CombatObjComponent,
  DisplacementComponent,
  DropObjComponent,
  FlyObjComponent,
  StatusComponent,
  UIDataComponent,
  type Velocity,
  VelocityComponent,
} from '../world/stores';

/** Moves fighters by their velocity, projectiles and drops along their ways, and deletes what has arrived. */
export class Movement extends System {
  step(dt: number): void {
    const { world } = this;
    world.getComponent(VelocityComponent).forEach((velocity, entity) => {
      if (velocity.dx !== 0 || velocity.dy !== 0) walk(entity, velocity, dt);
      entity.showVelocity(velocity.dx, velocity.dy);
    });
    const fly = (flying: { step(dt: number): boolean }, entity: Entity) => {
      // One whose hit fails has ended too, or it would strike again in every frame.
      let ended = true;
      try {
        ended = flying.step(dt);
      } finally {
        if (ended) world.deleteEntity(entity);
      }
    };
    world.getComponent(FlyObjComponent).forEach(fly);
    const drops = world.getComponent(DropObjComponent);
    drops.forEach(fly);
    if (drops.count === 0) world.dropMgr.awakeWaiting();
  }
}

/** A fighter that is stunned or attacks keeps its velocity, and walks on afterwards. */
function walk(entity: Entity, velocity: Velocity, dt: number): void {
  const unit = entity.getComData(CombatObjComponent)?.unit;
  if (!unit) return;
  if (entity.getComData(StatusComponent)?.dizzy) {
    unit.act(UnitSt.ST_IDLE);
    return;
  }
  if (unit.actSt === UnitSt.ST_ATK) return;
  const { dx, dy } = velocity;
  velocity.movementDir = dx === 0 ? 0 : Math.atan2(dy, dx);
  if (entity.hasComponent(DisplacementComponent)) return;
  unit.act(UnitSt.ST_WALK);
  unit.face(dx);
  const figure = entity.getComData(UIDataComponent);
  const map = Config.inst;
  entity.moveTo(
    map.clampX(entity.x + dx * dt, figure ? figure.width * figure.kp.x : 0),
    map.clampY(entity.y + dy * dt, figure ? figure.height * figure.kp.y : 0),
  );
}
