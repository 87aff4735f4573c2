// Looks texts up by number in the text tables.
import { IS_RELEASE } from '../../framework/build';
import { Logger } from '../../framework/logger';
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

/** The text of an id that a server has sent, which may know more texts than this client: "" without one. */
export function sentText(id: number | string): string {
  return find(id) ?? '';
}

/** The text of an id: from the first table that has it, "" without one. */
export function TEXT(id: number | string): string {
  const text = find(id);
  // When no texts have come at all, their loading has said so.
  if (text === undefined && tables.size > 0 && !IS_RELEASE)
    Logger.error(`There is no text ${id} in assets/texts`);
  return text ?? '';
}

function find(id: number | string): string | undefined {
  for (const table of tables.values()) {
    const row = table.get(id);
    if (row) return (row[LANGUAGE] || '').replace('$GAME_NAME', GAME_NAME);
  }
  return undefined;
}
