/*
 * Checks that OnceLoader shares, retries and forgets runs and that Lock keeps its order past an
 * error, with a Deferred as the gate that holds work open.
 */
import { expect, test, vi } from 'vitest';
import { Deferred, Lock, OnceLoader } from './async';
import { Logger } from './logger';

test('callers share one load, and a failed one is tried again', async () => {
  const logged = vi.spyOn(Logger, 'error').mockImplementation(() => {});
  const work = vi.fn(async () => {});
  work.mockRejectedValueOnce(new Error('offline'));
  const loader = new OnceLoader(work);
  // Both calls are made before the work can end, so they share one promise: one rejection, one
  // logged error, two false answers.
  expect(await Promise.all([loader.run(), loader.run()])).toEqual([false, false]);
  expect([loader.loaded, work.mock.calls.length, logged.mock.calls.length]).toEqual([false, 1, 1]);
  expect(await Promise.all([loader.run(), loader.run()])).toEqual([true, true]);
  expect(await loader.run()).toBe(true);
  expect([loader.loaded, work.mock.calls.length]).toEqual([true, 2]);
  logged.mockRestore();
});

test('a load that is reset while it runs does not count', async () => {
  const gate = new Deferred();
  const loader = new OnceLoader(() => gate.promise);
  const first = loader.run();
  // Clears the running promise, so the run no longer matches it when it ends and leaves loaded
  // false, though its own caller still gets true.
  loader.reset();
  gate.resolve();
  expect(await first).toBe(true);
  expect(loader.loaded).toBe(false);
});

test('a lock runs works in order and goes on after a failure', async () => {
  const lock = new Lock();
  const order: string[] = [];
  const gate = new Deferred();
  const first = lock.run(async () => {
    await gate.promise;
    order.push('first');
    throw new Error('first');
  });
  // Asked for while the first work still waits at the gate; without the queue 'second' would be
  // pushed first.
  const second = lock.run(async () => order.push('second'));
  gate.resolve();
  await expect(first).rejects.toThrow('first');
  await second;
  expect(order).toEqual(['first', 'second']);
});
