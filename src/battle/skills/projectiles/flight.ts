// One frame of each kind of projectile.

import { clamp } from '../../../framework/geometry';
import { isDue } from '../../consts';
import type { CombatUnit } from '../../fighters/combat_unit';
import { pointAt } from '../aiming';
import { findVictims, sideOfTargets } from '../casting/targets';
import { FlyObjType } from '../consts';
import { showLanding } from '../hits/shown';
import { type FlyObj, ReturnPhase } from './fly_obj';
import { impact } from './launch';

/** Seconds that a returning arrow hangs at the far end. */
const RETURN_DELAY = 0.5;
/** Its caster catches it from this far. */
const CATCH_DISTANCE = 5;
/** A leg is a sum of fractions, which may end a hair before its end. */
const HAIR = 1e-6;
/** Above this speed an arrow looks at three places along the way of a frame. */
const FAST = 500;

/** By `fly_ease`: from 0, slowest, to 1, fastest, over the share of the leg that is done. */
const easings: Readonly<Record<number, ((done: number) => number) | undefined>> = {
  1: done => done ** 2,
  2: done => (1 - done) ** 2,
  3: done => Math.sin(Math.PI * (done < 0.5 ? 2 * done ** 2 : 1 - (2 - 2 * done) ** 2 / 2)),
};

/** Each answers whether the flight has ended. */
const flights: Readonly<Record<FlyObjType, (obj: FlyObj, dt: number) => boolean>> = {
  [FlyObjType.FO_P2P]: home,
  [FlyObjType.FO_DYNAMIC]: pierce,
  [FlyObjType.FO_ENTER]: fall,
  [FlyObjType.FO_INTERVAL]: drift,
  [FlyObjType.FO_DYNAMIC_RETURN]: goAndReturn,
};

export function fly(obj: FlyObj, dt: number): boolean {
  return flights[obj.type](obj, dt);
}

/** When its target is gone, it flies on to where he was last. */
function home(obj: FlyObj, dt: number): boolean {
  if (advance(obj, dt)) {
    impact(obj.intent, obj.tpos, obj.onHit);
    return true;
  }
  const target = obj.intent.casterTar?.liveEntity;
  if (target) obj.aimAt(target);
  if (obj.unit.rot !== obj.rot) obj.unit.rot = obj.rot;
  return false;
}

function pierce(obj: FlyObj, dt: number): boolean {
  if (advance(obj, dt)) return true;
  sweep(obj, dt);
  return obj.calcCnt === 0;
}

function fall(obj: FlyObj, dt: number): boolean {
  if (!advance(obj, dt)) return false;
  const { sk, def, caster, world } = obj.intent;
  world.rangeIndicatorMgr.removeBoundTo(obj.uuid);
  showLanding(obj.tpos, def.getRangeSize(caster), sk);
  hitCircle(obj);
  return true;
}

function drift(obj: FlyObj, dt: number): boolean {
  if (advance(obj, dt)) return true;
  obj.timer += dt;
  if (isDue(obj.timer, obj.intent.def.getFlyInterval(obj.intent.caster))) {
    obj.timer = 0;
    hitCircle(obj);
  }
  return false;
}

/** It flies both legs to the end, also when it has no hits left. */
function goAndReturn(obj: FlyObj, dt: number): boolean {
  if (obj.returnPhase === ReturnPhase.Out) {
    if (advance(obj, dt)) obj.returnPhase = ReturnPhase.Waiting;
    else sweep(obj, dt);
    return false;
  }
  const caster = obj.intent.caster.liveEntity;
  if (obj.returnPhase === ReturnPhase.Waiting) {
    obj.timer += dt;
    if (!isDue(obj.timer, RETURN_DELAY)) return false;
    obj.returnPhase = ReturnPhase.Back;
    if (caster) obj.beginLeg(caster);
    return !caster;
  }
  if (!caster) return true;
  advance(obj, dt);
  obj.aimAt(caster);
  sweep(obj, dt);
  return obj.entity.distance(caster) <= CATCH_DISTANCE;
}

function speedOf({ intent, entity, fpos, totalDist, baseSpeed }: FlyObj): number {
  const easing = easings[intent.def.row.fly_ease];
  if (!easing || totalDist === 0) return baseSpeed;
  return baseSpeed * (0.2 + 1.6 * easing(clamp(entity.distance(fpos) / totalDist, 0, 1)));
}

/** Moves it on, never past the end of its leg; true when it is there. */
function advance(obj: FlyObj, dt: number): boolean {
  const { entity, tpos, rot } = obj;
  const way = speedOf(obj) * dt;
  const arrives = entity.distance(tpos) <= way + HAIR;
  if (arrives) entity.moveTo(tpos.x, tpos.y);
  else entity.moveTo(entity.x + way * Math.cos(rot), entity.y + way * Math.sin(rot));
  return arrives;
}

function hit(obj: FlyObj, target: CombatUnit): void {
  impact(obj.intent.clone({ casterTar: target }), obj.tpos, obj.onHit);
}

function hitCircle(obj: FlyObj): void {
  const { intent, entity } = obj;
  const radius = intent.def.getRangeSize(intent.source);
  const inside = findVictims(intent).filter(unit => unit.entity && entity.distance(unit.entity) <= radius);
  for (const unit of inside) hit(obj, unit);
}

/** Each fighter near the arrow's tip is looked at once on a leg, and hit if he stands in its band. */
function sweep(obj: FlyObj, dt: number): void {
  if (obj.calcCnt === 0) return;
  const { intent, unit, rot, passed } = obj;
  const { def, caster, world } = intent;
  const { width } = unit;
  const tip = obj.entity.pos.add(unit.collisionPoint.rotate(rot));
  const speed = speedOf(obj);
  const samples = speed > FAST ? 3 : 1;
  const side = sideOfTargets(caster, def.targetType);
  for (let sample = 0; sample < samples; sample++) {
    const { x, y } = pointAt(tip, rot, (-sample * speed * dt) / samples);
    for (const fighter of world.grid.queryRect(x - width, y - width, 2 * width, 2 * width, side)) {
      if (passed.has(fighter)) continue;
      passed.add(fighter);
      if (!fighter.entity || !caster.isTargetTypeFit(fighter, def.targetType)) continue;
      const aside = fighter.entity.pos.sub(tip).rotate(-rot).y;
      if (Math.abs(aside) > width + 0.1) continue;
      obj.calcCnt--;
      hit(obj, fighter);
      if (obj.calcCnt === 0) return;
    }
  }
}
