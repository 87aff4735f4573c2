// What a player downloads before the first picture, and for the game, against the sizes that we allow ourselves.
import { spawnSync } from 'node:child_process';
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { gzipSync } from 'node:zlib';
import { root } from '../generators/generator';

const kilobyte = 1024;

/** Bundles that count together, with what they may take compressed. */
const limits = [
  { name: 'loading display and shared part', bundles: /^(loading|shared)-/, bytes: 300 * kilobyte },
  { name: 'game', bundles: /^game-/, bytes: 4096 * kilobyte },
];

export async function run(): Promise<void> {
  const build = spawnSync(process.execPath, ['--import', 'tsx', 'tools/build.ts'], { cwd: root });
  if (build.status !== 0) throw new Error(`The build failed:\n${build.stderr}`);
  const folder = join(root, 'dist/browser/assets');
  for (const { name, bundles, bytes } of limits) {
    const files = readdirSync(folder).filter(file => bundles.test(file));
    const size = files.reduce((sum, file) => sum + gzipSync(readFileSync(join(folder, file))).length, 0);
    console.log(`${name}: ${Math.round(size / kilobyte)} KB, ${(size / bytes).toFixed(2)} of the limit`);
  }
}
