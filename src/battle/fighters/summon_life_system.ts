/*
 * Walks over the living summons at a fixed interval and either ends them or moves them. A summon
 * whose time is up goes to `summonMgr.onSummonDie`; any other is left to its fight, made to stand,
 * sent walking or set down beside its owner. The only state kept between runs is `remainTime` on
 * the summon itself.
 */
import { Vec2 } from '../../framework/geometry';
import { random } from '../../framework/random';
import { TargetType } from '../../hero/skill/consts';
import { Config, isDue, oppositeOf, UnitSt } from '../consts';
import { IntervalSystem } from '../world/component';
import type { Entity } from '../world/entity';
import { PosTargetComponent, TargetComponent } from '../world/stores';
import type { Summon } from './monster';

/** A summon stays this near to its owner; from that far it does not walk but jumps. */
const NEAR = 80;
const LOST = 1000;

/** Counts down the time of summons, and lets those that have nothing to do follow their owners. */
export class SummonLifeSystem extends IntervalSystem {
  protected readonly interval = 0.05;

  protected run(seconds: number): void {
    const { summonMgr } = this.world;
    // `onSummonDie` deletes from this very map during the walk, which a JavaScript `Map` allows:
    // the remaining entries are still visited.
    for (const summon of summonMgr.summons.values()) {
      if (runsOut(summon, seconds)) summonMgr.onSummonDie(summon.uuid);
      else updateFollow(summon);
    }
  }
}

function runsOut(summon: Summon, seconds: number): boolean {
  // Zero or less means no end, so such a summon is never counted down.
  if (!(summon.remainTime > 0)) return false;
  // Asked before the subtraction, while `remainTime` is still above zero; afterwards a spent
  // summon could read as one without end.
  const over = isDue(seconds, summon.remainTime / 1000);
  summon.remainTime -= 1000 * seconds;
  return over;
}

function updateFollow(summon: Summon): void {
  const entity = summon.liveEntity;
  const owner = summon.owner.liveEntity;
  // A busy summon is left alone only while its owner lives; without an owner it goes on to
  // `standStill`.
  if (!entity || (owner && isBusy(summon, entity))) return;
  const distance = owner ? entity.distance(owner) : 0;
  if (!owner || distance <= NEAR || hasEnemyAtHand(summon, entity)) summon.standStill();
  else if (distance < LOST) summon.walkTowards(owner);
  else {
    // The jump lands 30 to 70 from the owner in a random direction, inside `NEAR`, so the next run
    // does not set it walking again.
    const { x, y } = new Vec2(30 + 40 * random.next(), 0).rotate(2 * Math.PI * random.next()).add(owner.pos);
    entity.moveTo(Config.inst.clampX(x), Config.inst.clampY(y));
    summon.standStill();
  }
}

function isBusy(summon: Summon, entity: Entity): boolean {
  return (
    summon.actSt === UnitSt.ST_ATK ||
    entity.hasComponent(TargetComponent) ||
    entity.hasComponent(PosTargetComponent)
  );
}

function hasEnemyAtHand(summon: Summon, { x, y, world }: Entity): boolean {
  // A summon with a range of 30 still looks 50 far; one with 200 looks 200 far.
  const reach = Math.max(50, summon.getMaxPurchaseDis());
  const enemies = oppositeOf(summon.sideType);
  return world.grid.hasEntInRadius(
    x,
    y,
    reach,
    unit => summon.isTargetTypeFit(unit, TargetType.EnemySide),
    enemies,
  );
}
