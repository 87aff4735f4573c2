// Draws heroes and monsters in one pose of a clip, feet at (0, 0), looking left.
import type { Canvas, SKRSContext2D } from '@napi-rs/canvas';
import type { Figure } from '../../src/kit/packages/format';
import { drawIcon, solidShape } from './icons';
import type { Pose } from './motions';

const steel = '#cfd3dc';
const dark = '#14131a';
const edge = 2;
const outline = `${dark} ${edge}`;

/**
 * Dark silhouettes by icon name. Side and colour needn't be in the key, because the silhouette has
 * one colour and is scaled as it is drawn.
 */
const backs = new Map<string, Canvas>();

/** An icon with nothing showing through it. */
function drawSolid(context: SKRSContext2D, name: string, side: number, color: string): void {
  const back = backs.get(name) ?? solidShape(name, dark);
  backs.set(name, back);
  context.drawImage(back, 0, 0, side, side);
  drawIcon(context, name, side, color, outline);
}

/**
 * The stroke is centred on the path and the fill then covers its inner half, so twice `edge`
 * leaves a rim of 2 outside. Filling first would let the rim eat into the shape.
 */
function outlined(context: SKRSContext2D, color: string, shape: () => void): void {
  context.beginPath();
  shape();
  context.lineWidth = 2 * edge;
  context.strokeStyle = dark;
  context.fillStyle = color;
  context.stroke();
  context.fill();
}

/** Two feet and a coat; answers how high the head stands. */
function drawBody(context: SKRSContext2D, color: string, height: number, step: number): number {
  const foot = height * 0.09;
  for (const side of [1, -1]) {
    outlined(context, '#5a5470', () => {
      // At height 100 a step of 1 sets the feet at 17 and -17 and lifts the right one by 9; a step
      // of -1 draws them in to 3 and -3 and lifts the left.
      const lift = Math.max(0, side * step) * foot;
      context.ellipse(
        side * (height * 0.1 + step * height * 0.07),
        -foot - lift,
        foot * 1.2,
        foot,
        0,
        0,
        2 * Math.PI,
      );
    });
  }
  const shoulder = height * 0.13;
  const hem = height * 0.2;
  outlined(context, color, () => {
    context.moveTo(-shoulder, -height * 0.44);
    context.lineTo(shoulder, -height * 0.44);
    context.lineTo(hem, -foot * 1.4);
    context.quadraticCurveTo(0, -foot * 0.8, -hem, -foot * 1.4);
    context.closePath();
  });
  // Less than the 0.44 at which the coat begins, so the head overlaps the collar and no gap shows.
  return height * 0.36;
}

/** Room above and beside the silhouette for its moves. */
const share = 0.84;

/**
 * Moves for floating and for the weapon stay on the context, so a caller that draws on has to save
 * and restore around this.
 */
export function drawFigure(context: SKRSContext2D, figure: Figure, pose: Pose): void {
  const height = Math.min(...figure.size) * share;
  if (figure.floats) context.translate(0, -height * 0.12);
  const neck = figure.wears ? drawBody(context, figure.wears, height, pose.step ?? 0) : 0;
  const head = height - neck;
  context.save();
  if (figure.mirror) context.scale(-1, 1);
  context.translate(-head / 2, -height);
  drawSolid(context, figure.art, head, figure.color ?? '#ffffff');
  context.restore();
  if (!figure.weapon) return;
  const weapon = height * 0.5;
  // Read in order: go to the hand, swing about it, mirror the icon, then shift it so that its
  // point at 0.3 and 0.75 of the side lies in the hand. Rotating any later would swing it about
  // another point.
  context.translate(-height * 0.28, -height * 0.24);
  context.rotate(((pose.swing ?? 0) * Math.PI) / 180);
  context.scale(-1, 1);
  context.translate(-weapon * 0.3, -weapon * 0.75);
  drawSolid(context, figure.weapon, weapon, steel);
}
