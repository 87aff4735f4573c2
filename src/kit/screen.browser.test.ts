/*
 * Checks in a real browser what the kit puts on the screen, by reading pixels back from snapshots
 * or by counting the sprites under a text's node. The setup brings up the one stage and root that
 * the tests share. Each test adds its objects to the root; those that come before the last dispose
 * of theirs, so that nothing covers the colours read later.
 */
import { beforeAll, expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { stage, view } from '../engine/stage';
import type { Button } from './controls/button';
import { Component } from './objects/component';
import { Root } from './objects/root';
import { factory } from './packages/factory';
import type { Child } from './packages/format';
import { packages } from './packages/packages';
import { startKit } from './start';
import { TextField } from './text/text';

beforeAll(async () => {
  await page.viewport(480, 800);
  await stage.init();
  // With the ticker stopped, frames come from the tests' own render calls, so a test decides what
  // happens between two of them.
  stage.app.ticker.stop();
  startKit();
  Root.inst.playSoundHandler = () => {};
});

/** The colour at a place of the screen, "#rrggbb". */
function colorAt(x: number, y: number): string {
  const texture = stage.snapshot(stage.main, view.visibleWidth, view.visibleHeight);
  const { resolution } = texture.source;
  const { pixels, width } = stage.app.renderer.extract.pixels({ target: texture, resolution });
  texture.destroy(true);
  // Four bytes a pixel, row after row: at resolution 2 and a row of 960 pixels, the place (10, 10)
  // is pixel 20 * 960 + 20 = 19220 and begins at byte 76880.
  const at = (Math.floor(y * resolution) * width + Math.floor(x * resolution)) * 4;
  return `#${[...pixels.slice(at, at + 3)].map(part => part.toString(16).padStart(2, '0')).join('')}`;
}

test('a text shows its colour, also after a change', () => {
  const text = Object.assign(new TextField(), { fontSize: 60, text: 'M', color: 0x00ff00 });
  text.setSize(80, 80);
  Root.inst.addChild(text);
  const strongest = () => {
    const texture = stage.snapshot(text.node, 80, 80);
    const { pixels } = stage.app.renderer.extract.pixels({ target: texture });
    texture.destroy(true);
    // The edges of a letter are blended, so the greatest value of each channel stands for its full
    // colour.
    return [0, 1, 2].map(channel => Math.max(...pixels.filter((_, index) => index % 4 === channel)));
  };
  expect(strongest()).toEqual([0, 255, 0]);
  // Depending on how the text was painted, this changes the tint of its sprites or has it painted
  // again; the next snapshot must show it in both cases.
  text.color = 0xff0000;
  expect(strongest()).toEqual([255, 0, 0]);
  text.dispose();
});

test('texts in a long list are painted as they scroll into view', () => {
  const line = (y: number): Child => ({ is: 'text', at: [0, y, 100, 100], text: 'M' });
  packages.add({
    package: 'long',
    id: 'long----',
    items: {
      page: { id: 'page', base: 'component', size: [100, 100], scroll: 'v', children: [line(0), line(900)] },
    },
  });
  // The second text begins 800 below the lower edge of the list, more than its own height of 100,
  // so it stays unpainted but goes on waiting for a frame.
  const list = Root.inst.addChild(factory.create<Component>('ui://long/page') as Component);
  const painted = () => list.children.map(text => text.node.children.length);
  stage.app.render();
  expect(painted()).toEqual([1, 0]);
  list.scroll?.setPosition(0, 900);
  stage.app.render();
  // The first text keeps its sprite after it has left the view.
  expect(painted()).toEqual([1, 1]);
  list.dispose();
});

test.each(['visible', 'hidden'] as const)(
  'a text that is kept from sight by `%s` costs the frames nothing, and is painted when it comes back',
  async veil => {
    const holder = Root.inst.addChild(new Component());
    const { node } = holder.addChild(Object.assign(new TextField(), { text: 'M' }));
    // The two properties have opposite defaults, so the test turns the present value round instead
    // of setting one.
    holder[veil] = !holder[veil];
    stage.app.render();
    // The text takes its render callback off in a microtask, which has to run before the check.
    await Promise.resolve();
    expect([node.children.length, node.onRender]).toEqual([0, null]);
    holder[veil] = !holder[veil];
    stage.app.render();
    expect(node.children.length).toBe(1);
    holder.dispose();
  },
);

test('a screen is drawn and answers a tap', async () => {
  // Must come before the factory is asked for the screen. Within the package the order is free:
  // "screen" names "cut", which stands after it.
  packages.add({
    package: 'small',
    id: 'small---',
    pictures: {
      plate: {
        shape: 'round 8',
        color: '#343144',
        line: '#5a5470 2',
        size: [40, 40],
        grid: [12, 12, 12, 12],
      },
    },
    items: {
      button: {
        id: 'button',
        base: 'button',
        size: [120, 40],
        controllers: { button: 2 },
        children: [
          { is: 'loader', at: [0, 0, 120, 40], rel: 'wh', icon: 'ui://small/plate' },
          {
            name: 'lamp',
            is: 'graph',
            at: [50, 10, 20, 20],
            color: '#ff0000',
            on: { 'button=1': { color: '#0000ff' } },
          },
        ],
      },
      screen: {
        id: 'screen',
        base: 'view',
        size: [480, 800],
        full: true,
        children: [
          { is: 'graph', at: [0, 0, 480, 800], rel: 'wh', color: '#23222e' },
          { name: 'chosen', is: 'small/button', at: [100, 100, 200, 60], mode: 'check' },
          { name: 'grey', is: 'small/button', at: [100, 200], gray: true },
          { name: 'cut', is: 'small/cut', at: [100, 300] },
        ],
      },
      cut: {
        id: 'cut',
        base: 'component',
        size: [50, 50],
        clip: true,
        children: [{ is: 'graph', at: [0, 0, 100, 100], color: '#ffffff' }],
      },
    },
  });
  const screen = Root.inst.addChild(factory.create<Component>('ui://small/screen') as Component);
  expect(colorAt(10, 10)).toBe('#23222e');
  // A stretched plate keeps its outline and its corners.
  expect([colorAt(101, 130), colorAt(110, 130), colorAt(100, 100)]).toEqual([
    '#5a5470',
    '#343144',
    '#23222e',
  ]);
  // The lamp has no relations, so it stays at (50, 10) in the stretched button too and covers 150
  // to 170 across, 110 to 130 down.
  expect([colorAt(160, 120), colorAt(160, 220)]).toEqual(['#ff0000', '#262626']);
  // The white graph would reach x 200, but its component is 50 wide and clips it at 150.
  expect([colorAt(120, 320), colorAt(160, 320)]).toEqual(['#ffffff', '#23222e']);

  // x 250 lies beyond the button's own width of 120 and is hit only because the button is
  // stretched to 200.
  await page.elementLocator(stage.app.canvas).click({ position: { x: 250, y: 130 } });
  expect(screen.child<Button>('chosen')?.selected).toBe(true);
  expect(colorAt(160, 120)).toBe('#0000ff');
});
