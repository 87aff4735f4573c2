import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { testClock } from '../framework/testing';
import { TimerService } from '../framework/timers';
import { KeyCode, keys, lifecycle } from './lifecycle';

beforeEach(() => {
  vi.useFakeTimers();
});

afterEach(() => {
  lifecycle.setHidden(false);
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test('a hidden page tells it, and its timers go on once a second', () => {
  const page = Object.assign(new EventTarget(), { hidden: false });
  vi.stubGlobal('document', page);
  const changes: string[] = [];
  const owner = {};
  lifecycle.onHide(() => changes.push('hide'), owner);
  lifecycle.onShow(() => changes.push('show'), owner);
  const ping = vi.fn();
  TimerService.inst.add(1000, -1, ping, owner);
  const wait = (seconds: number) => {
    for (let i = 0; i < seconds; i++) {
      testClock.advance(1000);
      vi.advanceTimersByTime(1000);
    }
  };

  lifecycle.watch();
  wait(3);
  expect(ping).not.toHaveBeenCalled();

  page.hidden = true;
  page.dispatchEvent(new Event('visibilitychange'));
  expect(lifecycle.hidden).toBe(true);
  wait(3);
  expect(ping).toHaveBeenCalledTimes(3);

  page.hidden = false;
  page.dispatchEvent(new Event('visibilitychange'));
  wait(3);
  expect(ping).toHaveBeenCalledTimes(3);
  expect(changes).toEqual(['hide', 'show']);
  TimerService.inst.removeOwner(owner);
});

test('keys count once while they are held, and the app sends its back key by name', () => {
  const page = new EventTarget();
  vi.stubGlobal('addEventListener', page.addEventListener.bind(page));
  const codes: number[] = [];
  keys.onDown(code => codes.push(code));
  const press = (key: string, keyCode: number, repeat = false) =>
    page.dispatchEvent(Object.assign(new Event('keydown'), { key, keyCode, repeat }));
  press('ArrowLeft', 37);
  press('ArrowLeft', 37, true);
  press('GoBack', 0);
  expect(codes).toEqual([KeyCode.LEFT, KeyCode.BACK]);
});
