import { clamp, Vec2 } from '../../framework/geometry';
import { CObjType, Config, isDue, nowSec } from '../consts';
import { Component, IntervalSystem } from '../world/component';
import type { Entity } from '../world/entity';
import { CombatObjComponent, VelocityComponent } from '../world/stores';

const MonsterDisperseConfig = {
  /** Neighbours that are nearer push, the first so many of them. */
  DISPERSE_RADIUS: 100,
  MAX_NEIGHBORS_CHECK: 20,
  DISPERSE_FORCE: 1,
  /** The longest push on each axis, as a share of the radius. */
  MAX_OFFSET_RATIO: 0.5,
  /** Seconds of standing before a monster gives way, and the longest that it slides. */
  DISPERSE_DELAY: 2,
  MAX_DISPERSE_TIME: 10,
  /** The share of what is left of its way that it covers in a second. */
  MOVE_SPEED: 30,
  POSITION_TOLERANCE: 1,
  UPDATE_INTERVAL: 0.016,
} as const;

const rules = MonsterDisperseConfig;

interface Standing {
  readonly stopTime: number;
  /** Where it slides, once it has stood long enough. */
  targetPos: Vec2 | null;
  settled: boolean;
}

class StandingComponent extends Component<Standing> {}

/** Monsters that have walked to the same spot slide apart, once after each walk. */
export class MonsterDisperse extends IntervalSystem {
  protected readonly interval = rules.UPDATE_INTERVAL;

  protected run(seconds: number): void {
    const now = nowSec();
    this.world.getComponent(CombatObjComponent).forEach(({ objType }, entity) => {
      const velocity = objType === CObjType.T_MONSTER && entity.getComData(VelocityComponent);
      if (!velocity) return;
      if (Math.abs(velocity.dx) > 0.01 || Math.abs(velocity.dy) > 0.01)
        entity.delComponent(StandingComponent);
      else this.stand(entity, now, seconds);
    });
  }

  private stand(entity: Entity, now: number, seconds: number): void {
    const state = entity.getComData(StandingComponent);
    if (!state) entity.addComponent(StandingComponent, { stopTime: now, targetPos: null, settled: false });
    if (!state || state.settled || !isDue(now - state.stopTime, rules.DISPERSE_DELAY)) return;
    state.targetPos ??= this.findRoom(entity);
    const dx = state.targetPos.x - entity.x;
    const dy = state.targetPos.y - entity.y;
    state.settled =
      Math.max(Math.abs(dx), Math.abs(dy)) < rules.POSITION_TOLERANCE ||
      isDue(now - state.stopTime, rules.DISPERSE_DELAY + rules.MAX_DISPERSE_TIME);
    // In a long frame it goes no further than its aim.
    const share = Math.min(1, rules.MOVE_SPEED * seconds);
    if (!state.settled) entity.moveTo(entity.x + dx * share, entity.y + dy * share);
  }

  private findRoom(entity: Entity): Vec2 {
    const push = new Vec2();
    let counted = 0;
    this.world.getComponent(CombatObjComponent).forEach(({ objType }, { position }) => {
      if (objType !== CObjType.T_MONSTER || counted >= rules.MAX_NEIGHBORS_CHECK) return;
      const distance = entity.distance(position);
      if (distance === 0 || distance >= rules.DISPERSE_RADIUS) return;
      const weight = (rules.DISPERSE_FORCE * (1 - distance / rules.DISPERSE_RADIUS)) / distance;
      push.set(push.x + (entity.x - position.x) * weight, push.y + (entity.y - position.y) * weight);
      counted++;
    });
    const most = rules.DISPERSE_RADIUS * rules.MAX_OFFSET_RATIO;
    const limited = (offset: number) => clamp(offset, -most, most);
    return new Vec2(
      Config.inst.clampX(entity.x + limited(push.x)),
      Config.inst.clampY(entity.y + limited(push.y)),
    );
  }
}
