// How projectiles come into the world: one by one, in a fan, or as a volley from above.
import { randomPointInRing } from '../../../core/misc/values';
import type { Vec2 } from '../../../framework/geometry';
import type { CombatUnit } from '../../fighters/combat_unit';
import { FlyObjComponent } from '../../world/stores';
import { emitPointOf, facingOf, headingOf, placeOf, pointAt } from '../aiming';
import type { CastIntent } from '../casting/cast_intent';
import { FlyObjType } from '../consts';
import { displaceTarget } from '../hits/displacements';
import { calculateTar } from '../hits/hit';
import { FlyObj } from './fly_obj';
import { LEAST_WIDTH } from './fly_unit';

type Course = readonly [from: Vec2, to: Vec2];
type OnHit = (intent: CastIntent) => void;

/** Falling objects come a little from the left, from beyond the screen. */
const FALL_HEADING = Math.PI / 2.5;
const FALL_LENGTH = 960;
/** Where a fan has nothing else to measure by. */
const USUAL_REACH = 200;

const courses: Readonly<Record<FlyObjType, (intent: CastIntent) => Course>> = {
  [FlyObjType.FO_P2P]: toTarget,
  [FlyObjType.FO_DYNAMIC]: overCastRange,
  [FlyObjType.FO_ENTER]: fromAbove,
  [FlyObjType.FO_INTERVAL]: overCastRange,
  [FlyObjType.FO_DYNAMIC_RETURN]: overCastRange,
};

/** Gives the projectile; none when the way is so short that it has hit at once. */
export function launch(
  intent: CastIntent,
  effect: string,
  type: FlyObjType,
  onHit: OnHit = calculateTar,
): FlyObj[] {
  const { def, caster, world } = intent;
  const [from, to] = courses[type](intent);
  const pointBlank = Math.max(LEAST_WIDTH, def.getRangeSize(caster)) / 2;
  if (type !== FlyObjType.FO_ENTER && from.distance(to) <= pointBlank) {
    impact(intent, to, onHit);
    return [];
  }
  const entity = world.createEntity(from.x, from.y);
  const obj = new FlyObj(type, intent.clone(), entity, to, effect, onHit);
  entity.addComponent(FlyObjComponent, obj);
  world.flyMgr.add(obj.unit);
  return [obj];
}

/** A projectile that was bound for this point has reached the intent's target. */
export function impact(intent: CastIntent, destination: Vec2, onHit: OnHit): void {
  intent.aimPos = destination.clone();
  displaceTarget(intent);
  onHit(intent);
}

/** One for each target that the skill may have, spread around the way to the given one. */
export function castFan(
  intent: CastIntent,
  given: CombatUnit | null,
  effect: string,
  type: FlyObjType,
): FlyObj[] {
  if (!effect) return [];
  const { def, caster } = intent;
  const target = given?.liveEntity ? given : (intent.casterTar ?? caster);
  const origin = placeOf(caster);
  const distance = origin.distance(placeOf(target));
  const heading = distance > 0.001 ? headingOf(origin, placeOf(target)) : facingOf(caster);
  const reach = Math.max(def.getCastRange(caster), distance) || USUAL_REACH;
  return spreadAngles(def.getTargetCnt(caster), def.getSpreadAngleDeg(caster)).flatMap(offset => {
    const atTarget = type !== FlyObjType.FO_INTERVAL && Math.abs(offset) < 1e-6;
    const aimPos = atTarget ? null : pointAt(origin, heading + offset, reach);
    return launch(intent.clone({ casterTar: target, aimPos }), effect, type);
  });
}

/** A lone object falls right on the target or the point aimed at; more are scattered around it. */
export function castFallingObjs(intent: CastIntent, given: CombatUnit | null): FlyObj[] {
  const { def, caster } = intent;
  const target = given?.liveEntity ? given : null;
  const centre = target ? placeOf(target) : intent.aimPos;
  if (!def.enterEff || !centre) return [];
  const count = def.getTargetCnt(caster);
  const radius = count === 1 && def.getEnterWaves(caster) < 2 ? 0 : def.getEnterRadius(caster);
  return Array.from({ length: count }, () => randomPointInRing(centre, 0, radius)).flatMap(aimPos =>
    launch(intent.clone({ casterTar: target, aimPos }), def.enterEff, FlyObjType.FO_ENTER),
  );
}

/** In radians, each in the middle of its share of the fan: three over 30 degrees are at -10, 0 and 10. */
function spreadAngles(count: number, degrees: number): number[] {
  const fan = (degrees * Math.PI) / 180;
  return Array.from({ length: count }, (_, index) => fan * ((index + 0.5) / count - 0.5));
}

function toTarget({ source, isBounce, casterTar }: CastIntent): Course {
  return [isBounce ? placeOf(source) : emitPointOf(source), placeOf(casterTar ?? source)];
}

/** However near or far it is aimed. */
function overCastRange({ def, caster, aimPos, casterTar }: CastIntent): Course {
  const from = emitPointOf(caster);
  const aim = aimPos ?? casterTar?.liveEntity;
  return [from, pointAt(from, aim ? headingOf(from, aim) : facingOf(caster), def.getCastRange(caster))];
}

function fromAbove({ aimPos, source }: CastIntent): Course {
  const to = aimPos ?? placeOf(source);
  return [pointAt(to, FALL_HEADING, -FALL_LENGTH), to];
}
