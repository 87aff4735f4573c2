// The one way of painting that figures, effects and places share: shapes as SVG paths, outlined and lit from above.
import { Path2D, type SKRSContext2D } from '@napi-rs/canvas';
import { newCanvas } from './canvas';

export const TURN = 2 * Math.PI;
export const INK = '#1c1524';

export type Random = () => number;

/** Park and Miller's generator: the same seed paints the same picture. */
export function randomFrom(seed: number): Random {
  let state = (seed * 7919) % 2147483647;
  return () => {
    state = (state * 48271) % 2147483647;
    return state / 2147483647;
  };
}

export const between = (from: number, to: number, share: number) => from + (to - from) * share;
export const clamp = (share: number) => Math.min(1, Math.max(0, share));
export const wave = (time: number) => Math.sin(time * TURN);
export const times = (count: number) => Array.from({ length: count }, (_, index) => index);

const hex = (part: number) => Math.round(part).toString(16).padStart(2, '0');
const channels = (color: string) => [1, 3, 5].map(at => Number.parseInt(color.slice(at, at + 2), 16));

export function mix(from: string, to: string, share: number): string {
  const ends = channels(to);
  return `#${channels(from)
    .map((part, index) => hex(between(part, ends[index], share)))
    .join('')}`;
}

/** Light is warm and shade is cool. */
export const lighter = (color: string, share: number) => mix(color, '#fffbe6', share);
export const darker = (color: string, share: number) => mix(color, '#171230', share);
export const faint = (color: string, alpha: number) => color + hex(255 * clamp(alpha));

export function oval(x: number, y: number, radiusX: number, radiusY = radiusX): string {
  const half = `a${radiusX} ${radiusY} 0 1 0`;
  return `M${x - radiusX} ${y}${half} ${2 * radiusX} 0${half} ${-2 * radiusX} 0Z`;
}

export const box = (x: number, y: number, width: number, height: number) =>
  `M${x} ${y}h${width}v${height}h${-width}Z`;

/** A rectangle about the origin, smaller by `inset` on each side. */
export function rounded([width, height]: Point, inset: number, radius: number): string {
  const [x, y] = [width / 2 - inset, height / 2 - inset];
  const arc = `a${radius} ${radius} 0 0 1`;
  const [across, down] = [2 * (x - radius), 2 * (y - radius)];
  return `M${radius - x} ${-y}h${across}${arc} ${radius} ${radius}v${down}${arc} ${-radius} ${radius}h${-across}${arc} ${-radius} ${-radius}v${-down}${arc} ${radius} ${-radius}Z`;
}

export type Point = readonly [x: number, y: number];

export const polygon = (points: readonly Point[]) => `M${points.join(' ')}Z`;

/** An oval with an uneven, round edge. */
export function blob(
  x: number,
  y: number,
  radiusX: number,
  radiusY: number,
  random: Random,
  bumps = 9,
): string {
  const points = times(bumps).map((index): Point => {
    const reach = between(0.8, 1.2, random());
    const angle = (index / bumps) * TURN;
    return [x + Math.cos(angle) * radiusX * reach, y + Math.sin(angle) * radiusY * reach];
  });
  const halfway = (index: number) =>
    points[index].map((part, axis) => (part + points[(index + 1) % bumps][axis]) / 2);
  return `M${halfway(bumps - 1)}${points.map((point, index) => `Q${point} ${halfway(index)}`).join('')}Z`;
}

export interface Placement {
  x?: number;
  y?: number;
  /** Degrees, clockwise. */
  turn?: number;
  scale?: number;
  scaleX?: number;
  scaleY?: number;
  alpha?: number;
}

/** Colours at equal distances. */
export type Stops = readonly string[];

export class Brush {
  /** Width of the outlines, and how dark they are against what they enclose. */
  edge = 1.1;
  edgeDarkness = 0.82;

  constructor(readonly context: SKRSContext2D) {
    context.lineJoin = 'round';
    context.lineCap = 'round';
  }

