/*
 * Plays fingers on the screen and checks which objects hear of them, from simple clicks to
 * scrolling, pop-ups and hasty taps. The root, the window layer and the clock are shared by all
 * tests, so each test is followed by a pause and the emptying of both layers. Time moves only
 * where a test advances the clock, which makes the pauses between taps exact. The items named
 * "test/..." are added at the end of the module, which still runs before the first test body.
 */
import '../headless';
import { afterEach, expect, test } from 'vitest';
import { LayerHost } from '../../framework/layers';
import { testClock } from '../../framework/testing';
import { Button } from '../controls/button';
import type { Component } from '../objects/component';
import type { KitObject } from '../objects/object';
import { Root } from '../objects/root';
import { Window } from '../objects/window';
import { addItems, buildItem } from '../testing';
import { touch } from './touch';

afterEach(() => {
  // Or the next test would begin with the second half of a double tap.
  testClock.advance(1000);
  for (const layer of [Root.inst, LayerHost.inst.window as unknown as Component]) layer.removeChildren(true);
});

/** The events that reach the objects, as "name:event". */
function record(...objects: KitObject[]): string[] {
  // The array is handed out empty and grows as events arrive, so it has to be read after the
  // touches.
  const seen: string[] = [];
  for (const object of objects) {
    for (const event of ['touchBegin', 'touchEnd', 'click']) {
      object.on(event, () => seen.push(`${object.name}:${event}`));
    }
  }
  return seen;
}

test('a click climbs to the parents until a listener stops it', () => {
  const row = Root.inst.addChild(buildItem({ children: [{ name: 'buy', is: 'test/button', at: [0, 0] }] }));
  row.name = 'row';
  const buy = row.child('buy') as Button;
  const clicks: string[] = [];
  row.on('click', press => clicks.push(`row from ${press.target.name}`));
  buy.on('click', () => clicks.push('buy'));
  touch.tap(buy);
  expect(clicks).toEqual(['buy', 'row from buy']);

  // The first listener of the same button still runs, hence one more "buy", but the row hears
  // nothing. The click from code arrives although the button cannot be touched.
  buy.on('click', press => press.stop());
  buy.touchable = false;
  buy.click();
  expect(clicks).toEqual(['buy', 'row from buy', 'buy']);
  testClock.advance(1000);
  // Now a finger goes through the untouchable button, and the row itself becomes the target.
  touch.tap(buy);
  expect(clicks.at(-1)).toBe('row from row');
});

test('the end of a touch comes to whom it began on, a click only without having left', () => {
  const button = Root.inst.addChild(new Button());
  button.name = 'b';
  button.setSize(50, 50);
  const seen = record(button);
  touch.begin(1, 10, 10);
  touch.move(1, 300, 300);
  touch.end(1);
  touch.begin(1, 10, 10);
  // A canceled finger still ends its touch, so the button is not left pressed, but no click
  // follows. The later end of the same finger adds nothing.
  touch.cancel(1);
  touch.end(1);
  expect(seen).toEqual(['b:touchBegin', 'b:touchEnd', 'b:touchBegin', 'b:touchEnd']);
});

test('the ground of a panel keeps taps from the close background, captions do not keep them from a button', () => {
  const screen = Root.inst.addChild(
    buildItem({
      size: [400, 400],
      children: [
        { name: 'close', is: 'test/empty', at: [0, 0, 400, 400], solid: true },
        { is: 'graph', at: [100, 100, 200, 200] },
        { name: 'button', is: 'test/button', at: [120, 120] },
        { is: 'text', at: [100, 100, 200, 60], text: '确定' },
        { is: 'graph', at: [100, 100, 200, 200], touch: false },
      ],
    }),
  );
  const closed: number[] = [];
  screen.child('close')?.on('click', press => closed.push(press.x));
  const tapAt = (x: number) => {
    touch.begin(1, x, x);
    touch.end(1);
  };
  tapAt(50);
  // At 250 the tap lands on the graph from 100 to 300, which lies over the close background and
  // keeps the tap to itself.
  tapAt(250);
  expect(closed).toEqual([50]);
  const button = screen.child('button') as Button;
  // The text and the last graph both lie over the button; neither the caption nor the untouchable
  // graph takes the tap.
  expect(touch.tap(button)).toBe(button);
});

test.each([
  ['visible', false],
  ['hidden', true],
  ['touchable', false],
  ['alpha', 0],
] as const)('%s = %s decides who is touched', (property, value) => {
  const behind = Root.inst.addChild(new Button());
  const front = Root.inst.addChild(new Button());
  for (const button of [behind, front]) button.setSize(50, 50);
  Object.assign(front, { [property]: value });
  // The tap is aimed at the place of the front button and gives back the one that was hit. Full
  // transparency alone does not let it through to the button behind.
  expect(touch.tap(front)).toBe(property === 'alpha' ? front : behind);
});

test('scrolling takes the click away and lets the button spring back', () => {
  const panel = Root.inst.addChild(
    buildItem({
      size: [200, 200],
      scroll: 'v',
      children: [
        { name: 'button', is: 'test/button', at: [0, 0, 200, 40] },
        { is: 'graph', at: [0, 0, 200, 1000], touch: false },
      ],
    }),
  );
  const button = panel.child('button') as Button;
  const look = button.controller('button');
  const seen = record(button);
  touch.begin(1, 20, 20);
  // 20 across and 2 down is no scrolling for a panel that moves vertically, so the button stays on
  // its pressed page 1. The next move, 40 below the start, begins the scrolling and brings back
  // page 0.
  touch.move(1, 40, 22);
  expect([look?.selectedIndex, panel.scroll?.dragging]).toEqual([1, false]);
  touch.move(1, 40, 60);
  expect([look?.selectedIndex, panel.scroll?.dragging]).toEqual([0, true]);
  touch.end(1);
  expect(seen).toEqual([':touchBegin', ':touchEnd'].map(event => `button${event}`));
});

