/*
 * Checks how controllers drive the children of an item and how buttons drive controllers in turn.
 * Each test builds a small item from package lines, changes pages by name, index or touch, and
 * compares what the children then show. The order of the steps matters, since later expectations
 * build on the pages that earlier ones left.
 */
import '../headless';
import { expect, test, vi } from 'vitest';
import { Logger } from '../../framework/logger';
import type { Button } from '../controls/button';
import { touch } from '../input/touch';
import type { Component } from '../objects/component';
import type { Graph } from '../objects/graph';
import { Root } from '../objects/root';
import type { Item } from '../packages/format';
import { addItems, buildItem } from '../testing';

/**
 * A button with two looks, pages 0 and 1 of its own controller "button".
 */
const look: Partial<Item> = { controllers: { button: 2 }, base: 'button', size: [40, 40] };

test('a page changes the children, then linked buttons, then tells the listeners', () => {
  addItems({ tab: look });
  const item = buildItem({
    controllers: { page: ['one', 'two', 'three'], more: 2 },
    children: [
      { name: 'shown', is: 'graph', at: [0, 0, 10, 10], show: 'page=one,2 more=0' },
      {
        name: 'painted',
        is: 'graph',
        at: [0, 0, 10, 10],
        color: '#111111',
        on: { 'page=two': { color: '#222222', at: [5, 5] }, 'more=1': { color: '#333333' } },
      },
      { name: 'tab', is: 'test/tab', at: [0, 50], mode: 'radio', link: 'page=two' },
    ],
  });
  const page = item.controller('page');
  const more = item.controller('more');
  const painted = item.child<Graph>('painted');
  const tab = item.child<Button>('tab');
  if (!page || !more) throw new Error('The item has its controllers');
  const seen: unknown[] = [];
  // Reads the child and the tab at the moment of the call, so the entry shows whether both had
  // changed before the listener ran.
  page.on('change', previous => seen.push([previous, painted?.color, tab?.selected]));

  page.selectedPage = 'two';
  // Page "two" is index 1 already, so nothing is told again and `seen` keeps one entry.
  page.selectedIndex = 1;
  expect(seen).toEqual([[0, 0x222222, true]]);
  expect(painted?.x).toBe(5);
  // The second term holds, but page 1 is not among 0 and 2, and every term must hold.
  expect(item.child('shown')?.node.visible).toBe(false);
  // Now both cases hold and set a colour; the later one wins.
  more.selectedIndex = 1;
  expect(painted?.color).toBe(0x333333);
  page.selectedIndex = 0;
  more.selectedIndex = 0;
  // With no case left, colour and place return to those of the child's own line.
  expect([painted?.color, painted?.x, tab?.selected]).toEqual([0x111111, 0, false]);
  expect(item.child('shown')?.node.visible).toBe(true);
});

test('a page that does not exist is answered by a warning', () => {
  const warn = vi.spyOn(Logger, 'warn').mockImplementation(() => {});
  const page = buildItem({ controllers: { page: 3 } }).controller('page');
  if (!page) throw new Error('The item has its controller');
  // Too high an index is cut to the last page, 2, with a warning.
  page.selectedIndex = 7;
  // An unknown name warns as well, but leaves the page alone.
  page.selectedPage = 'unknown';
  expect(page.selectedIndex).toBe(2);
  // -1 is allowed and means no page, so the count of warnings stays at two.
  page.selectedIndex = -1;
  expect(page.selectedPage).toBe('');
  expect(warn).toHaveBeenCalledTimes(2);
  warn.mockRestore();
});

test('places of pages go with a parent that has been stretched', () => {
  const item = buildItem({
    controllers: { page: 2 },
    children: [{ name: 'a', is: 'graph', at: [0, 80, 10, 10], rel: 'b', on: { 'page=1': { at: [0, 60] } } }],
  });
  // Stretched before the page changes, so the tie has already moved the child when the page places
  // it.
  item.height = 150;
  const page = item.controller('page');
  if (page) page.selectedIndex = 1;
  // The page asks for 60 and the tie has added 50.
  expect(item.child('a')?.y).toBe(110);
});

/** Three buttons over two controllers, on the screen. */
function buttons(): Component {
  addItems({ button: look });
  const item = buildItem({
    size: [480, 100],
    controllers: { page: 3, more: 2 },
    children: [
      { name: 'push', is: 'test/button', at: [0, 0] },
      { name: 'check', is: 'test/button', at: [50, 0], mode: 'check', link: 'more=1' },
      { name: 'radio', is: 'test/button', at: [100, 0], mode: 'radio', link: 'page=2 more=0' },
    ],
  });
  return Root.inst.addChild(item);
}

test('taps drive linked pages according to the mode of the button', () => {
  const item = buttons();
  const [push, check, radio] = ['push', 'check', 'radio'].map(name => item.child<Button>(name) as Button);
  const pages = () => item.controllers.map(controller => controller.selectedIndex);
  const clicks: unknown[] = [];
  check.on('click', () => clicks.push(check.selected));

  touch.tap(check);
  // The click listener already sees the new selection.
  expect([pages(), clicks]).toEqual([[0, 1], [true]]);
  touch.tap(check);
  expect([pages(), clicks]).toEqual([
    [0, 0],
    [true, false],
  ]);

  // Sets both linked pages at once, page to 2 and more to 0.
  radio.click();
  touch.tap(check);
  // The radio button stays selected although more has left the page its link names.
  expect([pages(), radio.selected]).toEqual([[2, 1], true]);
  // Tapping it while selected applies its link again: more returns to 0, which also deselects the
  // check button.
  touch.tap(radio);
  expect([pages(), radio.selected, check.selected]).toEqual([[2, 0], true, false]);

  const state = push.controller('button');
  if (!state) throw new Error('The button has its look');
  // The point lies in the push button, which covers 0 to 40 both ways.
  touch.begin(1, 20, 20);
  expect(state.selectedIndex).toBe(1);
  touch.end(1);
  expect([state.selectedIndex, push.selected]).toEqual([0, false]);
  touch.begin(1, 20, 20);
  // Selecting it during the press keeps the look on page 1 after the release.
  push.selected = true;
  touch.end(1);
  expect(state.selectedIndex).toBe(1);
  push.selected = false;
  // The look is set by hand here, without selecting the button, and a tap must leave it there.
  state.selectedIndex = 1;
  touch.tap(push);
  expect(state.selectedIndex).toBe(1);
  item.dispose();
});
