// Pictures that tables and code name by their path: icons of items, equipment and skills, and the grounds of maps.
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { createCanvas } from '@napi-rs/canvas';
import { type Generator, resources, root, writeOut } from '../generators/generator';
import { drawPicture } from './draw';
import { drawGround, type Ground } from './ground';

/** Pixels for one design unit. */
const scale = 2;

interface Folder {
  size: number;
  line?: `#${string} ${number}`;
  /** Takes the pictures of another folder as well. */
  like?: string;
  /** Name to "icon #colour", with a turn in degrees behind it where the icon lies askew. */
  pictures: Record<string, string>;
}

interface Pictures {
  icons: Record<string, Folder>;
  grounds: Record<string, Ground>;
}

async function drawIconFile(path: string, { size, line }: Folder, entry: string): Promise<void> {
  const [art, color, turn = '0'] = entry.split(' ');
  // A square that lies askew has to be smaller to fit into the picture.
  const zoom = Number(turn) % 90 === 0 ? 1 : Math.SQRT1_2;
  const canvas = createCanvas(size * scale, size * scale);
  const context = canvas.getContext('2d');
  context.scale(scale, scale);
  drawPicture(context, {
    size: [size, size],
    art,
    color: color as `#${string}`,
    line,
    turn: Number(turn),
    zoom,
  });
  writeOut(join(resources, `${path}.png`), await canvas.encode('png'));
}

/** What projectiles drag behind them: bright in the middle, fading to both edges. */
async function drawStreak(): Promise<void> {
  const canvas = createCanvas(64, 32);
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
  const canvas = createCanvas(width, height);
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

export const pictures: Generator = {
  name: 'pictures',
  inputs: ['assets/pictures.json', 'tools/art', 'package-lock.json'],
  outputs: ['generated/res/icon', 'generated/res/map'],
  async run() {
    const { icons, grounds }: Pictures = JSON.parse(readFileSync(join(root, 'assets/pictures.json'), 'utf8'));
    const work = [drawStreak(), drawBeam()];
    for (const [name, folder] of Object.entries(icons)) {
      const entries = { ...(folder.like && icons[folder.like].pictures), ...folder.pictures };
      for (const [picture, entry] of Object.entries(entries)) {
        work.push(drawIconFile(`${name}/${picture}`, folder, entry));
      }
    }
    for (const [name, ground] of Object.entries(grounds)) {
      work.push(drawGround(ground).then(bytes => writeOut(join(resources, `${name}.webp`), bytes)));
    }
    await Promise.all(work);
  },
};
