// Effect assets: each settings file of assets/shaders with the text of the program that it names.
import { readdirSync, readFileSync, rmSync } from 'node:fs';
import { basename, join } from 'node:path';
import { type Generator, resources, root, writeOut } from './generator';

const source = join(root, 'assets/shaders');
const target = join(resources, 'shaders');

export const shaders: Generator = {
  name: 'shaders',
  inputs: ['assets/shaders', 'tools/generators/shaders.ts'],
  outputs: ['generated/res/shaders'],
  run() {
    // The library lists whatever lies in the resources, so the output of a deleted shader must not
    // stay behind.
    rmSync(target, { recursive: true, force: true });
    for (const file of readdirSync(source)) {
      if (!file.endsWith('.json')) continue;
      const name = basename(file, '.json');
      const settings = JSON.parse(readFileSync(join(source, file), 'utf8'));
      const fragment = readFileSync(join(source, settings.fragment), 'utf8');
      // The program's text takes the place of its file name, because the later property wins. With
      // "fragment": "glow.frag", glow.json becomes shaders/glow/glow.json holding the text itself.
      writeOut(join(target, name, `${name}.json`), JSON.stringify({ ...settings, fragment }));
    }
  },
};
