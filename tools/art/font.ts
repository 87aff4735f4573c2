import { copyFileSync, mkdirSync, readdirSync, readFileSync, statSync } from 'node:fs';
import { join } from 'node:path';
import subsetFont from 'subset-font';
import { GAME_NAME } from '../../src/core/config/text';
import { type Generator, resources, root, writeOut } from '../generators/generator';

const sources = 'node_modules/@fontsource';
const textFont = `${sources}/noto-sans-sc/files/noto-sans-sc-chinese-simplified-400-normal.woff2`;
const titleFont = `${sources}/ma-shan-zheng/files/ma-shan-zheng-chinese-simplified-400-normal.woff2`;

/** The font that the client loads; Latin letters and digits are in it. */
export const font: Generator = {
  name: 'font',
  inputs: ['package-lock.json', 'tools/art/font.ts'],
  outputs: ['generated/res/fonts/font.woff2'],
  run() {
    mkdirSync(join(resources, 'fonts'), { recursive: true });
    copyFileSync(join(root, textFont), join(resources, 'fonts/font.woff2'));
  },
};

/** Where the texts stand that are shown before that font is there. */
const earlyTexts = ['src/loading', 'src/core/launch', 'src/engine/alert_panel.ts'];

function readAll(path: string): string {
  if (!statSync(path).isDirectory()) return readFileSync(path, 'utf8');
  return readdirSync(path)
    .map(entry => readAll(join(path, entry)))
    .join('');
}

function earlyCharacters(): string {
  const latin = Array.from({ length: 95 }, (_, index) => String.fromCharCode(32 + index));
  const code = earlyTexts.map(path => readAll(join(root, path))).join('');
  return [...new Set(latin.concat(code.match(/[\u3000-\uffef]/g) ?? []))].join('');
}

async function cut(file: string, characters: string, name: string): Promise<void> {
  const part = await subsetFont(readFileSync(join(root, file)), characters, { targetFormat: 'woff2' });
  writeOut(join(resources, `fonts/${name}.woff2`), part);
}

/** Small parts of fonts, so that the first picture does not wait: the launch's texts, and the title's characters. */
export const earlyFonts: Generator = {
  name: 'early fonts',
  inputs: ['package-lock.json', 'tools/art/font.ts', ...earlyTexts],
  outputs: ['generated/res/fonts/early.woff2', 'generated/res/fonts/title.woff2'],
  async run() {
    await cut(textFont, earlyCharacters(), 'early');
    await cut(titleFont, GAME_NAME, 'title');
  },
};
