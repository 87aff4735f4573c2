/*
 * Checks how PropDict reads, adds, composes, scales and overwrites. Most tests build a dictionary
 * from a plain record, change it, and turn it back with plain, so that whole contents can be
 * compared at once. The tables pair a starting record with the changes and the expected result.
 * Where it matters that an object stays the same or stays untouched, a test looks at the
 * dictionary itself.
 */
import { describe, expect, test } from 'vitest';
import { PropDict, type PropRecord } from './prop_dict';
import { initFixProps, props } from './props';

/** What a dictionary holds, as a plain record. */
function plain(dict: PropDict): PropRecord {
  return Object.fromEntries(
    dict.keys.map(key => {
      // Without a sub-key this is a number or an inner dictionary, and the latter is unfolded by
      // the same function.
      const value = dict.getValue(key);
      return [key, typeof value === 'number' ? value : plain(value)];
    }),
  );
}

/**
 * compose writes into its left side, which is made anew here, so the rows stay as they are.
 */
const sum = (own: PropRecord, other: PropRecord) => plain(new PropDict(own).compose(new PropDict(other)));

describe('reading', () => {
  const template = new PropDict(props);

  // An empty map answers 0 for an unknown sub-key. A plain number answers null for a skill, and a
  // property that is not held answers null even for "0".
  test.each([
    ['CHC', undefined, 0],
    ['SDI', '10010', 0],
    ['CHC', '10010', null],
    ['PTI', undefined, 0],
    ['PTI', '0', null],
  ])('%s %s without effects gives %s', (key, subKey, value) => {
    expect(subKey === undefined ? template.getValue(key) : template.getValue(key, subKey)).toBe(value);
  });

  test('finds the number of a property under "0"', () => {
    const begin = new PropDict(initFixProps);
    // getNumber gives 0 for "3" of a plain number, where getValue would give null.
    expect([begin.getValue('CHD', 0), begin.getValue('EDR', '6'), begin.getNumber('CHD', '3')]).toEqual([
      1.5, 0, 0,
    ]);
  });
});

describe('adding', () => {
  // Each row holds the start, the calls in order and the result: 1 plus 2 for the property and 3
  // for its "0" make 6. A skill's value turns a number into a map, so the 0.2 of CHC is gone and
  // only 0.1 for 10010 remains.
  test.each<[string, PropRecord, [string, string | number | null, number | PropRecord][], PropRecord]>([
    [
      'numbers',
      { CHC: 1 },
      [
        ['CHC', null, 2],
        ['CHC', '0', 3],
      ],
      { CHC: 6 },
    ],
    [
      'to "0" of a map',
      { SDI: {} },
      [
        ['SDI', '0', 1],
        ['SDI', 0, 1],
      ],
      { SDI: { 0: 2 } },
    ],
    [
      'to a skill named as number and as text',
      { SDI: {} },
      [
        ['SDI', 10010, 1],
        ['SDI', '10010', 1],
      ],
      { SDI: { 10010: 2 } },
    ],
    [
      'for a skill to a number, which is lost',
      { CHC: 0.2 },
      [['CHC', '10010', 0.1]],
      { CHC: { 10010: 0.1 } },
    ],
    [
      'elements, which replace each other',
      { SK_ETYPE: {} },
      [
        ['SK_ETYPE', '10010', 3],
        ['SK_ETYPE', '10010', 2],
      ],
      { SK_ETYPE: { 10010: 2 } },
    ],
    ['a record to a map', { EDI: { 1: 1 } }, [['EDI', null, { 1: 2, 3: 4 }]], { EDI: { 1: 3, 3: 4 } }],
  ])('%s', (_what, own, added, result) => {
    const dict = new PropDict(own);
    for (const [key, subKey, value] of added) dict.addValue(key, subKey, value);
    expect(plain(dict)).toEqual(result);
  });
});

describe('composing', () => {
  // When the kinds differ, the added side wins. SK_SU_ID names summons, so sub-key 1 goes from 5
  // to 7 and not to 12, while 2 keeps its 6.
  test.each<[string, PropRecord, PropRecord, PropRecord]>([
    [
      'numbers and maps add up',
      { A: 1, M: { 1: 1 } },
      { A: 2, B: 3, M: { 1: 1, 2: 5 } },
      { A: 3, B: 3, M: { 1: 2, 2: 5 } },
    ],
    ['a number replaces a map', { SDI: { 1: 1 } }, { SDI: 0.3 }, { SDI: 0.3 }],
    ['a map replaces a number', { SDI: 0.3 }, { SDI: { 1: 1 } }, { SDI: { 1: 1 } }],
    [
      'summons replace each other',
      { SK_SU_ID: { 1: 5, 2: 6 } },
      { SK_SU_ID: { 1: 7 } },
      { SK_SU_ID: { 1: 7, 2: 6 } },
    ],
  ])('%s', (_what, own, other, result) => {
    expect(sum(own, other)).toEqual(result);
  });
});

test('a scaled copy leaves the original as it is', () => {
  const dict = new PropDict({ A: 4, M: { 1: 8 } });
  // 4 becomes 3 and 8 becomes 6; the NaN is ignored instead of spoiling both. The inner map must
  // be cloned too, or the original would be scaled along.
  expect(plain(dict.clone().setScale(0.75).setScale(Number.NaN))).toEqual({ A: 3, M: { 1: 6 } });
  expect(plain(dict)).toEqual({ A: 4, M: { 1: 8 } });
});

test('scaling leaves fire fire, and a wolf a wolf', () => {
  // Scaled like an amount, element 3 would become 2.25, which names nothing.
  const named = { SK_ETYPE: { 10010: 3 }, SK_SU_ID: { 25000: 2001 } };
  expect(plain(new PropDict(named).setScale(0.75))).toEqual(named);
});

test('overwriting keeps the inner dictionaries, and nothing that the record lacks', () => {
  const dict = new PropDict({ A: 4, M: { 1: 8 }, X: 1 });
  const inner = dict.getValue('M');
  // X is dropped, M is emptied in place and N is made new. Whoever holds the inner dictionary of M
  // goes on seeing its current values.
  dict.overwrite({ A: 0, M: {}, N: { 2: 1 } });
  expect(plain(dict)).toEqual({ A: 0, M: {}, N: { 2: 1 } });
  expect(dict.getValue('M')).toBe(inner);
});

test('assigning takes over values and keeps the others', () => {
  // Only sub-key 3 of EDR is replaced, and APS keeps its 0.5 from the start values.
  const dict = new PropDict(initFixProps).assign({ BDM: 9, EDR: { 3: 7 } });
  expect([dict.getNumber('BDM'), dict.getNumber('EDR', 3), dict.getNumber('APS')]).toEqual([9, 7, 0.5]);
});

test('an empty cell in place of the sub-key means the property itself', () => {
  // An undefined sub-key acts like null: 0.3 is added to the 0.2 of ASI itself.
  const props = new PropDict({ ASI: 0.2 }).addValue('ASI', undefined, 0.3).setValue('MOV', undefined, 7);
  expect([props.getValue('ASI'), props.getValue('MOV')]).toEqual([0.5, 7]);
});
