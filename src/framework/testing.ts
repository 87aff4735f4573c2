import type { Clock } from './clock';
import { setStoreBackend } from './store';

/** A clock that stands still until it is moved. */
export class ManualClock implements Clock {
  private elapsed = 0;

  // Like a page that has been open for a while: a time stamp of 0 is long past.
  now(): number {
    return 100_000 + this.elapsed;
  }

  date(): number {
    return Date.UTC(2024, 0, 1) + this.elapsed;
  }

  advance(ms: number): void {
    this.elapsed += ms;
  }
}

export const testClock = new ManualClock();

/** Puts the client onto a device that keeps its texts here. */
export function storeIn(texts: Map<string, string>): void {
  setStoreBackend({
    getItem: key => texts.get(key) ?? null,
    setItem: (key, text) => void texts.set(key, text),
    removeItem: key => void texts.delete(key),
  });
}
