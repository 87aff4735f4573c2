import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { dirname, join, resolve } from 'node:path';
import { fileURLToPath } from 'node:url';

/** The folder of the project. */
export const root = resolve(dirname(fileURLToPath(import.meta.url)), '../..');
/** What the client loads at run time; the page finds it under "res/". */
export const resources = join(root, 'generated/res');

/** Makes files out of sources, and does so only when a source has changed. */
export interface Generator {
  readonly name: string;
  /** Files and folders, relative to the project, on which the result depends; the generator's own code included. */
  readonly inputs: readonly string[];
  /** What it takes from further files, of which most changes do not matter to it. */
  extract?(): string;
  /** Files and folders that must exist afterwards, relative to the project. */
  readonly outputs: readonly string[];
  /** Answers false, or a promise of it, when there was nothing to make. */
  run(): unknown;
}

function addToHash(hash: ReturnType<typeof createHash>, path: string): void {
  if (!existsSync(path)) return;
  if (statSync(path).isDirectory()) {
    for (const entry of readdirSync(path).sort()) addToHash(hash, join(path, entry));
  } else {
    hash.update(path.slice(root.length)).update(readFileSync(path));
  }
}

/** Runs the generator unless its sources are those of the last run; answers whether it made anything. */
export async function refresh(generator: Generator, force = false): Promise<boolean> {
  const hash = createHash('sha1');
  for (const input of generator.inputs) addToHash(hash, join(root, input));
  hash.update(generator.extract?.() ?? '');
  const digest = hash.digest('hex');
  const stamp = join(root, 'generated/.stamps', generator.name);
  const current =
    existsSync(stamp) &&
    readFileSync(stamp, 'utf8') === digest &&
    generator.outputs.every(output => existsSync(join(root, output)));
  if (current && !force) return false;
  const made = await generator.run();
  mkdirSync(dirname(stamp), { recursive: true });
  writeFileSync(stamp, digest);
  return made !== false;
}

/** Writes a file and the folders above it. */
export function writeOut(path: string, content: string | Uint8Array): void {
  mkdirSync(dirname(path), { recursive: true });
  writeFileSync(path, content);
}
