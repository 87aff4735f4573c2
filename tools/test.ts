// Everything that must hold before a change lands, the quick checks first. Ends with one line that counts the tests.
import { readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { ensureChromium } from './chromium';
import { runProgram } from './programs';

let passed = 0;
let failed = 0;

// Whatever ends the run, its last line counts the tests; what fails besides them counts as one.
process.on('exit', code => console.log(`${passed} passed, ${failed || Number(code !== 0)} failed`));

/** The first step that fails ends the whole run. */
function step(name: string, program: string, ...args: string[]): void {
  console.log(`\n== ${name}`);
  if (!runProgram(program, ...args)) process.exit(1);
}

/** What the game logs is printed only for the tests that fail. */
function tests(name: string, project: string): void {
  console.log(`\n== ${name}`);
  const report = join(tmpdir(), `tests-${process.pid}-${project}.json`);
  const reports = ['--reporter=default', '--reporter=json', `--outputFile.json=${report}`];
  const succeeded = runProgram('vitest', 'run', '--project', project, '--silent=passed-only', ...reports);
  const result = JSON.parse(readFileSync(report, 'utf8'));
  rmSync(report);
  passed += result.numPassedTests;
  failed += result.numFailedTests;
  if (!succeeded) process.exit(1);
}

await import('./generate');
process.env.CHROMIUM_PATH = ensureChromium();
step('format, lint and imports', '@biomejs/biome', 'check', '--error-on-warnings');
step('types', 'typescript');
tests('tests in Node', 'node');
tests('tests in a browser', 'browser');
step('production build', 'tsx', 'tools/build.ts');
tests('the game, played in a browser', 'e2e');
