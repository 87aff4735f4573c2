/*
 * Checks the order and the walks of HashDict, and how ObjectPool fills itself and reuses items.
 * Frames are played by calling update on the shared TimerService by hand, so a timer left behind
 * by one test would still be there for the next.
 */
import { expect, test } from 'vitest';
import { HashDict } from './containers';
import { ObjectPool } from './pool';
import { TimerService } from './timers';

test('entries keep the order of adding, also for numbers, and replacing keeps the place', () => {
  const dict = new HashDict<number | string, string>();
  for (const key of [3, 1, '1', 2]) dict.setValue(key, `v${key}`);
  dict.setValue(3, 'new');
  // Key 1 loses its place by being removed and comes back last, while 3 was only replaced and
  // stays first.
  expect(dict.remove(1)).toBe('v1');
  dict.setValue(1, 'again');
  expect(dict.keys()).toEqual([3, '1', 2, 1]);
  expect(dict.values()).toEqual(['new', 'v1', 'v2', 'again']);
});

test('a walk skips what is removed meanwhile and leaves out what is added', () => {
  const dict = new HashDict<number, string>();
  for (const key of [1, 2, 3]) dict.setValue(key, `v${key}`);
  const seen: string[] = [];
  dict.forEach((key, value) => {
    seen.push(value);
    // Key 2 goes during the visit to key 1, before its own turn; 11 and 13 are added but were not
    // among the keys when the walk began.
    dict.remove(2);
    dict.setValue(key + 10, 'added');
  });
  expect(seen).toEqual(['v1', 'v3']);
});

test('a pool fills itself with one item in each frame, up to its size', () => {
  let made = 0;
  const pool = new ObjectPool(3, () => ({ id: ++made }));
  pool.init();
  expect(made).toBe(0);
  // The returned item takes one of the three places, so the frames make only two more.
  pool.returnObject({ id: 0 });
  const frames = [1, 2, 3, 4].map(() => {
    TimerService.inst.update();
    return made;
  });
  expect(frames).toEqual([1, 2, 2, 2]);
  expect(TimerService.inst.size).toBe(0);
});

test('a pool hands items out again as long as they can be used', () => {
  let made = 0;
  const pool = new ObjectPool(1, () => ({
    id: ++made,
    disposed: false,
    clean: true,
    resetOnReturnToPool(): boolean {
      return this.clean;
    },
    dispose(): void {
      this.disposed = true;
    },
  }));
  const first = pool.getObject();
  const second = pool.getObject();
  if (!first || !second) throw new Error('the pool gave nothing');
  expect(made).toBe(2);

  pool.returnObject(first);
  pool.returnObject(first);
  // From here this item refuses its reset, so the pool is expected to dispose of it instead of
  // keeping it. The first item, though returned twice, is handed out once, and the next request
  // makes number 3.
  second.clean = false;
  pool.returnObject(second);
  expect(second.disposed).toBe(true);
  expect([pool.getObject()?.id, pool.getObject()?.id]).toEqual([1, 3]);
});
