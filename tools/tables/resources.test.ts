/*
 * Asks for each resource listed from all.json whether it exists, pictures and sounds as files on
 * disk, effects and npc items by name in the package descriptions.
 */
import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { resources } from '../generators/generator';
import type { Resource } from './kinds';
import { listResources } from './resources';

const readJson = (path: string) => JSON.parse(readFileSync(join(resources, path), 'utf8'));

const inPackages = (...names: string[]): Set<string> =>
  new Set(
    names.flatMap(name => {
      const { items, clips } = readJson(`ui/${name}.json`);
      return [...Object.keys(items), ...Object.keys(clips)];
    }),
  );

test('every picture, clip and sound that the game names is there', () => {
  // The path comes without its ending, and one file with any of the given endings is enough.
  const isFile = (path: string, endings: string[]) =>
    endings.some(ending => existsSync(join(resources, `${path}.${ending}`)));
  const effects = inPackages('effect0', 'effect2', 'effect3');
  const npc = inPackages('npc');
  const exists: Record<Resource['kind'], (name: string) => boolean> = {
    picture: name => isFile(name, ['png', 'webp']),
    sound: name => isFile(`sound/${name}`, ['mp3', 'ogg', 'wav']),
    effect: name => effects.has(name),
    npc: name => npc.has(name),
  };
  const missing = listResources(readJson('config/all.json')).filter(({ kind, name }) => !exists[kind](name));
  // Comparing with an empty list, not a count, makes a failure print the kind and name of each
  // missing resource.
  expect(missing).toEqual([]);
});
