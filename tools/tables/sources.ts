// Reads the tables and texts as they are written in assets/, one file for each table.
import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import type { Rows } from '../../src/core/config/rows';
import { root } from '../generators/generator';
import type { Row, Tables } from './build';
import { schema } from './schema';

/** The rows of a table as its file holds them: only the cells that differ from the defaults. */
export type Source<T extends keyof Rows> = Record<string, Partial<Omit<Rows[T], '_id_'>>>;
/** Texts by id. */
export type Texts = Record<number, string>;

async function readFolder(folder: string): Promise<Record<string, Record<string, unknown>>> {
  const path = join(root, folder);
  const modules = await Promise.all(
    readdirSync(path)
      .filter(file => file.endsWith('.ts'))
      .map(file => import(/* @vite-ignore */ pathToFileURL(join(path, file)).href)),
  );
  return Object.assign({}, ...modules);
}

async function readTables(): Promise<Tables> {
  const { info_reward = {}, ...tables } = (await readFolder('assets/tables')) as Tables;
  for (const [id, rows] of Object.entries(info_reward))
    tables[`info_reward_${id}`] = rows as Record<string, Row>;
  return tables;
}

async function readTexts(): Promise<Tables> {
  const tables = (await readFolder('assets/texts')) as Record<string, Texts>;
  return Object.fromEntries(
    Object.entries(tables).map(([name, texts]) => [
      name,
      Object.fromEntries(Object.entries(texts).map(([id, cn]) => [id, { cn }])),
    ]),
  );
}

/** All tables and text tables; those without a file are empty. */
export async function readSources(): Promise<Tables> {
  const { info_reward, ...single } = schema;
  const empty = Object.fromEntries(Object.keys(single).map(name => [name, {}]));
  return { ...empty, ...(await readTables()), ...(await readTexts()) };
}
