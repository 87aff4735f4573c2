/*
 * Fills the shared tables once for the module and checks how ids and embedded texts resolve. The
 * last test fills them anew and drops the rows that the first one reads, so their order matters.
 */
import { expect, test } from 'vitest';
import { logErrorsTo } from '../../framework/test_log';
import { Data, fillData } from './data';
import { sentText, TEXT } from './text';

const text = (cn: string) => ({ cn });
const errors: string[] = [];
logErrorsTo(errors);

// The second argument's text2 displaces the first's, so 'replaced' never shows. Id 1 comes from
// text, which is registered before text2.
fillData(
  {
    item_config: {
      10: { name: '#TEXT_1的#TEXT_2', desc: '#TEXT_99', bonus_reward: ['#TEXT_1', 7, ['#TEXT_1']] },
      CL0011: { name: '图' },
      2: {},
    },
    text2: { 1: text('replaced') },
  },
  {
    text: { 1: text('剑'), 2: text('匣'), 3: text('#TEXT_1与#TEXT_3'), 4: text('$GAME_NAME，$GAME_NAME') },
    text2: { 1: text('later'), 5: text('书'), 6: {} },
  },
);

test('a row is found by number and by text, and its texts are put in once', () => {
  const row = Data.item_config.get(10);
  // Only strings directly in an array are filled in; the nested array keeps its reference.
  expect(row).toMatchObject({ name: '剑的匣', desc: '', bonus_reward: ['剑', 7, ['#TEXT_1']] });
  expect(Data.item_config.get('10')).toBe(row);
  expect(Data.item_config.get('constructor')).toBeUndefined();
  expect(Data.item_config.keys).toEqual([2, 10, 'CL0011']);
});

test.each([
  ['the first table that has the id', 1, '剑'],
  ['the next table', 5, '书'],
  ['a text that embeds another one and itself', 3, '剑与'],
  ["the game's name, once", 4, '碧落回廊，$GAME_NAME'],
  ['an entry without text', 6, ''],
  ['an unknown id', 0, ''],
])('TEXT: %s', (_, id, expected) => {
  expect(TEXT(id)).toBe(expected);
});

test('an id without a text is an error, unless a server has sent it', () => {
  // Earlier tests have already logged unknown ids.
  errors.length = 0;
  for (const id of [1, 6, 99]) TEXT(id);
  sentText(98);
  // Id 6 has a row, though an empty one, so it counts as found.
  expect(errors).toEqual(['There is no text 99 in assets/texts']);
});

test('without texts every reference is empty', () => {
  fillData({ item_config: { 1: { name: '#TEXT_77箱' } } }, null);
  expect(Data.item_config.get(1)?.name).toBe('箱');
  expect(Data.text).toBeUndefined();
});
