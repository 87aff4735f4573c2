/*
 * Checks how the layers are fitted to a screen and how windows behave on a layer. The tests share
 * one root and the layers in LayerHost, so each takes away the listeners, windows or views it has
 * added, and the hook below restores orientation and size. The places expected of windows count on
 * that start of 480 x 800.
 */
import '../headless';
import { afterEach, expect, test } from 'vitest';
import { LayerHost } from '../../framework/layers';
import { buildItem } from '../testing';
import type { Layer } from './layer';
import { Root } from './root';
import { Window } from './window';

afterEach(() => {
  // Setting the orientation refits nothing by itself; fit() reads it, so it has to be set first.
  Root.orientation = 'VERTICAL';
  Root.inst.fit(480, 800);
});

// Vertical screens are filled up to a width / height of 0.6; 480 / 853 is 0.56. For 960 x 1200 it
// is 0.8, so the scale is min(960 / 480, 1200 / 800) = 1.5 and x is (960 - 480 * 1.5) / 2 = 120.
// In layer units the screen is then 960 / 1.5 = 640 wide, and the modal layer starts at (480 -
// 640) / 2 = -80.
test.each([
  // 1080 x 1920 and 1536 x 2048 pixels, as the view shows them.
  { turned: 'VERTICAL', screen: [480, 800], root: [480, 800], scale: 1, x: 0, modal: [0, 0, 480, 800] },
  { turned: 'VERTICAL', screen: [480, 853], root: [480, 853], scale: 1, x: 0, modal: [0, 0, 480, 853] },
  { turned: 'VERTICAL', screen: [600, 800], root: [480, 800], scale: 1, x: 60, modal: [-60, 0, 600, 800] },
  {
    turned: 'VERTICAL',
    screen: [960, 1200],
    root: [480, 800],
    scale: 1.5,
    x: 120,
    modal: [-80, 0, 640, 800],
  },
  { turned: 'HORIZONTAL', screen: [800, 480], root: [800, 480], scale: 1, x: 0, modal: [0, 0, 800, 480] },
  { turned: 'HORIZONTAL', screen: [480, 900], root: [480, 800], scale: 1, x: 0, modal: [0, -50, 480, 900] },
] as const)(
  '$turned, a screen of $screen gives a root of $root',
  ({ turned, screen, root, scale, x, modal }) => {
    const seen: string[] = [];
    Root.inst.node.once('root-change-size', () => seen.push('root-change-size'));
    // The array serves as log and as owner of the listener, so removeOwner(seen) can take the
    // listener off again.
    LayerHost.inst.addEventListener('resize', () => seen.push('resize'), seen);
    Root.orientation = turned;
    Root.inst.fit(screen[0], screen[1]);
    LayerHost.inst.removeOwner(seen);
    for (const layer of [Root.inst, LayerHost.inst.top as unknown as Layer]) {
      expect([layer.width, layer.height]).toEqual(root);
      expect([layer.node.scale.x, layer.node.x, layer.node.y]).toEqual([scale, x, 0]);
      const { modalLayer } = layer;
      expect([modalLayer.x, modalLayer.y, modalLayer.width, modalLayer.height]).toEqual(modal);
    }
    expect([LayerHost.inst.screenWidth, LayerHost.inst.screenHeight]).toEqual(modal.slice(2));
    expect([Root.contentScaleFactor, seen]).toEqual([scale, ['root-change-size', 'resize']]);
  },
);

function window(modal: boolean): Window {
  const made = new Window();
  made.setSize(200, 100);
  made.modal = modal;
  return made;
}

test('the modal layer lies under the topmost modal window that is drawn', () => {
  const layer = LayerHost.inst.window as unknown as Layer;
  const under = () => layer.childAt(layer.childIndex(layer.modalLayer) + 1);
  const [first, second, plain] = [window(true), window(true), window(false)];
  for (const shown of [first, second, plain]) layer.showWindow(shown);
  expect([under(), layer.childIndex(layer.modalLayer)]).toEqual([second, 1]);

  // Hidden this way the window remains a child of the layer but no longer counts as drawn, so the
  // modal layer drops below the next modal window.
  second.hide(false);
  expect([under(), second.parent]).toEqual([first, layer]);
  layer.showWindow(second);
  expect([under(), layer.childAt(3)]).toEqual([second, second]);
  first.requestFocus();
  expect(under()).toBe(first);
  first.dispose();
  expect(under()).toBe(second);
  second.modal = false;
  expect(layer.hasModal).toBe(false);
  second.modal = true;
  layer.hideWindow(second);
  expect([layer.hasModal, second.parent]).toEqual([false, null]);
  layer.showWindow(second);
  // Emptying the layer must leave it able to put a modal layer under the next modal window.
  layer.removeChildren(true);
  layer.showWindow(window(true));
  expect(layer.hasModal).toBe(true);
  layer.removeChildren(true);
});

test('a centred window stays centred until it is moved', () => {
  const layer = LayerHost.inst.window as unknown as Layer;
  const shown = window(false);
  shown.center();
  layer.showWindow(shown);
  expect([shown.x, shown.y]).toEqual([140, 350]);
  // On a layer 900 high, a window 200 high is centred at (900 - 200) / 2 = 350, the same y that a
  // height of 100 gave on 800.
  shown.height = 200;
  Root.inst.fit(480, 900);
  expect([shown.x, shown.y]).toEqual([140, 350]);
  layer.hideWindow(shown);
  shown.height = 300;
  layer.showWindow(shown);
  expect([shown.x, shown.y]).toEqual([140, 300]);
  // The window is now elsewhere than centring put it, which ends the centring, so the next change
  // of height leaves it at 0, 0.
  shown.setPosition(0, 0);
  shown.height = 100;
  expect([shown.x, shown.y]).toEqual([0, 0]);
  shown.dispose();
});

test('a full view takes the size of its layer', () => {
  const view = Root.inst.addChild(buildItem({ base: 'view', size: [480, 800], full: true }));
  Root.inst.fit(480, 853);
  expect([view.width, view.height]).toEqual([480, 853]);
  view.dispose();
});
