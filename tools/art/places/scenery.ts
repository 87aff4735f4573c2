// Props set into a place, painted from the back to the front.
import type { Brush, Random } from '../brush';
import { randomFrom } from '../brush';
import type { Prop } from './props';

export interface Standing {
  prop: Prop;
  x: number;
  y: number;
  scale: number;
  /** The same seed gives the same tree. */
  seed: number;
  mirrored?: boolean;
}

export const anyOf = <T>(choices: readonly T[], random: Random): T =>
  choices[Math.floor(random() * choices.length)];

export function standing(prop: Prop, x: number, y: number, scale = 1): Standing {
  return { prop, x, y, scale, seed: 1 + Math.floor(Math.abs(31 * x + 17 * y)) };
}

export function paintProps(brush: Brush, all: readonly Standing[]): void {
  // Softer than the figures, which have to stand out.
  brush.edge = 0.8;
  brush.edgeDarkness = 0.55;
  for (const { prop, x, y, scale, seed, mirrored } of [...all].sort((a, b) => a.y - b.y)) {
    brush.at({ x, y, scale, scaleX: mirrored ? -1 : 1 }, () => prop(brush, randomFrom(seed)));
  }
}
