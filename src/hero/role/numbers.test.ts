/*
 * Runs each amount through both functions, so the rounding and the two written forms are checked
 * side by side.
 */
import { expect, test } from 'vitest';
import { calcPopupNum, valRound } from './numbers';

test.each([
  [-0.4, 0, '', ''],
  [0, 0, '', ''],
  [0.3, 1, '1', '1'],
  [1.5, 2, '2', '1.5'],
  [123.6, 124, '124', '123.6'],
  [34_567, 34_567, '34567', '3.5万'],
  [Number.NaN, Number.NaN, '', ''],
])('%d counts as %d and is written as "%s", in short as "%s"', (value, rounded, text, short) => {
  // -0 is 0 to players.
  expect(valRound(value) + 0).toBe(rounded);
  // 1.5 gives "2" in full, but "1.5" in short.
  expect([calcPopupNum(value, false), calcPopupNum(value, true)]).toEqual([text, short]);
});
