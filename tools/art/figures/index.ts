import type { Figure } from '../../../src/kit/packages/format';
import type { Brush } from '../brush';
import { beasts } from './beasts';
import { folk } from './folk';
import { heroes } from './heroes';
import type { Painter, Pose } from './poses';

const painters: Record<string, Painter | undefined> = { ...heroes, ...folk, ...beasts };

/** Room below the feet, for the shadow. */
const FLOOR = 7;

/** Paints one frame, whose middle is the origin. */
export function paintFigure(brush: Brush, { art, size, right }: Figure, pose: Pose): void {
  const paint = painters[art];
  if (!paint) throw new Error(`no figure "${art}"`);
  brush.at({ y: size[1] / 2 - FLOOR, scaleX: right ? 1 : -1 }, () => paint(brush, pose));
}
