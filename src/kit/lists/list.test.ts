/*
 * Drives lists as a running screen does: items are registered, a list is built under the shared
 * root, and fingers, the wheel and frames are fed in from outside. What counts is then read back
 * through cell places, scroll positions and emitted events. The tests cover plain and virtual
 * lists, pools, layouts, choice and scrolling. Movement that takes time goes on only while
 * `runFrames` advances `testClock`, so a test has to run enough frames before it looks at a
 * resting place. The render callback and pool are set before `itemCount`, since setting the count
 * renders at once.
 */
import '../headless';
import { afterEach, expect, test } from 'vitest';
import { runFrames } from '../../engine/testing';
import { ObjectPool } from '../../framework/pool';
import { testClock } from '../../framework/testing';
import type { Button } from '../controls/button';
import { touch } from '../input/touch';
import { Component } from '../objects/component';
import type { KitObject } from '../objects/object';
import { Root } from '../objects/root';
import type { Child } from '../packages/format';
import { addItems, buildChildren, buildItem } from '../testing';
import type { List } from './list';

addItems({
  row: { size: [200, 20] },
  tab: { base: 'button', size: [50, 20], controllers: { button: 2 }, mode: 'radio' },
  card: {
    size: [200, 50],
    grow: 'list',
    children: [{ name: 'list', is: 'list', at: [0, 0, 200, 50], cells: 'test/row', gap: [0, 5] }],
  },
});

// The root is shared by all tests, so cells left on it would lie under the fingers of the next
// one.
afterEach(() => Root.inst.removeChildren(true));

/**
 * What `line` holds wins over the defaults, except that the name has to stay "list", by which the
 * result is looked up.
 */
function build(line: Partial<Child>): List {
  const parent = Root.inst.addChild(
    buildChildren({ name: 'list', is: 'list', at: [0, 0, 200, 100], ...line }),
  );
  return parent.child<List>('list') as List;
}

/**
 * Moves in two steps, because the first 11 units only make the pane take the drag and do not
 * scroll. From 80 to 29 the finger passes 69, so the content moves by 69 - 29 = 40. The finger
 * stays down; the test has to lift finger 1 itself.
 */
function drag(fromY: number, toY: number): void {
  touch.begin(1, 50, fromY);
  touch.move(1, 50, fromY + Math.sign(toY - fromY) * 11);
  touch.move(1, 50, toY);
}

/**
 * A virtual list has no cell for rows out of view, so they fall out here. A smaller `count` spares
 * asking for thousands of rows.
 */
const shownRows = (list: List, count = list.itemCount) =>
  Array.from({ length: count }, (_, index) => index).filter(index => list.cellAt(index));

class Cell extends Component {
  row = -1;
  returned = 0;

  /**
   * Answers true only for a cell that has already left its parent, which holds because the list
   * removes a cell before its store gives it back.
   */
  resetOnReturnToPool(): boolean {
    this.returned++;
    return this.parent === null;
  }
}

/**
 * `made` keeps each cell that the pool had to create, so a test can tell reuse from new cells and
 * find them again after the list has let go of them.
 */
function makePool(height: (cell: Cell) => number = () => 20): { pool: ObjectPool<Cell>; made: Cell[] } {
  const made: Cell[] = [];
  const pool = new ObjectPool<Cell>(0, () => {
    const cell = new Cell();
    cell.setSize(200, height(cell));
    made.push(cell);
    return cell;
  });
  return { pool, made };
}

test('a virtual list has cells only for the rows in view, fills them anew and gives them back', () => {
  const list = build({ scroll: 'v' });
  const { pool, made } = makePool();
  list.virtual = true;
  list.pool = pool;
  list.renderItem = (index, cell: Cell) => {
    cell.row = index;
  };
  list.itemCount = 10_000;
  // The view is 100 high and rows are 20, so row 5 would begin just where the view ends and gets
  // no cell.
  expect(shownRows(list, 100)).toEqual([0, 1, 2, 3, 4]);
  expect(list.scroll?.contentHeight).toBe(200_000);

  list.scrollToItem(5000, false, true);
  const first = list.cellAt(5000) as Cell;
  expect([first.row, first.y, list.indexOf(first), list.cellAt(0)]).toEqual([5000, 100_000, 5000, null]);
  list.scroll?.setPosition(0, 100_010);
  // The view from 100,010 to 100,110 cuts rows 5000 and 5005, which makes six. Sorting as text is
  // good enough here, as all the numbers have four digits.
  expect(list.children.map(cell => (cell as Cell).row).sort()).toEqual([5000, 5001, 5002, 5003, 5004, 5005]);
  expect(made.length).toBeLessThanOrEqual(6);

  list.itemCount = 3;
  // Three rows are 60 long and fit into the view, so the position falls back to 0.
  expect([shownRows(list), list.scroll?.y]).toEqual([[0, 1, 2], 0]);
  list.parent?.dispose();
  expect(made.map(cell => [cell.returned > 0, cell.disposed, cell.parent])).toEqual(
    made.map(() => [true, false, null]),
  );
});

