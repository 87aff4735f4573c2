/*
 * Runs the loading scene on a test clock with a mocked loader of the logic, and looks at the parts
 * on the stage by their labels. The scene is reached as the game reaches it, through the functions
 * it puts on `gameLogic()`.
 */
import '../kit/headless';
import { beforeEach, expect, test, vi } from 'vitest';
import { addComponent } from '../engine/component';
import { gameLogic } from '../engine/host';
import { stage } from '../engine/stage';
import { runFrames } from '../engine/testing';
import { Logger, LogLevel } from '../framework/logger';
import { testClock } from '../framework/testing';
import { LoadingScene } from './loading_scene';
import type { ProgressBar } from './progress_bar';

/**
 * Hoisted because `vi.mock` is moved above the imports, and its factory needs this mock by then.
 */
const { loadLogic } = vi.hoisted(() => ({ loadLogic: vi.fn() }));
vi.mock('#logic', () => ({ loadLogic }));

const part = (label: string) => stage.loading.getChildByLabel(label, true) as never;

beforeEach(() => {
  Logger.level = LogLevel.NONE;
  globalThis.GameLogic = undefined;
  // Parts of an earlier scene would otherwise be found first by their labels.
  stage.loading.removeChildren();
  loadLogic.mockReset().mockResolvedValue(undefined);
});

test.each([
  [0.5, undefined, 0.5, '50%'],
  ['0.46', '更新资源', 0.46, '更新资源'],
  ['1.00', '完成', 0, '完成'],
  [0, undefined, 0, ''],
])('progress %s with the text %s', (fraction, text, value, words) => {
  // Nothing is awaited in this test: once the mocked load resolves, `startGame` would write over
  // the progress under test.
  addComponent(stage.loading, LoadingScene);
  gameLogic().updateLoadingProgress?.(fraction, text);
  const bar: ProgressBar = part('bar');
  expect([bar.value, bar.alpha]).toEqual([value, value > 0 ? 1 : 0]);
  expect(part('updateText')).toHaveProperty('text', words);
});

test('starts the game when its code has come, passes it the frames, and goes when told', async () => {
  const entry = vi.fn();
  const update = vi.fn();
  // Sets `entry` during the load, since the scene looks for it only afterwards.
  loadLogic.mockImplementation(async () => void Object.assign(gameLogic(), { entry, update }));
  addComponent(stage.loading, LoadingScene);
  await runFrames(testClock, 0.1, 0.02);
  expect(entry).toHaveBeenCalledOnce();
  expect(update).toHaveBeenLastCalledWith(0.02);
  gameLogic().destroyLoading?.();
  // Late calls from the game must do nothing once the display is gone.
  gameLogic().updateLoadingProgress?.(0.5);
  gameLogic().updateLoadingHint?.('late');
  expect([part('bar'), part('logo_name'), gameLogic().getLogoNode?.()]).toEqual([null, null, undefined]);
});

test('tells the player when the code of the game does not come', async () => {
  loadLogic.mockRejectedValue(new Error('offline'));
  addComponent(stage.loading, LoadingScene);
  await runFrames(testClock, 0.1);
  expect(part('updateText')).toHaveProperty('text', '插件加载失败');
});
