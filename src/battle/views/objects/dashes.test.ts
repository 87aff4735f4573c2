/*
 * Pins the cutting rules down with numbers, for lines and for circles.
 */
import { expect, test } from 'vitest';
import { dashCircle, dashRect } from './dashes';

test('edges begin with a dash and cut the last one; those shorter than a period have none', () => {
  const dashes = dashRect(0, -5, 35, 10).map(([from, to]) => `${from.x}-${to.x} at ${from.y}`);
  expect(dashes).toEqual([
    '0-10 at -5',
    '15-25 at -5',
    '30-35 at -5',
    '35-25 at 5',
    '20-10 at 5',
    '5-0 at 5',
  ]);
});

// With a period of 15, radius 4 has a circumference of about 25.1, room for one.
test.each([
  [2, 0],
  [4, 1],
  [60, 25],
])('a circle of radius %d has %d dashes', (radius, count) => {
  expect(dashCircle(radius)).toHaveLength(count);
});
