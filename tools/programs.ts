// The programs that npm packages bring. Node runs their scripts itself: what lies in node_modules/.bin is made for
// the shell of each system.
import { spawnSync } from 'node:child_process';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { root } from './generators/generator';

/** The script of a package's first program, for `process.execPath`. */
export function programOf(name: string): string {
  const folder = join(root, 'node_modules', name);
  const { bin } = JSON.parse(readFileSync(join(folder, 'package.json'), 'utf8'));
  return join(folder, typeof bin === 'string' ? bin : Object.values<string>(bin)[0]);
}

/** Runs it to its end, here in the terminal; answers whether it succeeded. */
export function runProgram(name: string, ...args: string[]): boolean {
  const { status } = spawnSync(process.execPath, [programOf(name), ...args], { cwd: root, stdio: 'inherit' });
  return status === 0;
}
