// Fills the tables' empty cells and refuses every cell that is wrong.
import type { HasRow } from './kinds';
import { tableRules } from './rules';
import { schema, type Table } from './schema';

export type Row = Record<string, unknown>;
/** Rows by table and id. */
export type Tables = Record<string, Record<string, Row>>;

/** Names every wrong cell with its table, row and column, one a line. */
class TableError extends Error {
  override name = 'TableError';
  constructor(readonly faults: readonly string[]) {
    super(faults.join('\n'));
  }
}

/** The reward tables share one description. */
export const tableOf = (name: string): Table | undefined =>
  schema[name.startsWith('info_reward_') ? 'info_reward' : name];

/**
 * An id becomes a number only if it is written just as that number prints: "10010" gives 10010,
 * while "dizzy" and "007" stay text.
 */
const rowId = (id: string): number | string => (String(Number(id)) === id ? Number(id) : id);

/**
 * Only null and undefined take the default; a given 0 or empty text stays. Unknown columns are
 * dropped here, and the default is put in uncopied, so rows can share one list.
 */
export function fillRow(table: Table, id: string, given: Row): Row {
  const row: Row = { _id_: rowId(id) };
  for (const [name, column] of Object.entries(table.columns)) row[name] = given[name] ?? column.empty;
  return row;
}

/**
 * Unknown columns are looked for in the given cells, because fillRow leaves them out; the kinds
 * check the filled row, defaults included.
 */
function* wrongCells(name: string, table: Table, id: string, given: Row, row: Row, hasRow: HasRow) {
  for (const column of Object.keys(given)) {
    if (!table.columns[column]) yield `${name} ${id}, ${column}: there is no such column`;
  }
  for (const [column, { kind }] of Object.entries(table.columns)) {
    const wrong = kind.check(row[column], hasRow);
    if (wrong) yield `${name} ${id}, ${column}: ${wrong}`;
  }
}

function* wrongIds(name: string, table: Table, ids: readonly string[]) {
  for (const id of ids) {
    if (table.ids === 'number' && typeof rowId(id) !== 'number')
      yield `${name} ${id}: the id is not a number`;
  }
  for (const id of table.needs) {
    // A table without any rows is excused from having the needed ones.
    if (ids.length > 0 && !ids.includes(String(id))) yield `${name}: row ${id} is missing`;
  }
  // Ids must run 1, 2, 3 and so on. With 1 and 3 the index is 1, so row 2 is missing before row 3;
  // later gaps are not named.
  const gap = table.gapless ? ids.findIndex((id, i) => Number(id) !== i + 1) : -1;
  if (gap >= 0) yield `${name}: row ${gap + 1} is missing before row ${ids[gap]}`;
}

/** Complete tables from rows that hold only what differs from the defaults; throws a TableError. */
export function buildTables(sources: Tables): Tables {
  const tables: Tables = {};
  const faults: string[] = [];
  // Looks in the sources, not in the tables built so far, so a cell may refer to a later row or
  // table.
  const hasRow: HasRow = (name, id) => sources[name] !== undefined && Object.hasOwn(sources[name], id);

  // Sorted by name, so the order of the faults does not depend on the order of the sources.
  for (const [name, given] of Object.entries(sources).sort(([a], [b]) => (a < b ? -1 : 1))) {
    const table = tableOf(name);
    if (!table) {
      faults.push(`${name}: there is no such table`);
      continue;
    }
    const rows: Record<string, Row> = {};
    for (const [id, cells] of Object.entries(given)) {
      rows[id] = fillRow(table, id, cells);
      faults.push(...wrongCells(name, table, id, cells, rows[id], hasRow));
    }
    faults.push(...wrongIds(name, table, Object.keys(given)));
    tables[name] = rows;
  }
  // These rules run only once all cells and ids have passed, so they get complete rows.
  if (faults.length === 0) faults.push(...tableRules(tables));
  if (faults.length > 0) throw new TableError(faults);
  return tables;
}
