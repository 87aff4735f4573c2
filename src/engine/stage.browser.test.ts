/*
 * Runs the stage in a real browser and reads the drawn pixels back from its main layer, to see
 * that drawing survives a callback that throws and a WebGL context that is lost. One stage serves
 * the whole run, so the main layer is emptied after each test. Where a result needs further frames
 * it is polled for, not read once.
 */
import { Graphics, ImageSource, NoiseFilter, Sprite, Texture } from 'pixi.js';
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { Logger } from '../framework/logger';
import { stage, view } from './stage';

beforeAll(async () => {
  await page.viewport(480, 800);
  await stage.init();
});

afterEach(() => {
  for (const child of stage.main.removeChildren()) child.destroy();
});

function square(): Graphics {
  return new Graphics().rect(0, 0, 50, 50).fill('red');
}

function cornerColor(): string {
  return stage.app.renderer.extract.pixels(stage.main).pixels.slice(0, 4).join();
}

test('an error while drawing is logged, and the frames go on', async () => {
  const logged = vi.spyOn(Logger, 'error').mockImplementation(() => {});
  const broken = square();
  broken.onRender = () => {
    throw new Error('broken');
  };
  stage.main.addChild(broken);
  // One logged error could be the last thing that the ticker did. A second needs another frame
  // after the first error.
  await expect.poll(() => logged.mock.calls.length).toBeGreaterThan(1);
  logged.mockRestore();
});

/**
 * Each listener is set before the call that fires its event, so the event cannot be missed.
 * `meanwhile` runs when the context is gone already, and one more frame passes before it is
 * restored.
 */
async function loseGraphicsMemory(meanwhile?: () => void): Promise<void> {
  const { canvas } = stage.app;
  const memory = canvas.getContext('webgl2')?.getExtension('WEBGL_lose_context');
  const hears = (event: string) => new Promise(resolve => canvas.addEventListener(event, resolve));
  const lost = hears('webglcontextlost');
  memory?.loseContext();
  await lost;
  meanwhile?.();
  await new Promise(requestAnimationFrame);
  const restored = hears('webglcontextrestored');
  memory?.restoreContext();
  await restored;
}

test('after a loss of the graphics memory, all pictures come back, however many are shown', async () => {
  const resource = document.createElement('canvas');
  resource.width = resource.height = 1;
  const brush = resource.getContext('2d');
  if (brush) brush.fillStyle = 'red';
  brush?.fillRect(0, 0, 1, 1);
  // Each sprite has a source of its own, so 40 textures have to be sent again, more than the
  // renderer's 16 places.
  for (let x = 0; x < 40; x++) {
    stage.main.addChild(new Sprite(new Texture({ source: new ImageSource({ resource }) }))).x = x;
  }
  const redPixels = () => {
    const { pixels } = stage.app.renderer.extract.pixels({ target: stage.main, resolution: 1 });
    // Index 0, 4, 8 and so on are the red channel. Forty sprites, one pixel wide and side by side,
    // give 40 full values.
    return pixels.filter((value, index) => index % 4 === 0 && value === 255).length;
  };
  await expect.poll(redPixels).toBe(40);
  await loseGraphicsMemory();
  await expect.poll(redPixels).toBe(40);
});

test('after a loss of the graphics memory, kept pictures are asked for anew', async () => {
  const place = stage.main.addChild(new Sprite());
  const takePicture = () => {
    place.texture = stage.snapshot(square(), 50, 50);
  };
  takePicture();
  // The same event is dispatched when the context is restored, and replaces the picture whose
  // pixels were lost.
  view.onResize(takePicture, place);
  await loseGraphicsMemory();
  await expect.poll(cornerColor).toBe('255,0,0,255');
});

test('what is first drawn while the graphics memory is lost shows when it is back', async () => {
  const node = stage.main.addChild(square());
  await loseGraphicsMemory(() => {
    // Its shader has never been used before.
    node.filters = new NoiseFilter({ noise: 0 });
    stage.snapshot(node, 50, 50).destroy(true);
  });
  // No polling is needed: extracting draws the layer itself. Noise of 0 leaves the red as it was.
  expect(cornerColor()).toBe('255,0,0,255');
});
