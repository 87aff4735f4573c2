// Screen packages: checks the sources, writes what the client loads and the classes by which its code reaches it.
import { existsSync, readFileSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { layOut, type Sheet } from '../art/atlas';
import { drawSheet } from '../art/draw';
import { type Generator, resources, writeOut } from '../generators/generator';
import { bindings, bindingsFolder, uiTemplate } from './bindings';
import { problems } from './check';
import { runtimePackage } from './package';
import { packageNames, source } from './sources';

/** Leaves a file alone whose content is the same, so that a running page does not reload for nothing. */
function update(path: string, content: string): void {
  if (!existsSync(path) || readFileSync(path, 'utf8') !== content) writeOut(path, content);
}

function writePackage(name: string): void {
  const pack = source(name);
  if (!pack) return;
  update(join(resources, 'ui', `${name}.json`), JSON.stringify(runtimePackage(pack, layOut(pack))));
  update(join(bindingsFolder, `${name}.ts`), bindings(name));
}

export const screens: Generator = {
  name: 'screens',
  inputs: ['assets/ui', 'tools/screens', 'tools/art', 'src/kit/packages/format.ts'],
  outputs: [
    ...packageNames.map(name => `generated/res/ui/${name}.json`),
    ...packageNames.map(name => `src/screen_bindings/${name}.ts`),
    'src/screen_bindings/ui_template.ts',
  ],
  /** A package with faults keeps what was written last; the others are written before the faults are told. */
  run() {
    const found: string[] = [];
    for (const name of packageNames) {
      const complaints = problemsOf(name);
      found.push(...complaints);
      if (complaints.length === 0) writePackage(name);
    }
    update(join(bindingsFolder, 'ui_template.ts'), uiTemplate(packageNames));
    if (found.length > 0) throw new Error(found.join('\n'));
  },
};

/** A file that is no JSON is a fault like any other. */
function problemsOf(name: string): string[] {
  try {
    return problems(name);
  } catch (error) {
    return [(error as Error).message];
  }
}

/** One for each package, since a picture changes seldom and a screen often. */
export const atlases: Generator[] = packageNames.map(name => ({
  name: `atlas-${name}`,
  inputs: [`assets/ui/${name}.json`, 'tools/art', 'package-lock.json'],
  outputs: [],
  async run() {
    const pack = source(name);
    if (!pack) return false;
    try {
      const { sheets } = layOut(pack);
      rmSync(join(resources, 'ui', name), { recursive: true, force: true });
      const write = async (sheet: Sheet) =>
        writeOut(join(resources, `${sheet.src}.webp`), await drawSheet(sheet));
      await Promise.all(sheets.map(write));
      return sheets.length > 0;
    } catch (error) {
      throw new Error(`assets/ui/${name}.json: ${(error as Error).message}`);
    }
  },
}));
