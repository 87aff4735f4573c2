// Whether a long list costs more than a short one: opening it, and each frame of scrolling.
import '../../src/engine/headless';
import '../../src/kit/headless';
import type { List } from '../../src/kit/lists/list';
import type { Component } from '../../src/kit/objects/component';
import { Root } from '../../src/kit/objects/root';
import { addItems, buildChildren } from '../../src/kit/testing';
import type { TextField } from '../../src/kit/text/text';
import { kit } from '../../src/kit/update';

/**
 * The second kind runs from 30 for row 0 to 60 for row 6 and then starts again, so neighbouring
 * rows always differ in height.
 */
const heights = {
  'rows of one height': () => 40,
  'rows of different height': (row: number) => 30 + (row % 7) * 5,
};

function open(rows: number, heightOf: (row: number) => number): List {
  const screen = Root.inst.addChild(
    buildChildren({ name: 'list', is: 'list', at: [0, 0, 400, 600], scroll: 'v', cells: 'test/row' }),
  );
  const list = screen.child<List>('list') as List;
  list.virtual = true;
  list.renderItem = (index: number, cell: Component) => {
    (cell.child('title') as TextField).text = `${index}`;
    cell.height = heightOf(index);
  };
  // The count comes last, when the list is already virtual and has its renderer, so the rows are
  // never announced to a list that could not yet fill them.
  list.itemCount = rows;
  return list;
}

/**
 * Covers building the screen, filling the list and disposing of both. The parent is what `open`
 * added to the root, so disposing of it leaves nothing for the next round.
 */
function opening(rows: number, heightOf: (row: number) => number): number {
  const start = performance.now();
  open(rows, heightOf).parent?.dispose();
  return performance.now() - start;
}

/** A frame of scrolling, up and down over all that a list of 20 rows has. */
function scrolling(rows: number, heightOf: (row: number) => number): number {
  const list = open(rows, heightOf);
  // Starts in the middle of the scrollable range, where 600 is the height of the list made in
  // `open`. Twenty rows of 40 are 800 high, which gives a start of 100 in a range of 200.
  const from = list.scroll ? Math.floor((list.scroll.contentHeight - 600) / 2) : 0;
  const start = performance.now();
  for (let frame = 0; frame < 200; frame++) {
    // The offset falls from 80 to 0 and rises again in steps of 8 over 20 frames. From a start of
    // 100 the position stays between 100 and 180, so even the short list never hits an end and
    // every frame really moves.
    list.scroll?.setPosition(0, from + Math.abs((frame % 20) - 10) * 8);
    kit.update(1 / 60);
  }
  // The mean of the 200 frames; opening the list and disposing of it lie outside the clock.
  const time = (performance.now() - start) / 200;
  list.parent?.dispose();
  return time;
}

/** The fastest of many rounds, long and short in turns, so that both run equally warm. */
function compare(what: string, measure: (rows: number) => number): void {
  let [short, long] = [Number.POSITIVE_INFINITY, Number.POSITIVE_INFINITY];
  for (let round = 0; round < 40; round++) {
    short = Math.min(short, measure(20));
    long = Math.min(long, measure(10_000));
  }
  const ratio = (long / short).toFixed(2);
  console.log(`${what} 10,000 rows takes ${ratio} times as long as 20 (${long.toFixed(3)} ms)`);
}

export async function run(): Promise<void> {
  // Every list here names this row as its cell, so it has to be registered before the first one is
  // opened.
  addItems({ row: { size: [400, 40], children: [{ name: 'title', is: 'text', at: [0, 0, 400, 40] }] } });
  for (const [kind, heightOf] of Object.entries(heights)) {
    compare(`${kind}: opening`, rows => opening(rows, heightOf));
    compare(`${kind}: a frame of scrolling over`, rows => scrolling(rows, heightOf));
  }
}
