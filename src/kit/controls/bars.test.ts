/*
 * Builds progress bars, sliders and a combo box from small item descriptions and checks their
 * texts, positions and events. Expected lengths come from a bar that is 200 wide at full. Time is
 * moved by running frames on the test clock, and fingers are simulated through touch in stage
 * coordinates.
 */
import '../headless';
import { afterEach, expect, test } from 'vitest';
import { runFrames } from '../../engine/testing';
import { LayerHost } from '../../framework/layers';
import { testClock } from '../../framework/testing';
import { touch } from '../input/touch';
import type { Component } from '../objects/component';
import { Root } from '../objects/root';
import type { Item } from '../packages/format';
import type { Loader } from '../pictures/loader';
import { addItems, buildItem } from '../testing';
import type { TextField } from '../text/text';
import type { ComboBox } from './combo_box';
import { ProgressBar } from './progress_bar';
import type { Slider } from './slider';

// The number formatter is static and would otherwise write the titles of later tests too.
afterEach(() => {
  Root.inst.removeChildren(true);
  ProgressBar.wrapNumCb = null;
});

const barItem: Partial<Item> = {
  base: 'progress bar',
  size: [210, 20],
  children: [
    { name: 'bar_bg', is: 'loader', at: [5, 0, 200, 20] },
    { name: 'bar', is: 'loader', at: [5, 0, 200, 20] },
    { name: 'title', is: 'text', at: [0, 0, 210, 20] },
  ],
};

const title = (bar: Component) => bar.child<TextField>('title')?.text;

// The title drops the fraction while the length is rounded: 37.9 gives 37% but 75.8, so 76. The
// row with 29 matters because 0.29 × 100 falls just below 29 in floating point. A value of 50 out
// of 40 fills the bar yet keeps its text, 5 lies below the minimum and gives length 0, and an
// empty range gives 0% and not NaN.
test.each([
  ['percent', 0, 100, 37.9, '37%', 76],
  ['percent', 0, 100, 29, '29%', 58],
  ['value', 0, 2000, 1500.5, '1500', 150],
  ['valueMax', 0, 40, 50, '50 / 40', 200],
  ['max', 10, 30, 5, '30', 0],
  ['percent', 0, 0, 0, '0%', 0],
] as const)('shows %s of %d … %d at %d', (shows, min, max, value, text, length) => {
  const bar = buildItem<ProgressBar>({ ...barItem, shows, range: [min, max, value] });
  expect([title(bar), bar.child('bar')?.width]).toEqual([text, length]);
});

test('a reversed bar shrinks to its far end, a filled one is filled, and formatters write the title', () => {
  ProgressBar.wrapNumCb = value => `#${value}`;
  // A quarter of 200 is 50. The right end stays at 5 + 200 = 205, so the bar begins at 155.
  const bar = buildItem<ProgressBar>({ ...barItem, reverse: true, shows: 'valueMax', range: [0, 100, 25] });
  expect([bar.child('bar')?.x, bar.child('bar')?.width, title(bar)]).toEqual([155, 50, '#25 / #100']);
  // The bar's own formatter goes before the static one.
  bar.wrapValueCb = value => `${value}!`;
  expect(title(bar)).toBe('25! / 100!');
  // The bar grows with its parent: full length is now 400 and the right end 405, so a quarter is
  // 100 wide and begins at 305.
  bar.width = 410;
  expect([bar.child('bar')?.x, bar.child('bar')?.width]).toEqual([305, 100]);

  const [, line] = barItem.children ?? [];
  const filled = buildItem<ProgressBar>({ ...barItem, children: line ? [{ ...line, fill: 'right' }] : [] });
  // A filled picture keeps its full width and shows the share through fillAmount.
  expect([filled.child<Loader>('bar')?.fillAmount, filled.child('bar')?.width]).toEqual([0.5, 200]);
});

