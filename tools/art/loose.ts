// Pictures that tables and code name by their path: icons of items, equipment and skills, and the weapons that heroes hold.
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { type Generator, resources, root, writeOut } from '../generators/generator';
import { Brush } from './brush';
import { newCanvas } from './canvas';
import { paintPicture } from './draw';
import { weapons } from './figures/weapons';

/** Pixels for one design unit. */
const scale = 3;
/** A held weapon has its grip in the middle of a square of so many units. */
const HELD_SIZE = 72;

interface Folder {
  size: number;
  line?: `#${string} ${number}`;
  /** Takes the pictures of another folder as well. */
  like?: string;
  /** Name to "icon #colour". */
  pictures: Record<string, string>;
}

interface Pictures {
  icons: Record<string, Folder>;
  /** Path to "weapon #colour". */
  held: Record<string, string>;
}

async function drawIconFile(
  path: string,
  { size, line = '#14131a 1' }: Folder,
  entry: string,
): Promise<void> {
  const [art, color] = entry.split(' ');
  const brush = Brush.on(size, size, scale);
  brush.at({ x: size / 2, y: size / 2 }, () =>
    paintPicture(brush, { size: [size, size], art, color: color as `#${string}`, line }),
  );
  writeOut(join(resources, `${path}.png`), await brush.context.canvas.encode('png'));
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
    const work = [drawStreak(), drawBeam(), drawRays()];
    for (const [name, folder] of Object.entries(icons)) {
      const entries = { ...(folder.like && icons[folder.like].pictures), ...folder.pictures };
      for (const [picture, entry] of Object.entries(entries)) {
        const path = `${name}/${picture}`;
        if (!held[path]) work.push(drawIconFile(path, folder, entry));
      }
    }
    for (const [path, entry] of Object.entries(held)) work.push(drawHeld(path, entry));
    await Promise.all(work);
  },
};
