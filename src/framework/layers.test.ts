/*
 * Checks that helper.fit sizes and centres objects on the visible screen, and that a resize sent
 * through LayerHost.inst repeats this until destroy. The fake objects record position and size in
 * box as x, y, width, height, so a whole fit can be compared at once.
 */
import { afterEach, expect, test } from 'vitest';
import { FitKind, LayerHost, ScreenHelper } from './layers';

const page = globalThis as { support?: { topMargin: number } };

afterEach(() => {
  page.support = undefined;
});

function fakeObject(anchor = 0) {
  return {
    parent: { width: 400, height: 600 },
    pivotX: anchor,
    pivotY: anchor,
    pivotIsAnchor: anchor > 0,
    box: [0, 0, 0, 0],
    setSize(width: number, height: number): void {
      this.box.splice(2, 2, width, height);
    },
    setPosition(x: number, y: number): void {
      this.box.splice(0, 2, x, y);
    },
  };
}

test('a background covers the screen around its window until the helper ends', () => {
  LayerHost.inst = new LayerHost();
  Object.assign(LayerHost.inst, { screenWidth: 480, screenHeight: 800 });
  page.support = { topMargin: 30 };
  const helper = new ScreenHelper({ on: () => {} });
  const [whole, centred, lower] = [fakeObject(), fakeObject(0.5), fakeObject()];
  helper.fit(whole);
  helper.fit(centred);
  helper.fit(lower, FitKind.ExactLessMargin);
  // The parent is 400 by 600, so x is (400 - 480) / 2 = -40 and y is (600 - 800) / 2 = -100. An
  // anchor of 0.5 adds half the screen, 240 and 400.
  expect(whole.box).toEqual([-40, -100, 480, 800]);
  expect(centred.box).toEqual([200, 300, 480, 800]);
  expect(lower.box).toEqual([-40, -70, 480, 770]);

  LayerHost.inst.screenWidth = 600;
  LayerHost.inst.dispatch('resize');
  expect(whole.box).toEqual([-100, -100, 600, 800]);
  helper.destroy();
  LayerHost.inst.screenWidth = 480;
  LayerHost.inst.dispatch('resize');
  expect(whole.box).toEqual([-100, -100, 600, 800]);
});
