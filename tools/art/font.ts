// The font that the client loads; Latin letters and digits are in it.
import { copyFileSync, mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { type Generator, resources, root } from '../generators/generator';

export const font: Generator = {
  name: 'font',
  inputs: ['package-lock.json', 'tools/art/font.ts'],
  outputs: ['generated/res/fonts/font.woff2'],
  run() {
    const file =
      'node_modules/@fontsource/noto-sans-sc/files/noto-sans-sc-chinese-simplified-400-normal.woff2';
    mkdirSync(join(resources, 'fonts'), { recursive: true });
    copyFileSync(join(root, file), join(resources, 'fonts/font.woff2'));
  },
};
