// The kinds of cells: what each may hold, its type for those who read it, and the pictures and sounds it names.

/** A file that a cell asks for: a picture by its path, a clip of the effects, an item of package npc, a sound. */
export interface Resource {
  readonly kind: 'picture' | 'effect' | 'npc' | 'sound';
  readonly name: string;
}

/** Answers whether a table has a row. */
export type HasRow = (table: string, id: string | number) => boolean;

export interface Kind {
  /** As TypeScript writes it. */
  readonly type: string;
  /** What an empty cell becomes. */
  readonly empty: unknown;
  /** Says what is wrong with a value, or null. */
  check(value: unknown, hasRow: HasRow): string | null;
  /** The resources that a right value names. */
  resources?(value: never): Resource[];
}

const show = (value: unknown): string => JSON.stringify(value) ?? String(value);
const isText = (value: unknown): value is string => typeof value === 'string';

/** A kind that adds a condition to another one. */
function narrow(kind: Kind, wrong: (value: never, hasRow: HasRow) => string | null | false): Kind {
  return {
    ...kind,
    check: (value, hasRow) => kind.check(value, hasRow) ?? (wrong(value as never, hasRow) || null),
  };
}

// Numbers

export function num(min = Number.NEGATIVE_INFINITY, max = Number.POSITIVE_INFINITY): Kind {
  return {
    type: 'number',
    empty: 0,
    check(value) {
      if (typeof value !== 'number' || !Number.isFinite(value)) return `${show(value)} is not a number`;
      return value < min || value > max ? `${value} is not within ${min} to ${max}` : null;
    },
  };
}

export function whole(min = 0, max = Number.MAX_SAFE_INTEGER): Kind {
  return narrow(
    num(min, max),
    (value: number) => !Number.isInteger(value) && `${value} is not a whole number`,
  );
}

export const flag = whole(0, 1);
export const fraction = num(0, 1);
export const element = whole(0, 6);
export const career = whole(0, 7);

/** The id of a row of another table. */
export function ref(table: string): Kind {
  return narrow(num(), (id: number, hasRow) => !hasRow(table, id) && `${table} has no row ${id}`);
}

/** The same kind, or the value that means none. */
export function optional(kind: Kind, none: unknown = 0): Kind {
  return {
    ...kind,
    check: (value, hasRow) => (value === none ? null : kind.check(value, hasRow)),
    resources: value => (value === none ? [] : (kind.resources?.(value) ?? [])),
  };
}

export function among(...allowed: number[]): Kind {
  return narrow(
    num(),
    (value: number) => !allowed.includes(value) && `${value} is none of ${allowed.join(', ')}`,
  );
}

// Texts

