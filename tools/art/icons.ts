// The icons of things, skills and buttons: silhouettes on a square of 512 units.
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { Path2D, type SKRSContext2D } from '@napi-rs/canvas';
import { root } from '../generators/generator';
import { darker, lighter } from './brush';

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

/** Fills the icon, lit from above, and outlines it when a line ("#14131a 2", width in units of the context) is given. */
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
  // White ones get their colour on the screen.
  const light = context.createLinearGradient(0, 0, 0, iconSize);
  light.addColorStop(0, lighter(color, 0.42));
  light.addColorStop(0.5, color);
  light.addColorStop(1, darker(color, 0.22));
  context.fillStyle = color === '#ffffff' ? color : light;
  context.fill(path);
  context.restore();
}
