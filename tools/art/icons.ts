// The icons of skills, properties and buttons: silhouettes on a square of 512 units, painted about the origin.
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { root } from '../generators/generator';
import { type Brush, darker, faint, lighter, polygon, rounded } from './brush';
import { corners } from './things/smith';

const iconSize = 512;
/** How far the shade reaches into a silhouette, and the light along its upper edges. */
const DEPTH = 15;
const RIM = 7;

let shapes: Record<string, { body: string }> | null = null;

function outlineOf(name: string): string {
  shapes ??= JSON.parse(readFileSync(join(root, 'node_modules/@iconify-json/game-icons/icons.json'), 'utf8'))
    .icons as Record<string, { body: string }>;
  const outline = shapes[name]?.body.match(/ d="([^"]*)"/)?.[1];
  if (!outline) throw new Error(`no icon "${name}"`);
  return outline;
}

function emboss(brush: Brush, outline: string, color: string): void {
  brush.flat(outline, darker(color, 0.32));
  brush.within(outline, () => {
    brush.at({ x: -0.4 * DEPTH, y: -DEPTH }, () =>
      brush.fade(outline, [lighter(color, 0.45), color, darker(color, 0.08)]),
    );
    brush.at({ x: 0.4 * RIM, y: RIM }, () => brush.line(outline, faint(lighter(color, 0.8), 0.55), RIM));
  });
}

/** In relief, and outlined when a line ("#14131a 2") is given. White ones stay flat: they get their colour on the screen. */
export function paintIcon(brush: Brush, name: string, side: number, color: string, line?: string): void {
  const outline = outlineOf(name);
  const scale = side / iconSize;
  brush.at({ x: -side / 2, y: -side / 2, scale }, () => {
    if (line) {
      const [lineColor, width] = line.split(' ');
      brush.line(outline, lineColor, (2 * Number(width)) / scale);
    }
    if (color === '#ffffff') brush.flat(outline, color);
    else emboss(brush, outline, color);
  });
}

/** A skill: its icon shines on a tile of its colour. */
export function paintTile(brush: Brush, name: string, side: number, color: string): void {
  const tile = (inset: number) => rounded([side, side], inset, 0.1 * side - inset);
  brush.flat(tile(0), darker(color, 0.88));
  brush.within(tile(1), () => {
    brush.halo(0, 0.08 * side, 0.8 * side, [color, darker(color, 0.5), darker(color, 0.9)]);
    const ends = corners(24, side, side, 0.5);
    const rays = ends.flatMap((end, index) => (index % 2 ? [polygon([[0, 0], ends[index - 1], end])] : []));
    brush.flat(rays.join(''), faint(lighter(color, 0.4), 0.12));
    paintIcon(brush, name, 0.8 * side, lighter(color, 0.74), `${darker(color, 0.8)} 1.1`);
    brush.at({ y: 0.5 }, () => brush.line(tile(1), faint(lighter(color, 0.5), 0.5), 1.2));
  });
}
