/*
 * Checks how children follow a parent or sibling that changes, and how an item grows with one of
 * its children. Each test builds objects from short descriptions, sets a size or place and reads
 * the boxes back at once, because relations act within the setters. Child places are relative to
 * the parent, so moving the parent alone changes none of them.
 */
import '../headless';
import { expect, test } from 'vitest';
import { buildChildren, buildItem } from '../testing';
import type { KitObject } from './object';

const box = (object: KitObject | null) => object && [object.x, object.y, object.width, object.height];

// The parent grows by 50 and 30, and a held point takes 0, 0.5 or 1 of that: "cm" gives 10 + 25
// and 10 + 15. With "whcm" the child's own growth uses up the whole shift, so it stays at 10, 10.
test.each([
  { rel: 'wh', becomes: [10, 10, 70, 50] },
  { rel: 'r', becomes: [60, 10, 20, 20] },
  { rel: 'cm', becomes: [35, 25, 20, 20] },
  { rel: 'b', becomes: [10, 40, 20, 20] },
  { rel: 'whcm', becomes: [10, 10, 70, 50] },
  { rel: 'lt', becomes: [10, 10, 20, 20] },
  { rel: undefined, becomes: [10, 10, 20, 20] },
])('a child tied by "$rel" follows its parent from 100 x 100 to 150 x 130', ({ rel, becomes }) => {
  const parent = buildChildren({ name: 'a', is: 'graph', at: [10, 10, 20, 20], rel });
  parent.setPosition(30, 40);
  parent.setSize(150, 130);
  expect(box(parent.child('a'))).toEqual(becomes);
});

test('a child stays at the lower edge of a sibling that grows or moves', () => {
  const parent = buildChildren(
    { name: 'top', is: 'graph', at: [0, 0, 100, 20] },
    { name: 'below', is: 'graph', at: [0, 25, 100, 10], rel: 'b:top' },
  );
  const top = parent.child('top');
  top?.setSize(100, 50);
  expect(parent.child('below')?.y).toBe(55);
  top?.setPosition(0, 10);
  expect(parent.child('below')?.y).toBe(65);
});

test('an item grows with its child, and what is tied to the item follows', () => {
  const item = buildItem({
    size: [100, 60],
    max: [0, 150],
    grow: 'text',
    children: [
      { name: 'ground', is: 'graph', at: [0, 0, 100, 60], rel: 'wh' },
      { name: 'text', is: 'graph', at: [10, 10, 80, 40], rel: 'w' },
    ],
  });
  const text = item.child('text');
  const resized: number[] = [];
  item.on('resize', () => resized.push(item.height));

  // The item is 20 higher than its text, so 90 gives 110, 500 is cut to the maximum of 150, and 40
  // leads back to 60.
  if (text) text.height = 90;
  expect(box(item.child('ground'))).toEqual([0, 0, 100, 110]);
  if (text) text.height = 500;
  expect(item.height).toBe(150);
  if (text) text.height = 40;
  expect(item.height).toBe(60);
  item.width = 200;
  expect(box(text)).toEqual([10, 10, 180, 40]);
  // The last 60 comes from the change of width, which fires "resize" too.
  expect(resized).toEqual([110, 150, 60, 60]);
});

test('places are right from the start when a text needs another height than the package has for it', () => {
  const item = buildItem({
    size: [100, 60],
    grow: 'text',
    children: [
      { name: 'text', is: 'text', at: [0, 10, 100, 20], text: '一\n二\n三', auto: 'height' },
      { name: 'below', is: 'graph', at: [0, 35, 100, 10], rel: 'b:text' },
      { name: 'foot', is: 'graph', at: [0, 50, 100, 10], rel: 'b' },
    ],
  });
  // The height of three lines depends on the font, so the growth is measured here and then added
  // to each place from the package.
  const grown = (item.child('text')?.height ?? 0) - 20;
  expect(grown).toBeGreaterThan(0);
  expect([item.height, item.child('below')?.y, item.child('foot')?.y]).toEqual(
    [60, 35, 50].map(y => y + grown),
  );
});
