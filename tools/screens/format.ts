// Prints a package source in its one form: a line for each child, transition step, style and picture.
import type { Item, PackSource, TransitionFile } from '../../src/kit/packages/format';

function inline(value: unknown): string {
  if (Array.isArray(value)) return `[${value.map(inline).join(', ')}]`;
  if (typeof value !== 'object' || value === null) return JSON.stringify(value);
  // Undefined entries are left out as in JSON; `JSON.stringify` gives undefined for such a value,
  // which would end up as a bare word in the text.
  const entries = Object.entries(value).filter(([, entry]) => entry !== undefined);
  return entries.length === 0
    ? '{}'
    : `{ ${entries.map(([key, v]) => `"${key}": ${inline(v)}`).join(', ')} }`;
}

/**
 * Each entry brings its own line break before it, so an empty list adds nothing and prints as `[
 * ]`.
 */
const lines = (indent: string, entries: string[]) => entries.map(entry => `\n${indent}${entry}`).join(',');

const table = (indent: string, entries: object) =>
  `{${lines(
    indent,
    Object.entries(entries).map(([key, entry]) => `"${key}": ${inline(entry)}`),
  )} }`;

function transition({ steps, ...rest }: TransitionFile): string {
  // Each key ends with a comma and a space because "steps" follows in any case; with no other keys
  // the head is empty.
  const head = Object.entries(rest).map(([key, value]) => `"${key}": ${inline(value)}, `);
  return `{ ${head.join('')}"steps": [${lines('        ', steps.map(inline))} ] }`;
}

function item({ children, transitions, ...rest }: Item): string {
  // Children and transitions are taken out of the rest, so they come last, wherever they stood in
  // the source.
  const head = Object.entries(rest).map(([key, value]) => `"${key}": ${inline(value)}, `);
  const moves = Object.entries(transitions ?? {}).map(([name, move]) => `"${name}": ${transition(move)}`);
  return [
    `{ ${head.join('')}"children": [${lines('      ', children.map(inline))} ]`,
    moves.length > 0 ? `,\n      "transitions": {${lines('      ', moves)} }` : '',
    ' }',
  ].join('');
}

/**
 * Package and id come first and items last; whatever else the source has is printed between them,
 * in its own order, with a line for each entry.
 */
export function formatSource({ package: name, id, items, ...tables }: PackSource): string {
  const parts = [
    `"package": ${JSON.stringify(name)}, "id": ${JSON.stringify(id)}`,
    ...Object.entries(tables).map(([key, entries]) => `"${key}": ${table('    ', entries)}`),
    `"items": {${lines(
      '    ',
      Object.entries(items).map(([key, entry]) => `"${key}": ${item(entry)}`),
    )} }`,
  ];
  return `{ ${parts.join(',\n  ')} }\n`;
}