test('rows of different height: what is in view stays when rows above it turn out longer', () => {
  const list = build({ scroll: 'v', cells: 'test/row', gap: [0, 5] });
  list.virtual = true;
  list.renderItem = (index, cell) => {
    // Heights run 10, 25, 40, 55, 70 and start over, so a row's length is not known before it is
    // rendered.
    cell.height = 10 + (index % 5) * 15;
  };
  list.itemCount = 1000;
  const last = () => list.cellAt(999);
  list.scrollToItem(999);
  expect((last()?.top ?? 0) + (last()?.height ?? 0)).toBe(list.scroll?.contentHeight);
  expect(list.scroll?.y).toBe((list.scroll?.contentHeight ?? 0) - 100);

  const onScreen = (index: number) => (list.cellAt(index)?.y ?? 0) - (list.scroll?.y ?? 0);
  for (let step = 0; step < 40; step++) {
    const index = shownRows(list)[0] ?? 0;
    const before = onScreen(index);
    list.scroll?.setPosition(0, list.scroll.y - 7);
    // Scrolling up by 7 moves a row down by exactly 7, even when a row that appears above it has
    // another height than expected: the list shifts the scroll position by the difference.
    expect(onScreen(index)).toBe(before + 7);
  }
  const shown = shownRows(list);
  shown.slice(1).forEach((index, i) => {
    // `shown.slice(1)` is one ahead of `shown`, so `shown[i]` is the row just above `index`.
    const above = list.cellAt(shown[i] ?? -1);
    expect(list.cellAt(index)?.y).toBe((above?.y ?? 0) + (above?.height ?? 0) + 5);
  });
});

test('every row in view has its cell, whatever jumps, refreshes and changes of height come before', () => {
  // A fixed seed makes each run take the same steps. The product stays below 2 ** 53, so the
  // remainder is exact.
  let seed = 1;
  const random = (limit: number) => {
    seed = (seed * 48_271) % 2_147_483_647;
    return seed % limit;
  };
  const list = build({ scroll: 'v', cells: 'test/row', gap: [0, 5] });
  const pane = list.scroll;
  if (!pane) throw new Error('The list scrolls');
  const heights = Array.from({ length: 300 }, () => 5 + random(130));
  const shows = new Map<KitObject, number>();
  list.virtual = true;
  list.renderItem = (index, cell) => {
    shows.set(cell, index);
    cell.height = heights[index];
  };
  const steps = [
    () => {
      list.itemCount = 1 + random(random(2) ? 12 : 300);
    },
    () => pane.setPosition(0, random(9000)),
    () => pane.setPosition(0, pane.y + random(120) - 60),
    () => list.scrollToItem(random(list.itemCount), false, random(2) === 0),
    () => {
      const cell = list.children[random(list.children.length)] as KitObject;
      // The row is looked up before the height is set, as the left side is evaluated first. This
      // matters because the new height can rearrange the list and take this very cell out of it.
      // The height is also stored, so that a later rendering does not undo it.
      heights[list.indexOf(cell)] = cell.height = 5 + random(130);
    },
    () => {
      heights.forEach((_, index) => {
        if (random(9) === 0) heights[index] = 5 + random(130);
      });
      const { itemCount } = list;
      // Setting the same count renders the cells in view anew, which is how the list learns of the
      // changed heights.
      list.itemCount = itemCount;
    },
  ];
  for (let count = 0; count < 600; count++) {
    // The first step has to set a count: the others pick among rows or children, and a random
    // number below 0 entries would be NaN.
    steps[count === 0 ? 0 : random(steps.length)]?.();
    const { y, contentHeight } = pane;
    const rows = shownRows(list);
    const cells = rows.map(index => list.cellAt(index) as KitObject);
    expect(cells.map(cell => shows.get(cell))).toEqual(rows);
    expect(list.children).toHaveLength(rows.length);
    expect(cells.slice(1).map(cell => cell.y)).toEqual(
      cells.slice(0, -1).map(cell => cell.y + cell.height + 5),
    );
    expect(cells[0]?.y).toBeLessThanOrEqual(y);
    const end = (cells.at(-1)?.y ?? 0) + (cells.at(-1)?.height ?? 0);
    // The view may end within the gap of 5 after the last cell, and content shorter than the view
    // ends earlier.
    expect(end + 5).toBeGreaterThanOrEqual(Math.min(y + 100, contentHeight));
  }
});

