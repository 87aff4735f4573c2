// Builds the client and plays its main road in a real browser against the local server.
import { spawnSync } from 'node:child_process';
import { join } from 'node:path';
import { ensureChromium } from './chromium';
import './generate';
import { root } from './generators/generator';

process.env.CHROMIUM_PATH = ensureChromium();
for (const args of [
  ['tsx', 'tools/build.ts'],
  ['vitest', 'run', '--project', 'e2e', ...process.argv.slice(2)],
]) {
  const [command = '', ...rest] = args;
  const { status } = spawnSync(join(root, 'node_modules/.bin', command), rest, {
    cwd: root,
    stdio: 'inherit',
  });
  if (status !== 0) process.exit(status ?? 1);
}
