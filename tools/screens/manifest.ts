// What the client's code expects of every screen package, and who stands for its items.
import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { ItemBase, XY } from '../../src/kit/packages/format';
import { root } from '../generators/generator';

export interface WantedChild {
  name: string;
  /** A kind, or the item that stands here; with `free` another item may do as well. */
  is: string;
  free?: true;
  /** The cell item of a list; with `free` another one may do as well. */
  cells?: string;
  /** Members that the placed item must have; "ctr:" before a controller. */
  needs?: string[];
  data?: string;
  input?: true;
  /** How many cells the package itself puts into the list. */
  fixed?: number;
  mode?: 'check' | 'radio';
  link?: string;
}

export interface WantedItem {
  id: string;
  base: ItemBase;
  /** Where code counts on it; 0 leaves that side free. */
  size?: XY;
  /** Name to the least number of pages, or their names. */
  controllers?: Record<string, number | string[]>;
  transitions?: string[];
  /** The labelled step that code waits for, by transition. */
  labels?: Record<string, string>;
  children: WantedChild[];
  /** Children that no code names but the screen needs. */
  unnamed?: Partial<WantedChild & { show: string }>[];
}

export interface WantedPackage {
  id: string;
  items: Record<string, WantedItem>;
}

const here = join(root, 'tools/screens');
const read = (file: string) => JSON.parse(readFileSync(join(here, file), 'utf8'));

export const manifest: Record<string, WantedPackage> = read('manifest.json');

interface HandWritten {
  class: string;
  /** Relative to src, without extension. */
  file: string;
}

const registered: Record<string, HandWritten> = read('registered.json');

/** The files in which hand-written classes stand, relative to the project. */
export const registeredFiles = [...new Set(Object.values(registered).map(({ file }) => `src/${file}.ts`))];

/** The hand-written class that the running game builds for an item, once it exists. */
export function handWritten(item: string): HandWritten | null {
  const entry = registered[item];
  if (!entry) return null;
  const path = join(root, 'src', `${entry.file}.ts`);
  const exists = existsSync(path) && readFileSync(path, 'utf8').includes(`export class ${entry.class} `);
  return exists ? entry : null;
}
