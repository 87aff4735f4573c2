export interface Clock {
  /** Milliseconds that never go back; for every duration. */
  now(): number;
  /** Milliseconds since 1970; for dates that are shown. */
  date(): number;
}

/** Times are sums of fractions: what is due within half a millisecond is due now. */
export const TOLERANCE_MS = 0.5;

let latest = 0;
let elapsed = 0;

/** For hosts without a performance timer: when the device's clock is set back, time goes on from where it was. */
export function forwardTime(): number {
  const date = Date.now();
  elapsed += Math.max(0, date - latest);
  latest = date;
  return elapsed;
}

const systemClock: Clock = {
  now: () => (typeof performance === 'undefined' ? forwardTime() : performance.now()),
  date: () => Date.now(),
};

let current = systemClock;

export const clock: Clock = {
  now: () => current.now(),
  date: () => current.date(),
};

/**
 * Milliseconds since a reading of the clock. Readings are large, and the longer the process runs, the more dust is in
 * their difference: it ends at the microsecond, so that a time is the same number at any age.
 */
export function msSince(reading: number, now = clock.now()): number {
  return Math.round(1000 * (now - reading)) / 1000;
}

export function setClock(c: Clock): void {
  current = c;
}
