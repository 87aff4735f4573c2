/*
 * Checks the pool's loads and releases against the counts of a fake file store, while idle time
 * passes by a clock that the tests move.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { Logger } from '../../framework/logger';
import { testClock } from '../../framework/testing';
import { ClipPool } from './clip_pool';
import { type FakeFiles, fakeSound } from './testing';

let files: FakeFiles;
let pool: ClipPool;

async function use(name: string): Promise<void> {
  const clip = await pool.take(name);
  if (clip) pool.giveBack(clip);
}

beforeEach(() => {
  vi.spyOn(Logger, 'warn').mockImplementation(() => {});
  vi.spyOn(Logger, 'log').mockImplementation(() => {});
  ({ files } = fakeSound());
  pool = new ClipPool();
});

// Both calls load the file; the later one finds the clip known and releases its own load, so one
// stays held.
test('a sound is loaded once, also for two at the same time', async () => {
  const [first, second] = await Promise.all([pool.take('click'), pool.take('click')]);
  expect(first).toBe(second);
  await use('click');
  expect(files.held.get('click')).toBe(1);
});

// 70 seconds come to about 5.9 MB, over the 5 MB limit for keeping.
test('a long sound is let go after each use', async () => {
  await use('long');
  await use('long');
  expect([files.loads, files.held.get('long')]).toEqual([['long', 'long'], 0]);
});

test('too many sounds push out those that were idle longest, but none in use', async () => {
  const held = await pool.take('0');
  for (let i = 1; i < 50; i++) {
    testClock.advance(1);
    await use(String(i));
  }
  testClock.advance(30_000);
  await use('new');
  // The 51st clip sets off the clean-up, which takes at most half, rounded up: 26. Clip 0 is the
  // oldest but in use.
  const gone = [...files.held].filter(([, count]) => count === 0).map(([name]) => name);
  expect(gone).toEqual(Array.from({ length: 26 }, (_, i) => String(i + 1)));

  pool.clear();
  expect(files.held.get('0')).toBe(1);
  if (held) pool.giveBack(held);
  expect([...files.held.values()].every(count => count === 0)).toBe(true);
});
