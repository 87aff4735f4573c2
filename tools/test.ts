// Everything that must hold before a change lands, the quick checks first. Ends with one line that counts the tests.
import { spawnSync } from 'node:child_process';
import { readFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { ensureChromium } from './chromium';
import './generate';
import { root } from './generators/generator';

let passed = 0;
let failed = 0;

function finish(): never {
  console.log(`${passed} passed, ${failed} failed`);
  process.exit(failed > 0 ? 1 : 0);
}

/** Runs a program of node_modules; the first one that fails ends the whole run. */
function step(name: string, command: string, ...args: string[]): void {
  console.log(`\n== ${name}`);
  const { status } = spawnSync(join(root, 'node_modules/.bin', command), args, {
    cwd: root,
    stdio: 'inherit',
  });
  if (status !== 0) {
    failed += 1;
    finish();
  }
}

function tests(name: string, ...projects: string[]): void {
  const report = join(tmpdir(), `tests-${process.pid}-${projects.join('-')}.json`);
  console.log(`\n== ${name}`);
  const args = ['run', ...projects.flatMap(project => ['--project', project])];
  const { status } = spawnSync(
    join(root, 'node_modules/.bin/vitest'),
    [...args, '--reporter=default', '--reporter=json', `--outputFile.json=${report}`],
    { cwd: root, stdio: 'inherit' },
  );
  const result = JSON.parse(readFileSync(report, 'utf8'));
  passed += result.numPassedTests;
  failed += result.numFailedTests;
  if (status !== 0) {
    failed ||= 1;
    finish();
  }
}

process.env.CHROMIUM_PATH = ensureChromium();
step('format, lint and imports', 'biome', 'check', '--error-on-warnings');
step('types', 'tsc');
tests('tests in Node and in the browser', 'node', 'browser');
step('production build', 'tsx', 'tools/build.ts');
tests('the game, played in a browser', 'e2e');
finish();
