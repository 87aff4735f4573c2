// Points and headings on the map, as projectiles, beams and telegraphs need them.
import { Vec2 } from '../../framework/geometry';
import type { CombatUnit } from '../fighters/combat_unit';
import type { Point } from '../world/entity';
import { UIDataComponent } from '../world/stores';

/** Where a fighter stands, or stood last. */
export function placeOf(unit: CombatUnit): Vec2 {
  return unit.entity?.pos ?? new Vec2();
}

/** Where his shots and beams start: always in front of him, whichever way his figure was drawn. */
export function emitPointOf(unit: CombatUnit): Vec2 {
  const place = placeOf(unit);
  const figure = unit.entity?.getComData(UIDataComponent);
  if (!figure) return place;
  const { emit, width, height, kp } = figure;
  return place.set(place.x + Math.abs(emit.x - width * kp.x) * unit.dir, place.y + emit.y - height * kp.y);
}

/** In radians. */
export function headingOf(from: Point, to: Point): number {
  return Math.atan2(to.y - from.y, to.x - from.x);
}

export function pointAt(from: Point, heading: number, distance: number): Vec2 {
  return new Vec2(from.x + distance * Math.cos(heading), from.y + distance * Math.sin(heading));
}

/** The heading of one who looks straight ahead. */
export function facingOf(unit: CombatUnit): number {
  return unit.dir < 0 ? Math.PI : 0;
}
