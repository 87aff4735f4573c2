// What all effects are made of: a white core in a coloured glow. An effect is painted on a disc of radius 100 about the
// origin, whatever size its clip has; what flies, flies to the right.
import {
  type Brush,
  between,
  clamp,
  faint,
  lighter,
  oval,
  type Point,
  randomFrom,
  TURN,
  times,
} from '../brush';

export interface Light {
  frames: number;
  /** Length of a frame. */
  ms: number;
  /** `time` runs from 0 towards 1. */
  paint(brush: Brush, time: number, color: string): void;
}

/** Fast at first. */
export const spread = (time: number) => 1 - (1 - clamp(time)) ** 3;
/** 1 until `from`, 0 at the end. */
export const fading = (time: number, from = 0.4) => clamp((1 - time) / (1 - from));
/** Up and down again. */
export const swell = (time: number) => Math.sin(Math.PI * clamp(time));
export const around = (angle: number, radius: number): Point => [
  Math.cos(angle) * radius,
  Math.sin(angle) * radius,
];

export function core(brush: Brush, x: number, y: number, radius: number, color: string, alpha = 1): void {
  const stops = [
    faint('#ffffff', alpha),
    faint(lighter(color, 0.6), alpha),
    faint(color, 0.6 * alpha),
    faint(color, 0.2 * alpha),
    faint(color, 0),
  ];
  brush.halo(x, y, radius, stops);
}

/** A line of light. */
export function beam(brush: Brush, path: string, color: string, width: number, alpha = 1): void {
  if (width <= 0) return;
  brush.line(path, faint(color, 0.18 * alpha), 3.2 * width);
  brush.line(path, faint(color, 0.75 * alpha), 1.8 * width);
  brush.line(path, faint(lighter(color, 0.9), alpha), 0.75 * width);
}

export function ring(brush: Brush, time: number, color: string, flat = 1, reach = 86): void {
  const radius = between(14, reach, spread(time));
  beam(brush, oval(0, 0, radius, flat * radius), color, 6 * (1 - time), fading(time));
}

export function star(brush: Brush, x: number, y: number, radius: number, color: string): void {
  brush.glow(x, y, 1.2 * radius, color, 0.9);
  brush.at({ x, y, scale: radius }, () =>
    brush.flat('M0 -1Q.1 -.1 1 0Q.1 .1 0 1Q-.1 .1 -1 0Q-.1 -.1 0 -1Z', lighter(color, 0.85)),
  );
}

/** Things that leave the middle in all directions; each is painted flying to the right. */
export function scatter(
  brush: Brush,
  time: number,
  count: number,
  paint: (size: number) => void,
  reach = 84,
): void {
  const random = randomFrom(count);
  for (const index of times(count)) {
    const angle = ((index + 0.7 * random()) / count) * TURN;
    const size = between(0.55, 1, random());
    const [x, y] = around(angle, between(12, reach * size, spread(time)));
    brush.at({ x, y, turn: (angle * 360) / TURN, alpha: fading(time, 0.55) }, () => paint(size));
  }
}

export function sparks(brush: Brush, time: number, color: string, count = 9, width = 5): void {
  scatter(brush, time, count, size =>
    beam(brush, `M${-34 * size * (1 - time)} 0H6`, color, width * (1 - 0.7 * time)),
  );
}

/** Things that rise and begin again below; `life` tells how far each has come. */
export function rising(
  time: number,
  count: number,
  paint: (x: number, y: number, life: number) => void,
): void {
  const random = randomFrom(count + 20);
  for (const index of times(count)) {
    const life = (time + index * 0.618) % 1;
    paint(between(-52, 52, (index + random()) / count), between(62, -62, life), life);
  }
}

export function zigzag(from: Point, to: Point, bends: number, width: number, seed: number): string {
  const random = randomFrom(seed);
  const points = times(bends + 1).map(index => {
    const off = index === 0 || index === bends ? 0 : width;
    return from.map(
      (part, axis) =>
        between(part, to[axis], index / bends) + between(-off, off, random()) * (axis ? 1 : 0.2),
    );
  });
  return `M${points.join(' ')}`;
}

export function flame(brush: Brush, x: number, y: number, size: number, color: string): void {
  brush.glow(x, y, 1.7 * size, color, 0.6);
  const tongue =
    'M.2 -1.9Q.1 -1 .5 -.6L.7 -1Q1 0 .6 .45Q0 .95 -.6 .45Q-1 -.1 -.65 -.8L-.45 -.5Q-.5 -1.3 .2 -1.9Z';
  brush.at({ x, y, scale: size }, () => brush.fade(tongue, [faint(color, 0.4), color, '#ffe98a', '#ffffff']));
}

export function shard(brush: Brush, length: number, color: string): void {
  brush.glow(0, 0, length, color, 0.5);
  brush.at({ scale: length }, () =>
    brush.fade('M1 0L-.2 -.34L-.8 0L-.2 .34Z', ['#ffffff', lighter(color, 0.5), color]),
  );
}
