// The asset library: which files the client can load, and where they lie.
import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { fileType, type LibrarySettings } from '../../src/engine/library';
import { type Generator, resources, root, writeOut } from './generator';

/** Every file below a folder, as a path with "/". */
export function listFiles(folder: string): string[] {
  return readdirSync(folder, { recursive: true, withFileTypes: true })
    .filter(entry => entry.isFile())
    .map(entry =>
      join(entry.parentPath, entry.name)
        .slice(folder.length + 1)
        .replaceAll('\\', '/'),
    )
    .sort();
}

/** In a page and in the app a file's id is its address below the resource folder. */
export function plainSettings(files: { path: string; address: string }[]): LibrarySettings {
  const entries = files.map(({ path, address }) => [address, [path, fileType(path)]]);
  return {
    libraryPath: 'res',
    rawAssetsBase: '',
    rawAssets: { res: Object.fromEntries(entries) },
    packedAssets: {},
  };
}

export const library: Generator = {
  name: 'library',
  inputs: ['generated/res', 'src/engine/library.ts', 'tools/generators/library.ts'],
  outputs: ['generated/library.json'],
  run() {
    const files = listFiles(resources).map(path => ({ path, address: path }));
    writeOut(join(root, 'generated/library.json'), JSON.stringify(plainSettings(files)));
  },
};
