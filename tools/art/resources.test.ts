/*
 * Fails with the list of whatever the tables and code name but the resources folder does not hold,
 * looking up npcs and effects as entries inside package files and the rest as files of their own.
 */
import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { basename, dirname, join, parse } from 'node:path';
import { expect, test } from 'vitest';
import type { PackFile } from '../../src/kit/format';
import { resources } from '../generators/generator';
import { effectPackages } from '../screens/sources';
import { listResources } from '../tables/resources';

const read = (path: string) => JSON.parse(readFileSync(join(resources, path), 'utf8'));

function fileExists(path: string): boolean {
  const folder = join(resources, dirname(path));
  // Extensions are ignored, so `a/b` is met by `b.webp` in `a`. A folder that does not exist
  // counts as a missing file instead of throwing.
  return existsSync(folder) && readdirSync(folder).some(file => parse(file).name === basename(path));
}

function inPackages(names: string[], item: string): boolean {
  return names.some(name => {
    const { clips = {}, items }: PackFile = read(`ui/${name}.json`);
    return item in clips || item in items;
  });
}

test('every picture, clip and sound that tables and code name has been made', () => {
  const missing = listResources(read('config/all.json')).filter(({ kind, name }) => {
    if (kind === 'npc') return !inPackages(['npc'], name);
    if (kind === 'effect') return !inPackages(effectPackages, name);
    return !fileExists(kind === 'sound' ? `sound/${name}` : name);
  });
  expect(missing).toEqual([]);
});
