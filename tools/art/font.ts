import { readdirSync, readFileSync, rmSync, statSync } from 'node:fs';
import { join } from 'node:path';
import subsetFont from 'subset-font';
import { GAME_NAME } from '../../src/core/config/text';
import { type Generator, resources, root, writeOut } from '../generators/generator';

const sources = 'node_modules/@fontsource';
const textFont = `${sources}/noto-sans-sc/files/noto-sans-sc-chinese-simplified-400-normal.woff2`;
const titleFont = `${sources}/ma-shan-zheng/files/ma-shan-zheng-chinese-simplified-400-normal.woff2`;

function readAll(path: string): string {
  if (!statSync(path).isDirectory()) return readFileSync(path, 'utf8');
  return readdirSync(path)
    .map(entry => readAll(join(path, entry)))
    .join('');
}

/** Latin letters, digits, and what stands in the files of these folders. */
function charactersOf(paths: readonly string[]): string {
  const latin = Array.from({ length: 95 }, (_, index) => String.fromCharCode(32 + index));
  const files = paths.map(path => readAll(join(root, path))).join('');
  return [...new Set(latin.concat(files.match(/[\u00a0-\uffef]/g) ?? []))].sort().join('');
}

async function cut(file: string, characters: string, name: string): Promise<void> {
  const part = await subsetFont(readFileSync(join(root, file)), characters, { targetFormat: 'woff2' });
  writeOut(join(resources, `fonts/${name}.woff2`), part);
}

/** Where the game's own texts stand. */
const texts = ['assets/tables', 'assets/texts', 'assets/ui', 'src'];

/** The font of the game, with the characters of its own texts. */
export const font: Generator = {
  name: 'font',
  inputs: ['package-lock.json', 'tools/art/font.ts'],
  extract: () => charactersOf(texts),
  outputs: ['generated/res/fonts/font.woff2'],
  run: () => cut(textFont, charactersOf(texts), 'font'),
};

/** The first and the last character of each part. */
const ranges = [
  [0x80, 0x4dff],
  ...Array.from({ length: 41 }, (_, index) => [0x4e00 + index * 512, 0x4fff + index * 512]),
  [0xf900, 0xffef],
];

/** All characters of that font, for what players write: in parts, of which the client fetches those that it needs. */
export const wholeFont: Generator = {
  name: 'whole font',
  inputs: ['package-lock.json', 'tools/art/font.ts'],
  outputs: ['generated/res/fonts/all'],
  async run() {
    const folder = join(resources, 'fonts/all');
    rmSync(folder, { recursive: true, force: true });
    const unpacked = await subsetFont(readFileSync(join(root, textFont)), '', {
      keepAllGlyphs: true,
      targetFormat: 'truetype',
    });
    for (const [first, last] of ranges) {
      const characters = Array.from({ length: last - first + 1 }, (_, index) => first + index);
      const part = await subsetFont(unpacked, String.fromCharCode(...characters), { targetFormat: 'woff2' });
      writeOut(join(folder, `${first.toString(16)}-${last.toString(16)}.woff2`), part);
    }
  },
};

/** Where the texts stand that are shown before that font is there. */
const earlyTexts = ['src/loading', 'src/core/launch', 'src/engine/alert_panel.ts'];

/** Small parts of fonts, so that the first picture does not wait: the launch's texts, and the title's characters. */
export const earlyFonts: Generator = {
  name: 'early fonts',
  inputs: ['package-lock.json', 'tools/art/font.ts'],
  extract: () => charactersOf(earlyTexts) + GAME_NAME,
  outputs: ['generated/res/fonts/early.woff2', 'generated/res/fonts/title.woff2'],
  async run() {
    await cut(textFont, charactersOf(earlyTexts), 'early');
    await cut(titleFont, GAME_NAME, 'title');
  },
};
