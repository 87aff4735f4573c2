// Dashed outlines, as lists of straight strokes.
import { Vec2 } from '../../../framework/geometry';

export type Dash = readonly [from: Vec2, to: Vec2];

const DASH = 10;
/** A dash and the gap behind it. */
const PERIOD = 15;

/** The last dash is cut at the end; a line shorter than one period gets none. */
function dashLine(from: Vec2, to: Vec2): Dash[] {
  const length = from.distance(to);
  if (length < PERIOD) return [];
  const direction = to.sub(from).normalize();
  const at = (distance: number) => from.add(direction.scale(Math.min(distance, length)));
  return Array.from({ length: Math.ceil(length / PERIOD) }, (_, index) => [
    at(index * PERIOD),
    at(index * PERIOD + DASH),
  ]);
}

export function dashRect(x: number, y: number, width: number, height: number): Dash[] {
  const corners = [
    new Vec2(x, y),
    new Vec2(x + width, y),
    new Vec2(x + width, y + height),
    new Vec2(x, y + height),
  ];
  return corners.flatMap((corner, index) => dashLine(corner, corners[(index + 1) % corners.length]));
}

/** Around (0, 0). What is left after the last whole period stays empty. */
export function dashCircle(radius: number): Dash[] {
  const at = (arc: number) => new Vec2(radius, 0).rotate(arc / radius);
  return Array.from({ length: Math.floor((2 * Math.PI * radius) / PERIOD) }, (_, index) => [
    at(index * PERIOD),
    at(index * PERIOD + DASH),
  ]);
}