test('with a pool for each kind of row, every cell shows rows of its kind and returns to its pool', () => {
  const list = build({ scroll: 'v' });
  const pools = [makePool(), makePool()] as const;
  const kindOf = (index: number) => pools[index % 3 === 0 ? 1 : 0];
  list.virtual = true;
  list.pool = index => kindOf(index).pool;
  list.renderItem = (index, cell: Cell) => expect(kindOf(index).made).toContain(cell);
  list.itemCount = 100;
  // Steps of 130 are longer than the view, so each one replaces all rows in view.
  for (let y = 0; y < 1900; y += 130) list.scroll?.setPosition(0, y);
  list.itemCount = 0;
  for (const { pool, made } of pools) {
    expect(made.length).toBeLessThanOrEqual(6);
    // Taking out as many cells as were made has to yield each of them once; a cell lost or
    // returned to the wrong pool would show here.
    expect(new Set(made.map(() => pool.getObject()))).toEqual(new Set(made));
  }
});

test('plain lists render all rows at each count, fold what is hidden, and follow cells that grow', () => {
  const list = build({ cells: 'test/card', gap: [0, 10] });
  list.renderItem = (index, cell) => {
    const rows = cell.child('list') as List;
    rows.itemCount = index + 1;
    rows.resizeToFit();
  };
  list.itemCount = 3;
  const tops = () => list.children.map(cell => cell.y);
  // The cards are 20 and 20 + 5 + 20 = 45 high, so with gaps of 10 they begin at 0, 30 and 85.
  expect(tops()).toEqual([0, 30, 85]);
  const inner = (list.cellAt(0) as Component).child('list') as List;
  inner.itemCount = 3;
  inner.resizeToFit();
  expect(tops()).toEqual([0, 80, 135]);
  list.children[1]?.veil('page', true);
  // Without `fold` a hidden cell keeps its room.
  expect(tops()).toEqual([0, 80, 135]);
  list.fold = true;
  expect(tops()).toEqual([0, 80, 80]);
  list.resizeToFit();
  // The hidden card counts for nothing: the last one begins at 80 and is 70 high.
  expect(list.height).toBe(150);
});

test('a grid breaks its lines at its width, with and without cells for all rows', () => {
  for (const virtual of [false, true]) {
    // Three cells and two gaps fill the width exactly, 3 * 50 + 2 * 10 = 170, so the fourth cell
    // starts the next line at 20 + 5.
    const list = build({ at: [0, 0, 170, 100], cells: 'test/tab', layout: 'grid', gap: [10, 5] });
    list.virtual = virtual;
    list.itemCount = 5;
    const places = [0, 1, 2, 3, 4].map(index => [list.cellAt(index)?.x, list.cellAt(index)?.y]);
    expect(places).toEqual([0, 60, 120].map(x => [x, 0]).concat([0, 60].map(x => [x, 25])));
  }
});

test('the chosen cell follows taps, code and the linked pages; a stopped press chooses nothing', () => {
  const parent = Root.inst.addChild(
    buildChildrenWithPages({
      name: 'list',
      is: 'list',
      at: [0, 0, 200, 100],
      cells: 'test/tab',
      fixed: [{ title: 'a' }, { title: 'b' }, { title: 'c' }],
      pick: 'one',
      link: 'page=0',
    }),
  );
  const list = parent.child<List>('list') as List;
  const pages = parent.controller('page');
  const clicked: unknown[] = [];
  // The list chooses before it emits, so the handler already sees the new index.
  list.on('clickItem', cell => clicked.push([list.indexOf(cell), list.selectedIndex]));
  const chosen = () => list.children.map(cell => (cell as Button).selected);
  expect(chosen()).toEqual([true, false, false]);

  touch.tap(list.children[1] as Button);
  expect([clicked, pages?.selectedIndex, chosen()]).toEqual([[[1, 1]], 1, [false, true, false]]);
  if (pages) pages.selectedIndex = 2;
  expect([list.selectedIndex, chosen(), clicked.length]).toEqual([2, [false, false, true], 1]);
  // Stopping the click at the cell keeps it from climbing to the list, which would otherwise
  // choose the cell and emit "clickItem".
  list.children[0]?.on('click', press => press.stop());
  touch.tap(list.children[0] as Button);
  expect([list.selectedIndex, clicked.length]).toEqual([2, 1]);
});

