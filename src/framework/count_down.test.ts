/*
 * Runs CountDown on the test clock and compares the exact seconds it reports. Each pause moves the
 * clock in one jump and then updates the timers once, like a single late frame.
 */
import { expect, test } from 'vitest';
import { setClock } from './clock';
import { CountDown } from './count_down';
import { testClock } from './testing';
import { TimerService } from './timers';

setClock(testClock);

function pass(...pauses: number[]): void {
  for (const seconds of pauses) {
    testClock.advance(1000 * seconds);
    TimerService.inst.update();
  }
}

test('counts to 0 and ends, also over a time without frames', () => {
  const seen: number[] = [];
  new CountDown(left => seen.push(left)).start(100);
  // The pause of 96 seconds gets one tick, from 98 straight to 2; the last two pauses come after 0
  // and report nothing.
  pass(1, 1, 96, 1, 1, 1, 1);
  expect(seen).toEqual([100, 99, 98, 2, 1, 0]);
});

test('a new start replaces the count; a disposed owner ends it', () => {
  const seen: number[] = [];
  const owner = { disposed: false };
  const count = new CountDown(left => seen.push(left), owner);
  count.start(100);
  count.start(5);
  pass(1);
  owner.disposed = true;
  pass(1);
  expect(seen).toEqual([100, 5, 4]);
});
