// The types of the rows, for everyone who reads the tables.
import { schema, type Table } from './schema';

/**
 * A letter at the start or behind an underscore is raised and the underscore dropped:
 * equip_random_affix becomes EquipRandomAffixRow, text2 becomes Text2Row.
 */
const typeName = (table: string): string =>
  `${table.replace(/(^|_)(\w)/g, (_, _line, letter: string) => letter.toUpperCase())}Row`;

/** Lets readers ask for a numbered column by its number: row[`set${pieces}` as const]. */
function numberedColumns(table: Table): string[] {
  // One type is kept for each family, that of its last column. Columns that differ only in their
  // number must therefore share a type, or the generated interface contradicts itself.
  const families = new Map<string, string>();
  for (const [column, { kind }] of Object.entries(table.columns)) {
    // Just one digit may end the name, behind something that is no digit: set2 belongs to the
    // family "set", while a column x12 would belong to none.
    const family = column.match(/^(\w*\D)\d$/)?.[1];
    if (family) families.set(family, kind.type);
  }
  return [...families].map(
    ([family, type]) => `  readonly [column: \`${family}\${number}\`]: ${type} | undefined;`,
  );
}

function rowType(name: string, table: Table): string {
  const columns = Object.entries(table.columns).flatMap(([column, { kind, note }]) => [
    ...(note ? [`  /** ${note} */`] : []),
    `  readonly ${column}: ${kind.type};`,
  ]);
  return [
    `/** ${table.note} */`,
    `export interface ${typeName(name)} {`,
    `  readonly _id_: ${table.ids};`,
    ...columns,
    ...numberedColumns(table),
    '}',
  ].join('\n');
}

export function rowTypes(): string {
  const names = Object.keys(schema);
  return `${[
    "// Generated from tools/tables/schema.ts.\nimport type { TriggerTiming } from '../../hero/skill/consts';",
    ...Object.entries(schema).map(([name, table]) => rowType(name, table)),
    [
      '/** The rows of each table. */',
      'export interface Rows {',
      ...names.map(n => `  ${n}: ${typeName(n)};`),
      '}',
    ].join('\n'),
  ].join('\n\n')}\n`;
}
