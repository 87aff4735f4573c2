/*
 * Checks that hiding a page or a mini-game reaches the listeners and keeps the timers going, and
 * that key presses become codes. One scenario runs for both places, which differ only in how they
 * are hidden. The hidden state and the timer service are shared by all tests, so each test has to
 * leave them as it found them.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { testClock } from '../framework/testing';
import { TimerService } from '../framework/timers';
import { createFakeMiniGame } from './fakes';
import { host } from './host';
import { createMiniGameHost } from './hosts/minigame_api';
import { KeyCode, keys, lifecycle } from './lifecycle';

beforeEach(() => {
  vi.useFakeTimers();
});

afterEach(() => {
  lifecycle.setHidden(false);
  host.miniGame = null;
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const page = Object.assign(new EventTarget(), { hidden: false });
const game = createFakeMiniGame();

function hidePage(hidden: boolean): void {
  // Set before the event, because the listener reads `document.hidden` when it is called.
  page.hidden = hidden;
  page.dispatchEvent(new Event('visibilitychange'));
}

test.each([
  { place: 'page', miniGame: null, hide: hidePage },
  {
    place: 'mini-game',
    miniGame: createMiniGameHost(game.api),
    hide: (hidden: boolean) => game.emit(hidden ? 'onHide' : 'onShow'),
  },
])('a hidden $place tells it, and its timers go on once a second', ({ miniGame, hide }) => {
  vi.stubGlobal('document', page);
  host.miniGame = miniGame;
  const changes: string[] = [];
  const owner = {};
  lifecycle.onHide(() => changes.push('hide'), owner);
  lifecycle.onShow(() => changes.push('show'), owner);
  const ping = vi.fn();
  TimerService.inst.add(1000, -1, ping, owner);
  const wait = (seconds: number) => {
    // Each round moves the test clock by a second and then lets the interval set by `watch` fire.
    for (let i = 0; i < seconds; i++) {
      testClock.advance(1000);
      vi.advanceTimersByTime(1000);
    }
  };

  // Comes after the stubs, since `watch` decides here whether it follows the page or the
  // mini-game.
  lifecycle.watch();
  // While the game is visible the interval updates nothing, and no frames run here, so the count
  // stays at 0. Hidden, three seconds give three pings.
  wait(3);
  expect(ping).not.toHaveBeenCalled();

  hide(true);
  expect(lifecycle.hidden).toBe(true);
  wait(3);
  expect(ping).toHaveBeenCalledTimes(3);

  hide(false);
  expect(lifecycle.hidden).toBe(false);
  wait(3);
  expect(ping).toHaveBeenCalledTimes(3);
  expect(changes).toEqual(['hide', 'show']);
  TimerService.inst.removeOwner(owner);
});

test('keys count once while they are held, and the app sends its back key by name', () => {
  const page = new EventTarget();
  // `keys.onDown` listens on the global object, which is led to this target.
  vi.stubGlobal('addEventListener', page.addEventListener.bind(page));
  const codes: number[] = [];
  keys.onDown(code => codes.push(code));
  const press = (key: string, keyCode: number, repeat = false) =>
    page.dispatchEvent(Object.assign(new Event('keydown'), { key, keyCode, repeat }));
  // The first press gives 37, the repeat is skipped, and "GoBack" gives 1000 in spite of its key
  // code 0.
  press('ArrowLeft', 37);
  press('ArrowLeft', 37, true);
  press('GoBack', 0);
  expect(codes).toEqual([KeyCode.LEFT, KeyCode.BACK]);
});
