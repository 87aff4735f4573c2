// The configuration tables. They are filled once, before anything of the game reads them.
import { ConfigTable } from './config_table';
import type { InfoRewardRow, Rows } from './rows';
import { registerTextData } from './text';

/** The content of a configuration file: rows by table and id. */
export type TableFile = Record<string, Record<string, Record<string, unknown>>>;

export type Tables = { readonly [T in Exclude<keyof Rows, 'info_reward'>]: ConfigTable<Rows[T]> } & {
  readonly [table: `info_reward_${string}`]: ConfigTable<InfoRewardRow> | undefined;
};

/** `Data.skill.get(21000)`; a table that the file lacks is undefined. */
export const Data = {} as Tables;

/** Replaces all tables; without `texts` every reference to a text becomes empty. */
export function fillData(all: TableFile, texts: TableFile | null): void {
  const tables = Data as Record<string, unknown>;
  for (const name of Object.keys(tables)) delete tables[name];
  for (const [name, rows] of Object.entries({ ...all, ...texts })) tables[name] = new ConfigTable(name, rows);
  if (!texts) return;
  for (const table of [Data.text, Data.text2, Data.text99]) {
    if (table) registerTextData(table);
  }
}
