/*
 * Moves a faked Date forward, back and forward again, and expects the elapsed time to grow by 50,
 * 0 and 16 ms.
 */
import { expect, test, vi } from 'vitest';
import { forwardTime } from './clock';

test('time goes on when the device clock is set back', () => {
  vi.useFakeTimers({ now: 10_000, toFake: ['Date'] });
  const start = forwardTime();
  vi.setSystemTime(10_050);
  expect(forwardTime() - start).toBe(50);
  vi.setSystemTime(2_000);
  expect(forwardTime() - start).toBe(50);
  vi.setSystemTime(2_016);
  expect(forwardTime() - start).toBe(66);
  vi.useRealTimers();
});
