/*
 * Checks the text helpers against tables of expected results, then the sum evaluator, the colour
 * markup and the query codec. The first table calls the helpers while it is being built, so one
 * that throws there fails the whole file and not a single row. The markup tests share one table of
 * colour letters, filled before the first test and emptied after the last.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { calc } from './calc';
import { decodeQuery, encodeQuery } from './http';
import { ColorMarkup } from './markup';
import { bigNumber, byteSize, dateText, decimal, duration, format, shorten, thousands } from './text';

// 9999.96 rounds to 10000.0 at one decimal, so it moves on to the next unit and reads 1.0万. A
// value that itself looks like a hole, as "{1}" does, is not filled again. Six full-width
// characters are exactly 12 wide; the A makes 13 and gives way to "…". Dates are built from local
// parts, so the rows hold in any time zone.
test.each([
  [format('{0}x{1}', '{1}', 3), '{1}x3'],
  [format('{1}{0}{2}', null, undefined), '{2}'],
  [format('{0}', 5, 'unused'), '5'],
  [thousands(-1234567), '-1,234,567'],
  [thousands(1234.5678), '1,234.5678'],
  [thousands(999), '999'],
  [decimal(100 * 0.07, 2), '7'],
  [decimal(7.5, 2), '7.50'],
  [bigNumber(9999, false), '9999'],
  [bigNumber(12.25, false), '12.3'],
  [bigNumber(9999.96, false), '1.0万'],
  [bigNumber(10000, true), '1万'],
  [bigNumber(-12345, true), '-1.2万'],
  [bigNumber(99_999_999, true), '1亿'],
  [bigNumber(5.6e12, true), '5.6万亿'],
  [bigNumber(123_456, true, 2), '12.35万'],
  [byteSize(512), '512B'],
  [byteSize(1536), '1.5KB'],
  [byteSize(12.3 * 1024 * 1024), '12.3MB'],
  [duration(3723.9, 'hms'), '01:02:03'],
  [duration(360_000, 'hms'), '100:00:00'],
  [duration(-5, 'hms'), '00:00:00'],
  [duration(3723, 'dhms'), '01:02:03'],
  [duration(2 * 86_400 + 3723, 'dhms'), '2天01:02:03'],
  [duration(2 * 86_400 + 300, 'dhm'), '2天0小时5分'],
  [duration(3 * 3600 + 59, 'dhm'), '3小时0分'],
  [duration(59, 'dhm'), '0分'],
  [duration(3 * 3600 + 301, 'brief'), '3小时5分'],
  [duration(45, 'brief'), '45秒'],
  [duration(0, 'brief'), '0秒'],
  [
    dateText('{0}-{1}-{2} {3}:{4}:{5}', new Date(2024, 0, 5, 7, 8, 9).getTime() / 1000),
    '2024-01-05 07:08:09',
  ],
  [dateText('{0}月{1}日', new Date(2024, 10, 5).getTime() / 1000, 'month'), '11月05日'],
  [shorten('勇敢的冒险者', 12), '勇敢的冒险者'],
  [shorten('勇敢的冒险者A', 12), '勇敢的冒险者…'],
  [shorten('ab😀cd', 4), 'ab😀…'],
])('%s', (text, expected) => {
  expect(text).toBe(expected);
});

test.each([
  ['1 + 2 * 3', 7],
  ['(1+2)*3/2', 4.5],
  ['100--5', 105],
  ['-(2+3)*-1e-7', 5e-7],
  ['10-3-2', 5],
  ['.5*4', 2],
])('%s = %s', (expression, value) => {
  // The default precision of two digits would accept 0 for 5e-7.
  expect(calc(expression)).toBeCloseTo(value, 12);
});

// JavaScript itself gives Infinity for 1/0 and 1e999; here they must throw just like a broken
// expression.
test.each(['', '1+', '(1', '1)', '1 2', '2x', '1/0', '1e999', 'alert(1)'])(
  '"%s" has no value',
  expression => {
    expect(() => calc(expression)).toThrow();
  },
);

const { letters } = ColorMarkup;
beforeAll(() => void Object.assign(letters, { b: '3aa9ff', R: 'ff4343' }));
afterAll(() => {
  for (const letter of Object.keys(letters)) delete letters[letter];
});

// In "#cb30" no six hex digits follow, so b is a letter and 30 is text. Letters depend on case: R
// is in the table, r is not, so "#cr" stays. A "#n" with nothing left to close vanishes.
test.each([
  ['#ce33c64激活', '[color=#e33c64]激活[/color]'],
  ['#cb30#n点', '[color=#3aa9ff]30[/color]点'],
  ['#cR#cb内#n外#n#n。', '[color=#ff4343][color=#3aa9ff]内[/color]外[/color]。'],
  ['#cr #c #Cff0000 #N', '#cr #c #Cff0000 #N'],
  ['[color=#ffffff]a[/color]#n', '[color=#ffffff]a[/color]'],
])('colours of %s', (text, expected) => {
  expect(ColorMarkup.parse(text)).toBe(expected);
});

test('a foreign text cannot act as markup, nor complete one that follows', () => {
  // The closing "#" would form "#n" with the n that is appended outside of plain(). Zero-width
  // spaces are taken out before comparing, as they do not show.
  const foreign = '#cb[color=#ff0000]#n#';
  const shown = ColorMarkup.parse(`${ColorMarkup.plain(foreign)}n`);
  expect(shown).not.toContain('[color=');
  expect(shown.replaceAll('\u200b', '')).toBe(`${foreign}n`);
});

test('a query comes back whole, and a damaged one stays readable', () => {
  const values = { name: '张三&李四=+%', id: '7' };
  expect(decodeQuery(`?${encodeQuery(values)}`)).toEqual(values);
  // "%E0%A4%A" breaks off within an escape, on which decodeURIComponent throws; the raw text is
  // expected instead. Only the first "=" divides name from value.
  expect(decodeQuery('a=%E0%A4%A&b=x=y&c')).toEqual({ a: '%E0%A4%A', b: 'x=y', c: '' });
});
