// Loot. A thing is named by its shape, which has a capital letter, and what it is made of: "Helm iron gold" has a
// body and a trim, and "Hat blue gold #8fd3ff" a stone as well, whose light stands round it.
import { Brush, faint } from '../brush';
import { armour } from './armour';
import { arms } from './arms';
import { goods } from './goods';
import { signs } from './signs';
import { corners, materialOf, Smith } from './smith';

/** Of the square on which the shapes are drawn. */
const SIDE = 64;
const CONTOUR = 1;

export const things = { ...armour, ...arms, ...goods, ...signs };

export const isThing = (art: string) => art.split(' ')[0] in things;

/** Paints on a layer of its own, so that all its parts get one dark contour and one shadow. */
function withContour({ context }: Brush, paint: (smith: Smith) => void): void {
  const { a, b } = context.getTransform();
  const layer = Brush.on(SIDE, SIDE, Math.ceil(SIDE * Math.hypot(a, b)) / SIDE);
  const show = (x: number, y: number) =>
    context.drawImage(layer.context.canvas, x - SIDE / 2, y - SIDE / 2, SIDE, SIDE);
  layer.at({ x: SIDE / 2, y: SIDE / 2 }, () => paint(new Smith(layer)));
  context.save();
  context.filter = 'brightness(0.09)';
  for (const [x, y] of corners(8, CONTOUR)) show(x, y);
  context.globalAlpha *= 0.35;
  show(0.6, 2.6);
  context.restore();
  show(0, 0);
}

/** About the origin, on a square of `side` units. */
export function paintThing(brush: Brush, art: string, side: number): void {
  const [shape, ...names] = art.split(' ');
  const [body, trim = body, stone] = names.map(materialOf);
  brush.at({ scale: side / SIDE }, () => {
    if (stone)
      brush.halo(
        0,
        0,
        SIDE / 2,
        [0.8, 0.6, 0.3, 0].map(alpha => faint(stone.color, alpha)),
      );
    withContour(brush, smith => things[shape](smith, { body, trim, stone }));
    if (!stone) return;
    const smith = new Smith(brush);
    smith.glint(23, -7, 5);
    smith.glint(-22, 12, 3.5);
  });
}
