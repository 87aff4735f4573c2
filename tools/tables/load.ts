import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { Data, fillData, type Tables } from '../../src/core/config/data';
import { resources } from '../generators/generator';

const readJson = (path: string) => JSON.parse(readFileSync(join(resources, path), 'utf8'));

/** The generated tables and texts, read from disk: for the game server, tools and tests. */
export function loadTables(): Tables {
  fillData(readJson('config/all.json'), readJson('config/text.json'));
  return Data;
}
