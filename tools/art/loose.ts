// Pictures that tables and code name by their path: icons of items, equipment and skills, and the weapons that heroes hold.
import { readFileSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { type Generator, resources, root, writeOut } from '../generators/generator';
import { Brush, INK } from './brush';
import { newCanvas } from './canvas';
import { weapons } from './figures/weapons';
import { paintIcon, paintTile } from './icons';
import { isThing, paintThing } from './things';

/** Pixels for one design unit. */
const scale = 3;
/** A held weapon has its grip in the middle of a square of so many units. */
const HELD_SIZE = 72;
const OUTLINE = 1.4;

interface Folder {
  size: number;
  /** Takes the pictures of another folder as well. */
  like?: string;
  /** Name to a thing, "Helm iron gold", or to "icon #colour". */
  pictures?: Record<string, string>;
  /** Name to "icon #colour", shown on a tile. */
  tiles?: Record<string, string>;
}

interface Pictures {
  icons: Record<string, Folder>;
  /** Path to "weapon #colour". */
  held: Record<string, string>;
}

type Painter = (brush: Brush, entry: string, size: number) => void;

const bare: Painter = (brush, entry, size) => {
  const [icon, color] = entry.split(' ');
  if (isThing(entry)) paintThing(brush, entry, size);
  else paintIcon(brush, icon, size - 2 * OUTLINE, color, `${INK} ${OUTLINE}`);
};

const onTile: Painter = (brush, entry, size) => {
  const [icon, color] = entry.split(' ');
  paintTile(brush, icon, size, color);
};

async function drawIconFile(path: string, size: number, entry: string, paint: Painter): Promise<void> {
  const brush = Brush.on(size, size, scale);
  brush.at({ x: size / 2, y: size / 2 }, () => paint(brush, entry, size));
  writeOut(join(resources, `${path}.webp`), await brush.context.canvas.encode('webp', 92));
}

async function drawHeld(path: string, entry: string): Promise<void> {
  const [kind, color] = entry.split(' ');
  if (!(kind in weapons)) throw new Error(`no weapon "${kind}"`);
  const brush = Brush.on(HELD_SIZE, HELD_SIZE, 4);
  brush.at({ x: HELD_SIZE / 2, y: HELD_SIZE / 2 }, () => weapons[kind as keyof typeof weapons](brush, color));
  writeOut(join(resources, `${path}.png`), await brush.context.canvas.encode('png'));
}

/** What projectiles drag behind them: bright in the middle, fading to both edges. */
async function drawStreak(): Promise<void> {
  const canvas = newCanvas(64, 32);
  const context = canvas.getContext('2d');
  const light = context.createLinearGradient(0, 0, 0, 32);
  light.addColorStop(0, '#ffffff00');
  light.addColorStop(0.5, '#ffffff');
  light.addColorStop(1, '#ffffff00');
  context.fillStyle = light;
  context.fillRect(0, 0, 64, 32);
  writeOut(join(resources, 'icon/motionstreak.png'), await canvas.encode('png'));
}

/** The light that stands over a rare drop: white, to be coloured. */
async function drawBeam(): Promise<void> {
  const [width, height] = [96, 320];
  const canvas = newCanvas(width, height);
  const context = canvas.getContext('2d');
  const across = context.createLinearGradient(0, 0, width, 0);
  const along = context.createLinearGradient(0, 0, 0, height);
  for (const [index, alpha] of ['00', '18', '60', 'ff', '60', '18', '00'].entries()) {
    across.addColorStop(index / 6, `#ffffff${alpha}`);
  }
  along.addColorStop(0, '#ffffff00');
  along.addColorStop(0.85, '#ffffff');
  along.addColorStop(1, '#ffffff00');
  context.fillStyle = across;
  context.fillRect(0, 0, width, height);
  context.globalCompositeOperation = 'destination-in';
  context.fillStyle = along;
  context.fillRect(0, 0, width, height);
  writeOut(join(resources, 'icon/beam.png'), await canvas.encode('png'));
}

/** The light behind a victory: white, to be coloured. */
async function drawRays(): Promise<void> {
  const [radius, count] = [256, 14];
  const canvas = newCanvas(2 * radius, 2 * radius);
  const context = canvas.getContext('2d');
  context.translate(radius, radius);
  const light = context.createRadialGradient(0, 0, 0, 0, 0, radius);
  light.addColorStop(0, '#ffffffd0');
  light.addColorStop(0.5, '#ffffff48');
  light.addColorStop(1, '#ffffff00');
  context.fillStyle = light;
  for (let ray = 0; ray < count; ray++) {
    context.moveTo(0, 0);
    context.arc(0, 0, radius, (2 * Math.PI * ray) / count, (2 * Math.PI * (ray + 0.5)) / count);
  }
  context.fill();
  context.globalAlpha = 0.4;
  context.fillRect(-radius, -radius, 2 * radius, 2 * radius);
  writeOut(join(resources, 'icon/rays.png'), await canvas.encode('png'));
}

export const pictures: Generator = {
  name: 'pictures',
  inputs: ['assets/pictures.json', 'tools/art', 'package-lock.json'],
  outputs: ['generated/res/icon'],
  async run() {
    const { icons, held }: Pictures = JSON.parse(readFileSync(join(root, 'assets/pictures.json'), 'utf8'));
    // A picture of an earlier run could stand in for one of the same name.
    for (const name of Object.keys(icons)) rmSync(join(resources, name), { recursive: true, force: true });
    const work = [drawStreak(), drawBeam(), drawRays()];
    for (const [name, { size, like, pictures, tiles = {} }] of Object.entries(icons)) {
      for (const [picture, entry] of Object.entries({ ...(like && icons[like].pictures), ...pictures })) {
        const path = `${name}/${picture}`;
        if (!held[path]) work.push(drawIconFile(path, size, entry, bare));
      }
      for (const [picture, entry] of Object.entries(tiles)) {
        work.push(drawIconFile(`${name}/${picture}`, size, entry, onTile));
      }
    }
    for (const [path, entry] of Object.entries(held)) work.push(drawHeld(path, entry));
    await Promise.all(work);
  },
};
