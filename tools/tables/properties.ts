// The cells that name properties of fighters.
import { formulaQuantities, quantities } from '../../src/battle/skills/statuses/codes';
import { derivedProps, mappedProps, plainProps } from '../../src/hero/role/props';
import { asText, type HasRow, type Kind, num, rows, text, whole } from './kinds';

type SubKeyTest = (sub: string, hasRow: HasRow) => boolean;

const isAll: SubKeyTest = sub => sub === '0';
const isSkill: SubKeyTest = (sub, hasRow) => hasRow('skill', sub);

const subKeyTests: Record<keyof typeof mappedProps, SubKeyTest> = {
  all: isAll,
  elementOrAll: sub => /^[0-6]$/.test(sub),
  skillOrAll: (sub, hasRow) => isAll(sub, hasRow) || isSkill(sub, hasRow),
  skill: isSkill,
  status: (sub, hasRow) => hasRow('status', sub),
};

/** Every property with the test of its sub-keys; "0" is the number itself. */
const properties = new Map<string, SubKeyTest>([
  ...plainProps.map((key): [string, SubKeyTest] => [key, isAll]),
  ...Object.entries(mappedProps).flatMap(([kind, keys]) =>
    keys.map((key): [string, SubKeyTest] => [key, subKeyTests[kind as keyof typeof mappedProps]]),
  ),
]);

function wrongProperty(key: string, sub: string, hasRow: HasRow): string | null {
  const test = properties.get(key);
  if (!test) return `there is no property "${key}"`;
  if (sub === '') return `property ${key} needs a sub-key, "0" for the whole`;
  return test(sub, hasRow) ? null : `property ${key} has no sub-key "${sub}"`;
}

const amounts: readonly string[] = [...quantities, ...formulaQuantities];

/** The cells behind the kind of a row: what its rate is a share of. `unknown` are amounts that are 0 there. */
function wrongSource([kind, key, sub]: string[], hasRow: HasRow, unknown: readonly string[]): string | null {
  if (kind === '0') return null;
  if (kind === '2') return hasRow('status', key) ? null : `status has no row "${key}"`;
  if (unknown.includes(key)) return `${key} is always 0 here`;
  if (key === 'EQ_RARE') return /^[1-5]$/.test(sub) ? null : `"${sub}" is no rarity`;
  return amounts.includes(key) ? null : wrongProperty(key, sub, hasRow);
}

const who = asText(whole(0, 2));
const dec = asText(num());

/** What something raises of the hero, as [key] or [key, sub-key]; empty for none. */
export const prop: Kind = {
  type: 'readonly string[]',
  empty: [],
  check(value, hasRow) {
    if (!Array.isArray(value) || value.length > 2) return `${JSON.stringify(value)} is not a property`;
    const [key, sub = '0'] = value;
    if (derivedProps.includes(key)) return `${key} is worked out from other properties: raise those`;
    return value.length === 0 ? null : wrongProperty(key, sub, hasRow);
  },
};

/** [who, kind, key, sub-key, rate] */
const formula = (...unknown: string[]): Kind =>
  rows([who, asText(whole(0, 2)), text, text, dec], 5, ([, ...source], hasRow) =>
    source[0] === '2' && source[2] !== '1'
      ? 'of a status only the stacks count, with sub-key "1"'
      : wrongSource(source, hasRow, unknown),
  );

export const shieldSize = formula();
export const valueRate = formula('VAL');

/** [who, key, sub-key, rate] */
export const share = rows([who, text, text, dec], 4, ([, key, sub], hasRow) =>
  wrongProperty(key, sub, hasRow),
);

/** [attribute, its sub-key, kind, key, sub-key, rate, limit] */
export const change = rows(
  [text, text, asText(whole(0, 4)), text, text, dec, dec],
  7,
  ([attribute, sub, ...source], hasRow) =>
    (['VAL', 'MAIN'].includes(attribute) ? null : wrongProperty(attribute, sub, hasRow)) ??
    wrongSource(source, hasRow, source[0] === '1' ? formulaQuantities : ['LOST_HP', 'FRIEND']),
);

/** A value of `last`, or a property times it: cells [key, sub-key, value] behind `first`, "0" or "" as key for none. */
export const scaled = (first: readonly Kind[], last: readonly Kind[]): Kind =>
  rows([...first, text, text, ...last], first.length + 2 + last.length, (row, hasRow) => {
    const [key = '', sub = ''] = row.slice(first.length);
    return key === '' || key === '0' ? null : wrongProperty(key, sub, hasRow);
  });
