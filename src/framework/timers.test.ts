/*
 * Drives a fresh TimerService through single passes on a clock that moves only by hand. Callbacks
 * write into a shared list that each pass empties, so an expectation sees the calls of its own
 * pass alone. The clock is not set back between tests; due times count from wherever it stands.
 */
import { beforeEach, expect, test } from 'vitest';
import { testClock } from './testing';
import { TimerService } from './timers';

let timers: TimerService;
let calls: string[];
/**
 * Each call makes a new function, and timers are told apart by callback and owner: keep the
 * function in a constant to remove or replace its timer.
 */
const note = (text: string) => () => void calls.push(text);

beforeEach(() => {
  timers = new TimerService();
  calls = [];
});

/** Moves the clock, runs a pass and gives what was called. */
function pass(ms: number): string[] {
  testClock.advance(ms);
  timers.update();
  return calls.splice(0);
}

test('a pass runs what is due, by due time and then in the order of adding', () => {
  timers.add(20, 1, note('c'));
  timers.add(10, 2, note('a'));
  timers.add(10, -1, note('b'));
  timers.add(0, 0, note('never'));
  expect(pass(9)).toEqual([]);
  expect(pass(1)).toEqual(['a', 'b']);
  // All three are due at 20, and c was added first. This is also the second and last call of a.
  expect(pass(10)).toEqual(['c', 'a', 'b']);
  expect(pass(10)).toEqual(['b']);
});

test('what a pass adds waits for a later one', () => {
  const again = () => {
    calls.push('again');
    timers.callLater(again);
    timers.add(0, 1, note('added'));
  };
  timers.callLater(again);
  expect(pass(100)).toEqual(['again']);
  expect(pass(0)).toEqual(['again', 'added']);
});

test('a timer that is removed, replaced or of a closed screen does not fire in its own pass', () => {
  const owner = { disposed: false };
  const removed = note('removed');
  const replaced = note('replaced');
  // It was added first, so it runs while the other three are already collected for the same pass;
  // they must be checked again just before firing.
  timers.add(10, 1, () => {
    timers.remove(removed);
    timers.add(10, 1, replaced);
    owner.disposed = true;
  });
  timers.add(10, -1, removed);
  timers.add(10, 1, replaced);
  timers.add(10, -1, note('closed'), owner);
  expect(pass(10)).toEqual([]);
  expect(pass(10)).toEqual(['replaced']);
});

test('adding again starts the interval anew, for one owner only', () => {
  const owner = {};
  const tick = note('tick');
  timers.add(10, -1, tick);
  timers.add(10, -1, tick, owner);
  pass(6);
  // At 6 the owner's timer moves from 10 to 16, while the one without an owner stays due at 10 and
  // then 20.
  timers.add(10, -1, tick, owner);
  expect(pass(4)).toEqual(['tick']);
  timers.removeOwner(owner);
  expect(pass(6)).toEqual([]);
  expect(pass(4)).toEqual(['tick']);
});

test('a long pause costs one call and keeps the rhythm', () => {
  timers.add(100, -1, note('tick'));
  // Due at 100, seen at 1050: floor(950 / 100) + 1 = 10 periods are added, so the next call is due
  // at 1100.
  expect(pass(1050)).toEqual(['tick']);
  expect(pass(49)).toEqual([]);
  expect(pass(1)).toEqual(['tick']);
});

test('many timers stay in order while others are removed', () => {
  const seen: number[] = [];
  // 7919 and 500 share no factor, so every due time from 0 to 499 occurs once, in scattered order.
  const callbacks = Array.from({ length: 500 }, (_, index) => () => void seen.push((index * 7919) % 500));
  callbacks.forEach((callback, index) => {
    timers.add((index * 7919) % 500, 1, callback);
  });
  // Removing 400 of 500 makes the queue rebuild itself on the way, first when 241 still wait, as
  // 500 > 2 * 241 + 16.
  callbacks.forEach((callback, index) => {
    if (index % 5 !== 0) timers.remove(callback);
  });
  pass(250);
  pass(250);
  expect(seen).toHaveLength(100);
  expect(seen).toEqual([...seen].sort((a, b) => a - b));
});