test('a dragged list follows the finger, rolls on and comes back from beyond its edge', async () => {
  const list = build({ scroll: 'v', cells: 'test/row' });
  list.itemCount = 50;
  const seen: string[] = [];
  for (const event of ['scrollEnd', 'pullHeader', 'clickItem']) list.on(event, () => seen.push(event));
  drag(80, 29);
  expect(list.scroll?.y).toBe(40);
  await runFrames(testClock, 0.05);
  touch.end(1);
  await runFrames(testClock, 3);
  expect(list.scroll?.y).toBeGreaterThan(100);
  expect(seen).toEqual(['scrollEnd']);

  drag(80, 29);
  await runFrames(testClock, 0.05);
  touch.end(1);
  await runFrames(testClock, 0.1);
  const stopped = list.scroll?.y;
  // This tap halts the rolling list and must not count as a click on the cell beneath it.
  touch.tap(list);
  await runFrames(testClock, 0.1);
  expect([list.scroll?.y, seen]).toEqual([stopped, ['scrollEnd', 'scrollEnd']]);

  list.scroll?.setPosition(0, 0);
  drag(0, 151);
  const content = list.children[0]?.node.parent;
  // The finger goes 140 beyond the top after the first 11 units; the content follows by half of
  // that, while the reported position stays 0.
  expect([content?.y, list.scroll?.y]).toEqual([70, 0]);
  touch.end(1);
  await runFrames(testClock, 0.35);
  expect([content?.y, seen.slice(2)]).toEqual([-0, ['pullHeader', 'scrollEnd']]);
});

test('the finger that came last drags, and a long way that it breaks off is not gone on', async () => {
  const list = build({ scroll: 'v', cells: 'test/row' });
  list.virtual = true;
  list.itemCount = 1000;
  list.scrollToItem(900, true);
  await runFrames(testClock, 0.1);
  touch.begin(1, 50, 90);
  touch.end(1);
  list.scroll?.setPosition(0, 500);
  await runFrames(testClock, 1);
  // Touching the list drops the goal of the long way, so coming to rest does not jump to row 900.
  expect(list.scroll?.y).toBe(500);

  drag(90, 70);
  touch.begin(2, 50, 20);
  touch.move(2, 50, 31);
  touch.move(1, 50, 60);
  touch.move(2, 50, 41);
  // Finger 1 adds 79 - 70 = 9. Once finger 2 has taken over at 31, the move of finger 1 to 60
  // counts for nothing, and finger 2 takes 41 - 31 = 10 away.
  expect(list.scroll?.y).toBe(499);
  touch.end(1);
  touch.end(2);
});

test('the mouse wheel moves the innermost content that can go that way', async () => {
  const outer = Root.inst.addChild(
    buildItem({
      size: [200, 200],
      scroll: 'v',
      children: [
        { name: 'list', is: 'list', at: [0, 0, 200, 100], cells: 'test/row', scroll: 'v' },
        { is: 'graph', at: [0, 100, 200, 900] },
      ],
    }),
  );
  const list = outer.child('list') as List;
  list.itemCount = 10;
  const turn = async (distance: number) => {
    touch.wheel(50, 50, 0, distance);
    await runFrames(testClock, 0.4);
    return [list.scroll?.y, outer.scroll?.y];
  };
  expect(await turn(-60)).toEqual([0, 0]);
  expect(await turn(60)).toEqual([60, 0]);
  // The list has 200 - 100 = 100 to scroll, so only 40 of this turn are used and the rest is not
  // passed on to the outer content. Only the next turn, for which the list has no way left,
  // reaches it.
  expect(await turn(60)).toEqual([100, 0]);
  expect(await turn(30)).toEqual([100, 30]);
});

test('pages snap, and the linked controller and the page in view follow each other', async () => {
  const parent = Root.inst.addChild(
    buildChildrenWithPages({
      name: 'list',
      is: 'list',
      at: [0, 0, 200, 100],
      layout: 'pages',
      cells: 'test/row',
      fixed: [{}, {}, {}],
      link: 'page=0',
    }),
  );
  const list = parent.child<List>('list') as List;
  const pages = parent.controller('page');
  touch.begin(1, 150, 10);
  touch.move(1, 138, 10);
  touch.move(1, 20, 10);
  touch.end(1);
  await runFrames(testClock, 0.4);
  expect([list.scroll?.x, pages?.selectedIndex]).toEqual([200, 1]);
  if (pages) pages.selectedIndex = 2;
  await runFrames(testClock, 0.1);
  touch.tap(list);
  await runFrames(testClock, 0.3);
  // The tap breaks off the movement halfway, yet the list still comes to rest on a whole page.
  expect(list.scroll?.x).toBe(400);
  list.scrollToItem(0);
  expect(pages?.selectedIndex).toBe(0);
});

/**
 * The controller has to belong to the list's parent, because that is where the list looks up the
 * name in its `link` when it joins.
 */
function buildChildrenWithPages(child: Child): Component {
  return buildItem({ controllers: { page: 3 }, children: [child] });
}
