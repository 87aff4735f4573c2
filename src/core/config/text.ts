// Looks texts up by number in the text tables.
import type { ConfigTable } from './config_table';
import type { TextRow } from './rows';

/** The column of the text tables that is shown. */
export const LANGUAGE = 'cn';
/** The game's title. */
export const GAME_NAME = '碧落回廊';

/** By name, so that loading a table again replaces it. */
const tables = new Map<string, ConfigTable<TextRow>>();

/** Adds a text table behind those that are already asked. */
export function registerTextData(table: ConfigTable<TextRow>): void {
  tables.set(table.name, table);
}

/** The text of an id: from the first table that has it, "" without one. */
export function TEXT(id: number | string): string {
  for (const table of tables.values()) {
    const row = table.get(id);
    if (row) return (row[LANGUAGE] || '').replace('$GAME_NAME', GAME_NAME);
  }
  return '';
}
