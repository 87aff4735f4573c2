// The icons from which all pictures are made: silhouettes on a square of 512 units.
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { type Canvas, createCanvas, Path2D, type SKRSContext2D } from '@napi-rs/canvas';
import { root } from '../generators/generator';

const iconSize = 512;

let shapes: Record<string, { body: string }> | null = null;
const paths = new Map<string, Path2D>();

function iconPath(name: string): Path2D {
  shapes ??= JSON.parse(readFileSync(join(root, 'node_modules/@iconify-json/game-icons/icons.json'), 'utf8'))
    .icons as Record<string, { body: string }>;
  const known = paths.get(name);
  if (known) return known;
  const outline = shapes[name]?.body.match(/ d="([^"]*)"/)?.[1];
  if (!outline) throw new Error(`no icon "${name}"`);
  const path = new Path2D(outline);
  paths.set(name, path);
  return path;
}

/** Fills the icon, and outlines it when a line ("#14131a 2", width in units of the context) is given. */
export function drawIcon(
  context: SKRSContext2D,
  name: string,
  size: number,
  color: string,
  line?: string,
): void {
  const path = iconPath(name);
  const [lineColor, lineWidth] = (line ?? '').split(' ');
  const scale = size / iconSize;
  context.save();
  context.scale(scale, scale);
  if (line) {
    context.lineJoin = 'round';
    context.lineWidth = (2 * Number(lineWidth)) / scale;
    context.strokeStyle = lineColor;
    context.stroke(path);
  }
  context.fillStyle = color;
  context.fill(path);
  context.restore();
}

/** The icon's whole outline filled, holes included, so that no ground shows through eyes and gaps. */
export function solidShape(name: string, color: string): Canvas {
  const side = 128;
  const canvas = createCanvas(side, side);
  const context = canvas.getContext('2d');
  drawIcon(context, name, side, color);
  const image = context.getImageData(0, 0, side, side);
  const outside = new Uint8Array(side * side);
  const open = Array.from({ length: side }, (_, n) => [
    n,
    side * (side - 1) + n,
    side * n,
    side * n + side - 1,
  ]).flat();
  for (let spot = open.pop(); spot !== undefined; spot = open.pop()) {
    if (outside[spot] || image.data[spot * 4 + 3] > 100) continue;
    outside[spot] = 1;
    const x = spot % side;
    if (x > 0) open.push(spot - 1);
    if (x < side - 1) open.push(spot + 1);
    if (spot >= side) open.push(spot - side);
    if (spot < side * (side - 1)) open.push(spot + side);
  }
  context.fillStyle = color;
  context.fillRect(0, 0, side, side);
  const filled = context.getImageData(0, 0, side, side);
  for (let spot = 0; spot < outside.length; spot++) {
    if (outside[spot]) filled.data[spot * 4 + 3] = image.data[spot * 4 + 3];
  }
  context.putImageData(filled, 0, 0);
  return canvas;
}
