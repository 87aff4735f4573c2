/*
 * Checks that start and rowAt agree over 200 rows of mixed sizes.
 */
import { expect, test } from 'vitest';
import { RowOffsets } from './row_offsets';

test('finds rows of different height by their position and back', () => {
  const rows = new RowOffsets(200, 20);
  // Every third row keeps the usual 20; row 7 gets 0, row 8 gets 38.
  const sizes = Array.from({ length: 200 }, (_, row) =>
    row % 3 === 0 ? 20 : row % 7 === 0 ? 0 : 35 + (row % 5),
  );
  sizes.forEach((size, row) => {
    rows.setSize(row, size);
  });
  let start = 0;
  sizes.forEach((size, row) => {
    expect(rows.start(row)).toBe(start);
    // A row of size 0 covers no position, so rowAt finds a later one there.
    if (size > 0) expect([rows.rowAt(start), rows.rowAt(start + size - 1)]).toEqual([row, row]);
    start += size;
  });
  expect([rows.start(200), rows.rowAt(-5), rows.rowAt(start + 100)]).toEqual([start, 0, 199]);
});
