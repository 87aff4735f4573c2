/*
 * Moves the clock by hand and updates the tweens once per frame. Running tweens live in one set
 * for the whole module, so each test must end or stop its own, or later frames would go on moving
 * them.
 */
import { expect, test, vi } from 'vitest';
import { Logger } from './logger';
import { testClock } from './testing';
import { startRotation, stopRotation, stopTweens, tween, tweenValue, updateTweens } from './tweens';

function frame(ms: number): void {
  testClock.advance(ms);
  updateTweens();
}

test('a tween ends exactly at its end value', async () => {
  const box = { x: 0.1, name: 'box' };
  const seen: number[] = [];
  const run = tween(box, { x: 0.3 }, 100, 'linear', ({ x }) => seen.push(x));
  frame(50);
  expect(box.x).toBeCloseTo(0.2);
  // At 120 of 100 ms the part is set to 1, which writes the end value itself, hence toBe and not
  // toBeCloseTo.
  frame(70);
  expect(box.x).toBe(0.3);
  expect(seen).toHaveLength(2);
  expect(await run.done).toBe(true);
});

test('a stopped tween stays where it is and can be taken up again', async () => {
  const first = tweenValue(0, 100, 100);
  frame(40);
  first.stop();
  frame(40);
  expect([first.value, first.running, await first.done]).toEqual([40, false, false]);
  const second = tweenValue(first.value, 0, 100, 'sineOut');
  frame(100);
  expect(second.value).toBe(0);
});

test('every wait for a tween ends', async () => {
  const logged = vi.spyOn(Logger, 'error').mockImplementation(() => {});
  const closed = { y: 0, disposed: false };
  // It can be read, so the tween starts; the first write throws and ends it. The second frame
  // shows that the error is not logged again.
  const broken = {
    get y(): number {
      return 0;
    },
    set y(_: number) {
      throw new Error('destroyed');
    },
  };
  const stopped = { y: 0 };
  const runs = [closed, broken, stopped].map(target => tween(target, { y: 9 }, 100));
  closed.disposed = true;
  stopTweens(stopped);
  frame(10);
  frame(10);
  expect(await Promise.all(runs.map(run => run.done))).toEqual([false, false, false]);
  expect([closed.y, stopped.y]).toEqual([0, 0]);
  expect(logged).toHaveBeenCalledOnce();
  logged.mockRestore();
});

test('a rotation turns without end and begins anew', () => {
  const wheel = { rotation: 0 };
  startRotation(wheel, 1000);
  // 2250 / 1000 leaves a quarter turn, 90 degrees.
  frame(2250);
  expect(wheel.rotation).toBeCloseTo(90);
  // Starting again resets the angle and the start time; otherwise 500 ms more would give 270 and
  // not 180.
  startRotation(wheel, 1000);
  frame(500);
  expect(wheel.rotation).toBeCloseTo(180);
  stopRotation(wheel);
  frame(100);
  expect(wheel.rotation).toBe(0);
});
