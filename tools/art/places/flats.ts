// What lies in the ground, so that fighters can walk over it. Each is painted about the origin, without an outline.
import { between, blob, box, darker, faint, lighter, oval, type Point, type Random, times } from '../brush';
import { zigzag } from '../effects/light';
import { type Prop, pool } from './props';

/** Things on the ground are seen this much lower than wide. */
const SLANT = 0.55;

const within = (reach: number, random: Random): Point => [
  between(-reach, reach, random()),
  SLANT * between(-reach, reach, random()),
];

/** Clover, moss or snow. */
export const patch =
  (color: string): Prop =>
  (brush, random) => {
    for (const radius of [40, 27]) {
      brush.flat(blob(...within(8, random), radius, SLANT * radius, random, 13), faint(color, 0.34));
    }
    for (const _ of times(9)) brush.flat(oval(...within(34, random), 2.2, 1.3), lighter(color, 0.12));
  };

/** Leaves or petals. */
export const litter =
  (...colors: string[]): Prop =>
  (brush, random) => {
    for (const index of times(8)) {
      const [x, y] = within(30, random);
      brush.at({ x, y, turn: between(-50, 50, random()) }, () =>
        brush.flat('M-4 0Q0 -3.4 4 0Q0 3.4 -4 0Z', colors[index % colors.length]),
      );
    }
  };

export const pebbles =
  (color: string): Prop =>
  (brush, random) => {
    for (const radius of [8, 5, 3.4]) {
      const stone = blob(...within(16, random), radius, SLANT * radius, random, 6);
      brush.at({ y: 1.2 }, () => brush.flat(stone, darker(color, 0.4)));
      brush.flat(stone, color);
    }
  };

/** With `light`, it glows from below. */
export const crack =
  (color: string, light?: string): Prop =>
  (brush, random) => {
    const arms = times(3).map(arm => {
      const angle = 2.1 * (arm + 0.6 * random());
      const length = between(26, 62, random());
      const end: Point = [length * Math.cos(angle), SLANT * length * Math.sin(angle)];
      return zigzag([0, 0], end, 5, 5, Math.ceil(1000 * random()));
    });
    if (light) pool(brush, 70, light, 0.26);
    brush.line(arms.join(''), color, light ? 4 : 1.4);
    if (light) brush.line(arms.join(''), faint(light, 0.8), 1.3);
  };

export const ice =
  (color: string): Prop =>
  (brush, random) => {
    const sheet = blob(0, 0, 66, SLANT * 60, random, 8);
    brush.line(sheet, faint(lighter(color, 0.6), 0.3), 5);
    brush.fade(sheet, [faint(darker(color, 0.3), 0.7), faint(color, 0.6)]);
    brush.line('M-34 10l26 -24M-18 14l18 -17M16 12l20 -18', faint('#ffffff', 0.3), 2.4);
  };

/** A tombstone that has sunk into the ground. */
export const slab =
  (stone: string): Prop =>
  (brush, random) =>
    brush.at({ scaleY: SLANT }, () =>
      brush.at({ turn: between(-25, 25, random()) }, () => {
        brush.flat(box(-16, -22, 32, 49), darker(stone, 0.35));
        brush.flat(box(-15, -24, 30, 47), stone);
        brush.line('M0 -15V14M-7 -7H7M-7 2H7', darker(stone, 0.3), 2);
      }),
    );

/** Where light falls through a roof of leaves. */
export const sunspots =
  (color: string): Prop =>
  (brush, random) => {
    pool(brush, 70, color, 0.14);
    for (const radius of [15, 10, 7, 5]) {
      brush.flat(blob(...within(32, random), radius, SLANT * radius, random), faint(color, 0.1));
    }
  };
