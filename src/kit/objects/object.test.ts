/*
 * Checks rules of `KitObject` that callers lean on: how `emit` copes with listeners that change
 * during the call, how limits and pivots turn into size and place, and what remains after
 * `dispose`. The first three tests use a lone object; the last builds a screen under `Root`, lets
 * a tap destroy it, then calls into the remains.
 */
import '../headless';
import { expect, test } from 'vitest';
import type { Button } from '../controls/button';
import { touch } from '../input/touch';
import { addItems, buildItem } from '../testing';
import { Component } from './component';
import { Graph } from './graph';
import { KitObject } from './object';
import { Root } from './root';

test('listeners run in order, once each, and not after they have been removed', () => {
  const object = new KitObject();
  const owner = {};
  const seen: string[] = [];
  const second = () => seen.push('second');
  const first = () => {
    seen.push('first');
    // `emit` asks whether an entry is still live before calling it, so `second` is skipped
    // although it was listed when the event began.
    object.off('ring', second);
    object.on('ring', () => seen.push('added'));
  };
  object.on('ring', first, owner);
  object.on('ring', first, owner);
  object.on('ring', second);
  object.emit('ring');
  expect(seen).toEqual(['first']);
  object.off('ring');
  object.emit('ring');
  expect(seen).toEqual(['first']);
});

test('a size within its limits is announced once, inside the assignment', () => {
  const object = new KitObject();
  const seen: number[] = [];
  object.on('resize', () => seen.push(object.width));
  object.maxWidth = 80;
  object.width = 100;
  // Limited to 80 again, which equals the present width, so `setSize` returns before "resize".
  object.width = 90;
  object.width = 40;
  expect(seen).toEqual([80, 40]);
});

// Row one puts the node at (60, 40), the box's centre, so mirroring leaves the corner alone. As
// anchor, the node stays at (10, 20) and the corner is 10 - 50, 20 - 20. Without a pivot,
// mirroring turns 10..110 into -90..10.
test.each([
  { pivot: [0.5, 0.5, false], drawn: [10, 20], mirrored: [10, 20] },
  { pivot: [0.5, 0.5, true], drawn: [-40, 0], mirrored: [-40, 0] },
  { pivot: [0, 0, false], drawn: [10, 20], mirrored: [-90, 20] },
] as const)('a pivot of $pivot draws the box from $drawn on', ({ pivot, drawn, mirrored }) => {
  const object = new Graph();
  object.setSize(100, 40);
  object.setPosition(10, 20);
  object.setPivot(pivot[0], pivot[1], pivot[2]);
  const corner = () => {
    const { x, y } = object.node.getBounds();
    return [Math.round(x), Math.round(y)];
  };
  expect(corner()).toEqual(drawn);
  object.scaleX = -1;
  expect([corner(), object.x]).toEqual([mirrored, 10]);
});

test('an object may be disposed by its own click, and ignores everything afterwards', () => {
  addItems({ lamp: { base: 'button', size: [40, 40], controllers: { button: 2 } } });
  const screen = Root.inst.addChild(
    buildItem({
      controllers: { page: 2 },
      transitions: { open: { steps: [{ for: 1, xy: [null, [5, 5]] }] } },
      children: [
        { name: 'lamp', is: 'test/lamp', at: [0, 0], link: 'page=1' },
        { is: 'graph', at: [0, 0, 10, 10], on: { 'page=1': { color: '#ff0000' } } },
      ],
    }),
  );
  const mounted = new Component();
  // Mounted by its node alone, so `hold` never lists it; disposal has to reach it all the same.
  screen.node.addChild(mounted.node);
  const lamp = screen.child<Button>('lamp') as Button;
  const [page] = screen.controllers;
  const seen: string[] = [];
  lamp.on('click', () => {
    seen.push('click');
    screen.dispose();
  });
  lamp.on('click', () => seen.push('later listener'));
  screen.on('click', () => seen.push('climbed'));
  // Disposing the screen disposes the lamp too, so its second listener and the climb to the screen
  // find nothing to call.
  touch.tap(lamp);
  expect([seen, mounted.disposed, Root.inst.children]).toEqual([['click'], true, []]);

  for (const object of [screen, lamp]) {
    object.setSize(1, 1);
    object.setPosition(1, 1);
    object.setScale(2);
    object.setPivot(1, 1);
    Object.assign(object, {
      alpha: 0,
      rotation: 9,
      visible: false,
      grayed: true,
      selected: true,
      title: 'a',
    });
    object.addChild(new Component());
    object.click();
    object.dispose();
  }
  if (page) page.selectedIndex = 0;
  // A transition of a disposed screen still reports its end, as not finished.
  screen.transition('open')?.play(1, finished => seen.push(`finished: ${finished}`));
  expect(seen).toEqual(['click', 'finished: false']);
});
