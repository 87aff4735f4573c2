/*
 * Drives `Loads` with simulated seconds and compares the log `told`, where given-up waits,
 * finished files and failures land in order. Only the interval functions are faked, so promises
 * settle as usual.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Deferred } from '../framework/async';
import { Loads } from './loads';

const told: string[] = [];
let loads: Loads;

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  told.length = 0;
  loads = new Loads(() => told.push('silence'));
});

afterEach(() => void vi.useRealTimers());

function ask(path: string): Deferred {
  const file = new Deferred();
  loads
    .run(path, () => file.promise)
    .then(
      () => told.push(path),
      () => told.push(`no ${path}`),
    );
  return file;
}

const pass = (seconds: number) => vi.advanceTimersByTimeAsync(1000 * seconds);

test('each file has a silence of its own', async () => {
  ask('first');
  await pass(29);
  ask('second');
  await pass(29);
  // At second 58 `first` was given up at its 30th tick, while `second` has 29.
  expect(told).toEqual(['silence', 'no first']);
  await pass(1);
  expect(told).toEqual(['silence', 'no first', 'silence', 'no second']);
});

test('a file that hangs is given up while others come, but not while those before it do', async () => {
  const large = ask('large');
  ask('hanging');
  const comeOthers = async () => {
    for (let i = 0; i < 8; i++) {
      await pass(10);
      ask('other').resolve();
    }
  };
  // Each `other` resets silence, but not the overtaken count, which reaches 80 for both files.
  await comeOthers();
  large.resolve();
  await comeOthers();
  expect(new Set(told)).toEqual(new Set(['other', 'large']));
  // The end of `large` restarted the count of `hanging`, so this brings it from 80 to 90.
  await pass(10);
  expect(told.at(-1)).toBe('no hanging');
});