  /** A brush on a new canvas of so many units. */
  static on(width: number, height: number, pixelsPerUnit = 1): Brush {
    const context = newCanvas(width * pixelsPerUnit, height * pixelsPerUnit).getContext('2d');
    context.scale(pixelsPerUnit, pixelsPerUnit);
    return new Brush(context);
  }

  at(
    { x = 0, y = 0, turn = 0, scale = 1, scaleX = 1, scaleY = 1, alpha = 1 }: Placement,
    paint: () => void,
  ): void {
    const { context } = this;
    context.save();
    context.translate(x, y);
    context.rotate((turn * TURN) / 360);
    context.scale(scale * scaleX, scale * scaleY);
    context.globalAlpha *= clamp(alpha);
    paint();
    context.restore();
  }

  within(path: string, paint: () => void): void {
    this.context.save();
    this.context.clip(new Path2D(path));
    paint();
    this.context.restore();
  }

  flat(path: string, color: string): void {
    this.context.fillStyle = color;
    this.context.fill(new Path2D(path));
  }

  /** Filled with colours from top to bottom. */
  fade(path: string, stops: Stops): void {
    const shape = new Path2D(path);
    const [, top, , bottom] = shape.computeTightBounds();
    this.context.fillStyle = withStops(this.context.createLinearGradient(0, top, 0, bottom), stops);
    this.context.fill(shape);
  }

  /** The slanting streaks of light on something polished; it has to be clipped to the path. */
  sheen(path: string, alpha: number): void {
    const [left, top, right, bottom] = new Path2D(path).computeTightBounds();
    this.at({ x: left, y: top, scaleX: right - left, scaleY: bottom - top }, () =>
      this.flat('M.42 0H.62L.12 1H-.08ZM.68 0H.74L.24 1H.18Z', faint('#ffffff', 0.7 * alpha)),
    );
  }

  line(path: string, color: string, width = 1): void {
    this.context.strokeStyle = color;
    this.context.lineWidth = width;
    this.context.stroke(new Path2D(path));
  }

  /** A body: outlined, bright at the top, and in shade for `depth` units along its lower edge. */
  solid(path: string, color: string, depth = 2.4): void {
    this.line(path, darker(color, this.edgeDarkness), 2 * this.edge);
    this.flat(path, darker(color, 0.3));
    this.within(path, () => {
      this.context.translate(0.35 * depth, -depth);
      this.fade(path, [lighter(color, 0.28), color, darker(color, 0.06)]);
    });
  }

  /** A thick line with an outline: an arm, a shaft, a neck. */
  limb(path: string, color: string, width: number): void {
    this.line(path, darker(color, this.edgeDarkness), width + 2 * this.edge);
    this.line(path, darker(color, 0.18), width);
    this.at({ x: 0.08 * width, y: -0.14 * width }, () => this.line(path, lighter(color, 0.06), 0.62 * width));
  }

  /** Colours from the middle outwards. */
  halo(x: number, y: number, radius: number, stops: Stops): void {
    if (radius <= 0) return;
    this.context.fillStyle = withStops(this.context.createRadialGradient(x, y, 0, x, y, radius), stops);
    this.context.fillRect(x - radius, y - radius, 2 * radius, 2 * radius);
  }

  glow(x: number, y: number, radius: number, color: string, alpha = 1): void {
    this.halo(
      x,
      y,
      radius,
      [1, 0.48, 0.16, 0].map(part => faint(color, alpha * part)),
    );
  }

  /** On the ground, below something that stands at the origin. */
  shadow(radius: number, alpha = 0.34): void {
    this.flat(oval(0, 0, radius, 0.24 * radius), faint('#0d0a18', alpha));
  }
}

function withStops<G extends { addColorStop(at: number, color: string): void }>(
  gradient: G,
  stops: Stops,
): G {
  for (const [index, color] of stops.entries()) gradient.addColorStop(index / (stops.length - 1), color);
  return gradient;
}
