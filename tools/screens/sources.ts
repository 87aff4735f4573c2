// The package sources in assets/ui, read once for each run of the generators.
import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Child, Item, PackSource } from '../../src/kit/packages/format';
import { root } from '../generators/generator';

const folder = join(root, 'assets/ui');

export const packageNames = readdirSync(folder).flatMap(file => /^(.+)\.json$/.exec(file)?.[1] ?? []);

/** What begins with "_" is the package's own affair: it gets neither a binding class nor a member. */
export const isBound = (name: string | undefined): name is string => !!name && !name.startsWith('_');

const read = new Map<string, PackSource | null>();

/** Null when there is no such package. Throws when the file is no JSON. */
export function source(name: string): PackSource | null {
  const known = read.get(name);
  if (known !== undefined) return known;
  const path = join(folder, `${name}.json`);
  let pack: PackSource | null = null;
  if (existsSync(path)) {
    try {
      pack = JSON.parse(readFileSync(path, 'utf8'));
    } catch (error) {
      throw new Error(`assets/ui/${name}.json: ${(error as Error).message}`);
    }
  }
  read.set(name, pack);
  return pack;
}

/** Like `source`, for references from other packages: a broken file has nothing that could be named. */
function readable(name: string): PackSource | null {
  try {
    return source(name);
  } catch {
    return null;
  }
}

/** Splits "basic/redhint". */
export function splitAddress(address: string): [pack: string, name: string] {
  const slash = address.indexOf('/');
  return [address.slice(0, slash), address.slice(slash + 1)];
}

export function findItem(address: string): Item | null {
  const [pack, name] = splitAddress(address);
  return readable(pack)?.items[name] ?? null;
}

const figureMoves = ['idle', 'walk', 'atk'];

/** Whether the package has a picture, a clip or a clip of a figure of this name. */
export function hasPicture({ pictures = {}, clips = {}, figures = {} }: PackSource, name: string): boolean {
  const figure = figureMoves.some(
    move => name.endsWith(`_${move}`) && name.slice(0, -move.length - 1) in figures,
  );
  return name in pictures || name in clips || figure;
}

/** Whether "ui://pack/name" can be shown. */
export function canShow(address: string): boolean {
  const [pack, name] = splitAddress(address.slice('ui://'.length));
  const found = readable(pack);
  return found !== null && (name in found.items || hasPicture(found, name));
}

export function hasStyle(pack: PackSource, style: string): boolean {
  if (!style.includes('/')) return style in (pack.styles ?? {});
  const [other, name] = splitAddress(style);
  return name in (readable(other)?.styles ?? {});
}

/** Whether a child is a placed item, as "basic/redhint", and not a kind, as "text". */
export const isPlaced = (child: Child) => child.is.includes('/');
