import { Graphics, Sprite } from 'pixi.js';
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
  await expect.poll(() => logged.mock.calls.length).toBeGreaterThan(1);
  logged.mockRestore();
});

test('after a loss of the graphics memory, kept pictures are asked for anew', async () => {
  const place = stage.main.addChild(new Sprite());
  const takePicture = () => {
    place.texture = stage.snapshot(square(), 50, 50);
  };
  takePicture();
  view.onResize(takePicture, place);
  const memory = stage.app.canvas.getContext('webgl2')?.getExtension('WEBGL_lose_context');
  const lost = new Promise(resolve => stage.app.canvas.addEventListener('webglcontextlost', resolve));
  memory?.loseContext();
  await lost;
  // The page may ask for it back only after the event.
  setTimeout(() => memory?.restoreContext());
  await expect.poll(cornerColor).toBe('255,0,0,255');
});
