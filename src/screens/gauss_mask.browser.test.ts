/*
 * Opens modal windows in a real browser and reads back the drawn pixels, to check when GaussMask
 * puts its dark picture behind them and when it takes it away. All tests share one stage, whose
 * root holds nothing but a red ground; `Root.inst.hidden` tells that the picture stands in for it.
 * Showing waits for the shader, so the tests poll for that flag before they look at colours.
 */
import { afterEach, beforeAll, beforeEach, expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { stage, view } from '../engine/stage';
import { runFrames, settle } from '../engine/testing';
import { setClock } from '../framework/clock';
import { LayerHost } from '../framework/layers';
import { testClock } from '../framework/testing';
import { Graph } from '../kit/objects/graph';
import { Root } from '../kit/objects/root';
import { settings } from '../kit/settings';
import { startKit } from '../kit/start';
import { BaseWindow } from './base_window';
import { GaussMask } from './gauss_mask';

const red = [255, 0, 0];
/**
 * The resting brightness of 0.5 makes 255 into 127.5, here rounded up.
 */
const darkRed = [128, 0, 0];

let open: BaseWindow[] = [];

function openWindow(layer = LayerHost.inst.window): BaseWindow {
  const window = new BaseWindow();
  window.modal = true;
  open.push(window);
  layer.showWindow(window);
  return window;
}

/** The colour that the player sees at a place, in design units. */
function colorAt(x: number, y: number): number[] {
  const texture = stage.snapshot(stage.app.stage, view.visibleWidth, view.visibleHeight);
  const { resolution } = texture.source;
  const { pixels, width } = stage.app.renderer.extract.pixels({ target: texture, resolution });
  texture.destroy(true);
  // Pixels lie row by row with four bytes each: at resolution 1 and width 480, (240, 400) begins
  // at (400 * 480 + 240) * 4 = 768960.
  const at = (Math.floor(y * resolution) * width + Math.floor(x * resolution)) * 4;
  return [...pixels.slice(at, at + 3)];
}

/**
 * A precision of -0.7 allows a difference below 10 ** 0.7 / 2, about 2.5 steps of colour, for the
 * rounding in the shader.
 */
const close = (color: number[]) => color.map(part => expect.closeTo(part, -0.7));

beforeAll(async () => {
  setClock(testClock);
  await page.viewport(480, 800);
  await stage.init();
  stage.app.ticker.stop();
  // Otherwise the windows' own layer could darken the ground too, and the colours would not tell
  // of the picture alone.
  settings.modalLayerAlpha = 0;
  startKit();
  BaseWindow.backdrop = GaussMask.inst;
  const ground = Root.inst.addChild(new Graph());
  ground.draw('rect');
  ground.color = 0xff0000;
  ground.setSize(2000, 2000);
  ground.setPosition(-500, -500);
});

beforeEach(() => {
  open = [];
});

afterEach(() => {
  for (const window of open) window.dispose();
});

test('a window has the darkened picture of the views behind it, and the views come back', async () => {
  expect(colorAt(240, 400)).toEqual(red);
  const window = openWindow();
  await expect.poll(() => Root.inst.hidden).toBe(true);
  expect([colorAt(240, 400), colorAt(2, 798)]).toEqual([close(darkRed), close(darkRed)]);
  // The last step of the fade has brightness 1 and blur 0, so the picture looks just like the
  // ground.
  await settle(GaussMask.inst.tweenTransparent());
  expect(colorAt(240, 400)).toEqual(red);
  await settle(window.close());
  expect([Root.inst.hidden, colorAt(240, 400)]).toEqual([false, red]);
});

test('a window that opens while the last one fades has a dark picture', async () => {
  const leaving = openWindow();
  await expect.poll(() => Root.inst.hidden).toBe(true);
  // Begun before the second window opens, as with two holders there would be no fade at all.
  const fading = GaussMask.inst.tweenTransparent();
  openWindow();
  leaving.hide();
  await settle(fading);
  expect(colorAt(240, 400)).toEqual(close(darkRed));
});

test('the topmost of several windows darkens the others', () => {
  const layers = [LayerHost.inst.window, LayerHost.inst.top];
  const darkness = () => layers.map(({ modalLayer }) => Math.round(255 * modalLayer.alpha));
  const windows = [openWindow()];
  expect(darkness()).toEqual([0, 0]);
  windows.push(openWindow());
  expect(darkness()).toEqual([119, 0]);
  windows.push(openWindow(LayerHost.inst.top));
  expect(darkness()).toEqual([0, 119]);
  windows.pop()?.hide();
  expect(darkness()).toEqual([119, 0]);
  windows.pop()?.hide();
  expect(darkness()).toEqual([0, 0]);
  // It need not be modal to be darkened: any window that is not hidden counts as lying below.
  windows[0].modal = false;
  openWindow(LayerHost.inst.top);
  expect(darkness()).toEqual([0, 119]);
});

test('on another screen size a new picture is taken', async () => {
  openWindow();
  await page.viewport(768, 1024);
  await expect.poll(() => view.visibleWidth).toBe(600);
  // 598 lies beyond the old width of 480, so only a new picture can be dark there.
  await expect.poll(() => colorAt(598, 798)).toEqual(close(darkRed));
  await page.viewport(480, 800);
  await expect.poll(() => view.visibleWidth).toBe(480);
});

test('a window that closes at once, or goes without a word, leaves no picture', async () => {
  const brief = openWindow();
  await brief.close();
  await runFrames(testClock, 0.1);
  expect(Root.inst.hidden).toBe(false);
  // No window belongs to this call, so nobody will hide the picture; the guard, which looks every
  // 500 ms, finds no modal window and removes it.
  void GaussMask.inst.show();
  await runFrames(testClock, 0.1);
  expect(Root.inst.hidden).toBe(true);
  await runFrames(testClock, 0.5);
  expect([Root.inst.hidden, colorAt(240, 400)]).toEqual([false, red]);
});
