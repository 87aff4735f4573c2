import { Logger } from '../../framework/logger';
import { TEXT } from './text';

const PREPARED = '__ischecked__';

function insertTexts(cell: unknown): unknown {
  if (typeof cell === 'string') return cell.replace(/#TEXT_(\d+)/g, (_, id: string) => TEXT(id));
  if (Array.isArray(cell)) return cell.map(entry => (typeof entry === 'string' ? insertTexts(entry) : entry));
  return cell;
}

/** One table of the configuration. Its rows are the loaded ones; texts are put in when a row is first asked for. */
export class ConfigTable<Row extends { readonly _id_: number | string }> {
  /** Whole numbers ascending, then the other ids in the order of the file. */
  readonly keys: readonly Row['_id_'][];
  private readonly rows: Record<string, Record<string, unknown>>;

  constructor(
    readonly name: string,
    rows: Record<string, Record<string, unknown>> | null | undefined,
  ) {
    if (!rows) Logger.error(`loading json ${name} failed`);
    // Without a prototype no id can name a member that every object has.
    this.rows = Object.assign(Object.create(null), rows);
    this.keys = Object.keys(this.rows).map(id => (String(Number(id)) === id ? Number(id) : id));
  }

  get(id: number | string): Row | undefined {
    const row = this.rows[id];
    if (row && !row[PREPARED]) this.prepare(row);
    return row as Row | undefined;
  }

  private prepare(row: Record<string, unknown>): void {
    const columns = Object.entries(row);
    row[PREPARED] = true;
    for (const [column, cell] of columns) {
      // A text that refers to itself finds nothing here instead of asking for itself for ever.
      if (typeof cell === 'string') row[column] = '';
      row[column] = insertTexts(cell);
    }
  }
}
