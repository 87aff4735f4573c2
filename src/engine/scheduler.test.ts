/*
 * Checks the order of work inside a frame and what happens when callbacks change the schedule,
 * fail or follow a long pause. Most tests call `step` directly with a chosen number of seconds.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { Logger } from '../framework/logger';
import { testClock } from '../framework/testing';
import { TimerService } from '../framework/timers';
import { tweenValue } from '../framework/tweens';
import { Scheduler } from './scheduler';
import { runFrames } from './testing';

let scheduler: Scheduler;

beforeEach(() => {
  scheduler = new Scheduler();
  // Code that goes through `Scheduler.inst` must reach the same fresh instance the test schedules
  // on.
  Scheduler.inst = scheduler;
});

test('a frame runs callbacks, timers, tweens, its end and the screens, in this order', async () => {
  const order: string[] = [];
  const note = (name: string) => () => void order.push(name);
  scheduler.beforeDraw = note('screens');
  scheduler.onceEndOfFrame(note('end'));
  tweenValue(0, 1, 1000, 'linear', note('tween'));
  TimerService.inst.add(1, 1, note('timer'));
  // Scheduled last on purpose: the expected order comes from `step`, not from the order of
  // registration.
  scheduler.schedule({}, note('first'));
  scheduler.schedule({}, note('second'));
  await runFrames(testClock, 1 / 60);
  expect(order).toEqual(['first', 'second', 'timer', 'tween', 'end', 'screens']);
});

test('what changes the schedule inside a frame acts at once on removal and in the next frame on addition', () => {
  const calls: string[] = [];
  const [first, second, third] = [{}, {}, {}];
  scheduler.schedule(first, () => {
    calls.push('first');
    scheduler.unschedule(second);
    scheduler.schedule(third, () => calls.push('third'));
    // Replacing keeps the owner's place in the map, so `replaced` runs before `third` in the next
    // frame. Both carry the current frame number and are skipped until it has grown.
    scheduler.schedule(first, () => calls.push('replaced'));
  });
  scheduler.schedule(second, () => calls.push('second'));
  scheduler.step(0.01);
  expect(calls).toEqual(['first']);
  scheduler.step(0.01);
  expect(calls).toEqual(['first', 'replaced', 'third']);
});

test('waiting for the end of a frame from the end of a frame takes another frame', () => {
  const ended = vi.fn();
  // `step` swaps in an empty list before it runs the old one, so the inner callback lands in the
  // next frame's list.
  scheduler.onceEndOfFrame(() => scheduler.onceEndOfFrame(ended));
  scheduler.step(0.01);
  expect(ended).not.toHaveBeenCalled();
  scheduler.step(0.01);
  expect(ended).toHaveBeenCalledOnce();
});

test('a pause counts as a tenth of a second', () => {
  const seconds: number[] = [];
  scheduler.schedule({}, time => seconds.push(time));
  // 0.02 passes unchanged, while 300 is cut to 0.1.
  for (const time of [0, 0.02, 300]) scheduler.step(time);
  expect(seconds).toEqual([0, 0.02, 0.1]);
});

test('a callback that fails is logged, stays, and stops nothing', () => {
  const log = vi.spyOn(Logger, 'error').mockImplementation(() => {});
  const next = vi.fn();
  scheduler.schedule({}, () => {
    throw new Error('broken');
  });
  scheduler.schedule({}, next);
  scheduler.step(0.01);
  scheduler.step(0.01);
  // Two calls in two frames show that the failing neighbour neither stops the walk nor loses its
  // own place, as the two log entries confirm.
  expect(next).toHaveBeenCalledTimes(2);
  expect(log).toHaveBeenCalledTimes(2);
  log.mockRestore();
});
