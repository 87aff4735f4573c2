import type { Vec2 } from '../../framework/geometry';
import { random } from '../../framework/random';
import { tween } from '../../framework/tweens';
import { Config } from '../consts';
import type { CombatUnit } from '../fighters/combat_unit';
import type { Entity } from '../world/entity';

const REST_MS = 2000;
/** From this near it counts as picked up. */
const ARRIVAL = 5;

/** The way of a drop: it hops to the ground, lies there for a while, and flies to the hero. */
export class DropObj {
  /** Where it flies; none while it falls and rests. */
  private tpos: Vec2 | null = null;

  constructor(
    private readonly entity: Entity,
    private readonly toUnit: CombatUnit,
  ) {}

  /** While the hero is down, it stays where it is. */
  async fall(): Promise<void> {
    const { entity, toUnit } = this;
    if (!toUnit.liveEntity) return;
    const x = entity.x + 160 * random.next() - 80;
    const y = entity.y + 80 * random.next() - 40;
    await tween(entity, { x, y: y - 50 }, 200, 'quadOut').done;
    await tween(entity, { y }, 100, 'quadIn').done;
    if (await entity.world.waitTime(REST_MS)) this.tpos = toUnit.entity?.pos ?? null;
  }

  /** True when it has arrived. */
  step(dt: number): boolean {
    const { entity, toUnit, tpos } = this;
    if (!tpos) return false;
    const hero = toUnit.liveEntity;
    if (hero) tpos.set(hero.x, hero.y);
    const speed = Math.max(1.5 * toUnit.getMov(), Config.inst.dropFlySpeed);
    const distance = entity.distance(tpos);
    if (distance <= Math.max(ARRIVAL, speed * dt)) return true;
    const dx = ((tpos.x - entity.x) / distance) * speed;
    const dy = ((tpos.y - entity.y) / distance) * speed;
    entity.moveTo(entity.x + dx * dt, entity.y + dy * dt);
    entity.showVelocity(dx, dy);
    return false;
  }
}