export const text: Kind = {
  type: 'string',
  empty: '',
  check(value, hasRow) {
    if (!isText(value)) return `${show(value)} is not a text`;
    const missing = [...value.matchAll(/#TEXT_(\d+)/g)].find(
      ([, id]) => !['text', 'text2', 'text99'].some(table => hasRow(table, id as string)),
    );
    return missing ? `there is no text ${missing[1]}` : null;
  },
};

export function matching(pattern: RegExp, what: string): Kind {
  return narrow(text, (value: string) => !pattern.test(value) && `${show(value)} is not ${what}`);
}

/** A text with expressions of `$value` and `$sklv` in braces. */
export const template = narrow(text, (value: string) => {
  if (/\{[^}]*(\{|$)/.test(value)) return `a brace of ${show(value)} is not closed`;
  const odd = [...value.matchAll(/\{(.*?)\}/g)].find(
    ([, inner = '']) => !/^[\d.+\-*/() ]+$/.test(inner.replace(/\$(value|sklv)/gi, '1')),
  );
  return odd ? `${show(odd[0])} is not an expression` : null;
});

export const color = matching(/^(#[\da-f]{6}([\da-f]{2})?)?$/i, 'a colour');

/** The id of a row whose table has ids that are texts. */
export function textRef(table: string): Kind {
  return narrow(text, (id: string, hasRow) => !hasRow(table, id) && `${table} has no row ${show(id)}`);
}

/** A number written as a text. */
export function asText(kind: Kind): Kind {
  return {
    type: 'string',
    empty: '',
    check(value, hasRow) {
      if (!isText(value) || value.trim() === '') return `${show(value)} is not a number written as text`;
      return kind.check(Number(value), hasRow);
    },
  };
}

// Resources

function naming(resources: (value: string) => Resource[]): Kind {
  return { ...text, resources: (value: string) => (value === '' ? [] : resources(value)) };
}

/** A picture, by the folders in which it must lie. */
export function picture(...folders: string[]): Kind {
  return naming(value => folders.map(folder => ({ kind: 'picture', name: folder + value })));
}

/** A picture whose path ends in a number, 0 for none. */
export function numberedPicture(folder: string): Kind {
  return {
    ...whole(),
    resources: (value: number) => (value === 0 ? [] : [{ kind: 'picture', name: `${folder}${value}` }]),
  };
}

export const sound = naming(name => [{ kind: 'sound', name }]);
export const npcItem = naming(name => (name.startsWith('ui://') ? [] : [{ kind: 'npc', name }]));

/** The same kind, but never empty. */
export const needed = (kind: Kind): Kind => narrow(kind, value => value === '' && 'it is missing');

/** The clips behind the name of an effect: "none" is none, "{1}" stands for each element. */
function clips(name: string): Resource[] {
  if (name === '' || name === 'none') return [];
  const names = name.includes('{1}') ? [0, 1, 2, 3, 4, 5, 6].map(i => name.replace('{1}', `${i}`)) : [name];
  return names.map(clip => ({ kind: 'effect', name: clip }));
}

export const effect = naming(clips);

/** An effect and what belongs to it, as [name, …]. */
export const effectWithDetails: Kind = {
  ...list(text),
  resources: ([name = '']: readonly string[]) => clips(name),
};

/** Effects on a fighter, as [name, place, "1" for behind]. */
export const effectRows: Kind = {
  ...rows([text, asText(whole(1, 3)), optional(asText(flag), '')], 1),
  resources: (value: readonly string[][]) => value.flatMap(([name = '']) => clips(name)),
};

// Lists

export function list(entry: Kind, max = Number.POSITIVE_INFINITY): Kind {
  return {
    type: `readonly ${entry.type.includes(' ') ? `(${entry.type})` : entry.type}[]`,
    empty: [],
    check(value, hasRow) {
      if (!Array.isArray(value)) return `${show(value)} is not a list`;
      if (value.length > max) return `${show(value)} has more than ${max} entries`;
      for (const item of value) {
        const wrong = entry.check(item, hasRow);
        if (wrong) return wrong;
      }
      return null;
    },
  };
}

/** Two numbers, the first not above the second. */
export const range = narrow(
  { ...pair(whole()), empty: [0, 0] },
  ([low, high]: [number, number]) => low > high && `${low} is above ${high}`,
);

export function pair(entry: Kind): Kind {
  const kind = list(entry, 2);
  return {
    ...narrow(kind, (value: unknown[]) => value.length !== 2 && `${show(value)} are not two values`),
    type: `readonly [${entry.type}, ${entry.type}]`,
  };
}

/** A list of rows with one kind for each cell; `least` cells must be there, all by default. */
export function rows(
  cells: readonly Kind[],
  least = cells.length,
  also?: (row: string[], hasRow: HasRow) => string | null,
): Kind {
  return list({
    type: 'readonly string[]',
    empty: [],
    check(row, hasRow) {
      if (!Array.isArray(row) || row.length < least || row.length > cells.length) {
        return `${show(row)} does not have ${least === cells.length ? least : `${least} to ${cells.length}`} cells`;
      }
      for (const [i, cell] of row.entries()) {
        const wrong = cells[i]?.check(cell, hasRow);
        if (wrong) return `${wrong} (cell ${i + 1} of ${show(row)})`;
      }
      return also?.(row as string[], hasRow) ?? null;
    },
  });
}