test('an animated value: the bar moves at once, the one behind it follows when the time is over', async () => {
  const bar = buildItem<ProgressBar>({ ...barItem, range: [0, 100, 80] });
  const lengths = () => [bar.child('bar')?.width, bar.child('bar_bg')?.width];
  // The value itself jumps to 30. Halfway from 80 the front bar stands at 55, which is 110 wide,
  // and the back bar waits at 160.
  bar.tweenValue(30, 0.5);
  expect(bar.value).toBe(30);
  await runFrames(testClock, 0.25);
  expect(lengths()).toEqual([110, 160]);
  // Starts from the 55 on display: after 0.4 of 0.5 seconds a fifth is left, 11, which is 22 wide.
  // The back bar still waits, as the first animation never ended.
  const second = bar.tweenValue(0, 0.5);
  await runFrames(testClock, 0.4);
  expect(lengths()).toEqual([22, 160]);
  await runFrames(testClock, 0.1);
  expect([lengths(), await second.done]).toEqual([[0, 0], true]);

  const third = bar.tweenValue(100, 1);
  await runFrames(testClock, 0.5);
  // Setting the value ends the animation: both bars jump to 20, and its promise gives false.
  bar.value = 10;
  expect([lengths(), await third.done]).toEqual([[20, 20], false]);
});

test('the player drags a slider by its grip or presses the bar; only the player causes "change"', () => {
  const slider = Root.inst.addChild(
    buildItem<Slider>({
      base: 'slider',
      size: [220, 40],
      range: [0, 10, 5],
      children: [
        { name: 'bar', is: 'graph', at: [10, 15, 200, 10] },
        { name: 'grip', is: 'graph', at: [0, 10, 20, 20], solid: true },
      ],
    }),
  );
  const grip = slider.child('grip');
  const changes: number[] = [];
  slider.on('change', () => changes.push(slider.value));
  expect(grip?.x).toBe(100);
  // The grip is taken at x 115 and dragged to 138, which is 23 further: 123 of 200 gives 6. Going
  // on to 900 stops at 10.
  touch.begin(1, 115, 20);
  touch.move(1, 134, 60);
  touch.move(1, 138, 60);
  touch.move(1, 900, 60);
  touch.end(1);
  // A press on the bar itself counts from its left end: (50 − 10) / 200 of 10 is 2.
  touch.begin(1, 50, 20);
  touch.end(1);
  // Set from code, the value stays 12 and fires no event, while the grip stops at the end of its
  // way.
  slider.value = 12;
  expect([changes, slider.value, grip?.x]).toEqual([[6, 10, 2], 12, 200]);
});

test('a combo box opens its list on its layer, takes the tapped entry and closes again', () => {
  addItems({
    entry: {
      base: 'button',
      size: [120, 30],
      children: [{ name: 'title', is: 'text', at: [0, 0, 120, 30] }],
    },
    drop: {
      size: [120, 300],
      grow: 'list',
      children: [{ name: 'list', is: 'list', at: [0, 0, 120, 300], cells: 'test/entry' }],
    },
  });
  const box = buildItem<ComboBox>({
    base: 'combo box',
    size: [120, 30],
    drop: 'test/drop',
    children: [{ name: 'title', is: 'text', at: [0, 0, 90, 30], input: 'text' }],
  });
  const layer = LayerHost.inst.window as unknown as Component;
  layer.addChild(box);
  box.setPosition(50, 740);
  box.items = ['甲', '乙', '丙'];
  box.values = ['a', 'b', 'c'];
  const seen: string[] = [];
  for (const event of ['open', 'change']) box.on(event, () => seen.push(event));
  box.selectedIndex = 2;
  expect([box.text, box.value, seen]).toEqual(['丙', 'c', []]);

  const pressArrow = () => {
    // The box spans x from 50 to 170 and its input field ends at 140, so 160 hits the box beside
    // the field.
    touch.begin(1, 160, 755);
    touch.end(1);
  };
  pressArrow();
  const { dropdown } = box;
  // The list shrinks from 300 to 3 × 30 = 90 and stands above the box, at 740 − 90 = 650.
  expect([dropdown.parent === layer, dropdown.x, dropdown.y]).toEqual([true, 50, 650]);
  touch.tap(dropdown.list.children[1] as Component);
  expect([box.text, box.value, dropdown.parent, seen]).toEqual(['乙', 'b', null, ['open', 'change']]);

  pressArrow();
  expect(dropdown.parent).toBe(layer);
  pressArrow();
  expect(dropdown.parent).toBe(null);

  box.child<TextField>('title')?.type('丁');
  // Typing changes the text but leaves the chosen entry as it was.
  expect([box.text, box.selectedIndex]).toEqual(['乙丁', 1]);
  layer.removeChildren(true);
});
