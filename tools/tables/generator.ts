// The configuration tables and texts that client and server read, and the types of their rows.
import { join } from 'node:path';
import { type Generator, resources, root, writeOut } from '../generators/generator';
import { buildTables, type Tables } from './build';
import { rowTypes } from './row_types';
import { readSources } from './sources';

/** Stands in for the list that the page server answers, where none is running. */
const localServer = { host: '127.0.0.1', port: 8400, wsshost: '127.0.0.1', wssport: 8400 };

/**
 * These names go to text.json and all other tables to all.json. The check of texts in kinds.ts
 * names the same three by itself, so a new text table has to be added in both places.
 */
const textTables = ['text', 'text2', 'text99'];

/**
 * The result is a new object in the same order, but the rows in it are shared with `tables`, not
 * copied.
 */
const pick = (tables: Tables, wanted: (name: string) => boolean): Tables =>
  Object.fromEntries(Object.entries(tables).filter(([name]) => wanted(name)));

export const tables: Generator = {
  name: 'tables',
  inputs: [
    'assets/tables',
    'assets/texts',
    'tools/tables',
    'src/battle/skills/statuses/codes.ts',
    'src/core/player/res_type.ts',
    'src/hero/role/props.ts',
    'src/hero/skill/consts.ts',
  ],
  outputs: [
    'src/core/config/rows.ts',
    'generated/res/config/all.json',
    'generated/res/config/text.json',
    'generated/res/serverlist_debug.json',
  ],
  // The row types need only the schema, so rows.ts is written first and stays written should
  // reading or building the sources throw.
  async run() {
    writeOut(join(root, 'src/core/config/rows.ts'), rowTypes());
    // Both files are cut from this one build, so a throw here leaves the two of them as they were.
    const all = buildTables(await readSources());
    const write = (path: string, content: unknown) =>
      writeOut(join(resources, path), JSON.stringify(content));
    write(
      'config/all.json',
      pick(all, name => !textTables.includes(name)),
    );
    write(
      'config/text.json',
      pick(all, name => textTables.includes(name)),
    );
    write('serverlist_debug.json', { status: 0, message: '', version: '1', servers: [localServer] });
  },
};
