import { readFileSync } from 'node:fs';
import { resources } from '../../../tools/generators/generator';
import { fillData, type TableFile } from './data';

export function readTables(name: 'all' | 'text' = 'all'): TableFile {
  return JSON.parse(readFileSync(`${resources}/config/${name}.json`, 'utf8'));
}

/** Gives a test the game's tables and texts; a table of its own takes the place of the game's. */
export function useTables(own: TableFile = {}): void {
  fillData({ ...readTables(), ...own }, readTables('text'));
}