test('a finger scrolls at once what its last tap has brought under it', () => {
  const panel = Root.inst.addChild(
    buildItem({
      size: [200, 200],
      scroll: 'v',
      children: [{ name: 'button', is: 'test/button', at: [0, 0, 200, 1000] }],
    }),
  );
  const seen = record(panel.child('button') as Button);
  const cover = Root.inst.addChild(new Button());
  cover.setSize(200, 200);
  cover.on('click', () => cover.removeFromParent());
  touch.tap(cover);
  // 150 ms is too soon for a press on what the cover has uncovered, so the button hears nothing at
  // all, yet the panel can be scrolled.
  testClock.advance(150);
  touch.begin(1, 100, 100);
  touch.move(1, 100, 80);
  touch.move(1, 100, 40);
  // The first move of 20 only starts the scrolling; the way from 80 to 40 is what counts.
  expect(panel.scroll?.y).toBe(40);
  touch.end(1);
  expect(seen).toEqual([]);
});

test('a press outside a pop-up closes it and goes on to what it hits', () => {
  const below = Root.inst.addChild(new Button());
  below.setSize(400, 400);
  const popup = new Window();
  popup.popup = true;
  popup.setSize(50, 50);
  popup.setPosition(100, 100);
  LayerHost.inst.window.showWindow(popup);
  const seen: unknown[] = [];
  popup.on('outside', () => seen.push('outside'));
  below.on('click', press => seen.push(press.outside));
  // A tap on the pop-up itself is not outside and leaves no entry. The press at 10, 10 tells the
  // pop-up first and then reaches the button with its outside flag set, which ComboBox relies on.
  touch.tap(popup);
  touch.begin(1, 10, 10);
  touch.end(1);
  expect(seen).toEqual(['outside', true]);
});

test('nobody presses what his own tap has brought under the finger, until he taps less hastily', () => {
  const below = Root.inst.addChild(new Button());
  const opener = Root.inst.addChild(new Button());
  for (const button of [below, opener]) button.setSize(100, 100);
  opener.on('click', () => opener.removeFromParent());
  let clicks = 0;
  below.on('click', () => clicks++);
  const clicksAfter = (pause: number, x = 50) => {
    testClock.advance(pause);
    touch.begin(1, x, 50);
    touch.end(1);
    return clicks;
  };
  // The calls run from left to right and each gives the running count. The first tap removes the
  // opener. The others are swallowed even 650 ms later, because the short pauses between them keep
  // the wait going.
  expect([clicksAfter(0), clicksAfter(200), clicksAfter(200), clicksAfter(250, 60)]).toEqual([0, 0, 0, 0]);
  // Further away he has aimed anew.
  expect([clicksAfter(100, 95), clicksAfter(500)]).toEqual([1, 2]);
  Root.inst.addChild(opener);
  // The opener is on top again and takes the first tap. 330 ms after it a tap is still swallowed;
  // after another 330 ms one counts.
  expect([clicksAfter(500), clicksAfter(330), clicksAfter(330)]).toEqual([2, 2, 3]);
});

test('a finger that came down before the screen changed does not press what is there now', () => {
  const below = Root.inst.addChild(new Button());
  const opener = Root.inst.addChild(new Button());
  for (const button of [below, opener]) button.setSize(50, 50);
  const seen = record(below);
  touch.tap(opener);
  // The finger lands on the opener, which is gone before it is lifted. The button below gets
  // neither the end of this touch nor anything of the hasty tap that follows.
  touch.begin(1, 25, 25);
  opener.removeFromParent();
  touch.end(1);
  touch.tap(below);
  expect(seen).toEqual([]);
});

test('of two buttons that stay, each takes its taps; of two fingers, only the first that is lifted counts', () => {
  const buttons = [0, 25].map(x => {
    const button = Root.inst.addChild(new Button());
    button.setSize(20, 50);
    button.setPosition(x, 0);
    return button;
  });
  const clicks: unknown[] = [];
  for (const [index, button] of buttons.entries())
    button.on('click', ({ again }) => clicks.push([index, again]));
  // No time passes between these taps, yet all of them click, as nothing on the screen has
  // changed. Only the third follows a tap on the same button, so it alone is a second half; the
  // fourth comes back after another button and starts anew.
  for (const index of [0, 1, 1, 0]) touch.tap(buttons[index]);
  expect(clicks.splice(0)).toEqual([
    [0, false],
    [1, false],
    [1, true],
    [0, false],
  ]);
  testClock.advance(1000);
  touch.begin(1, 10, 10);
  touch.begin(2, 35, 10);
  // Finger 2 is lifted first and clicks the second button; lifting finger 1 afterwards clicks
  // nothing.
  touch.end(2);
  touch.end(1);
  expect(clicks).toEqual([[1, false]]);
});

// The controller's two pages are what the scrolling test reads as released, 0, and pressed, 1.
addItems({ button: { base: 'button', size: [40, 40], controllers: { button: 2 } }, empty: {} });
