export interface Clock {
  /** Milliseconds that never go back; for every duration. */
  now(): number;
  /** Milliseconds since 1970; for dates that are shown. */
  date(): number;
}

/** Times are sums of fractions: what is due within half a millisecond is due now. */
export const TOLERANCE_MS = 0.5;

let latest = 0;

/** For hosts without a performance timer: a device clock that is set back stands still instead. */
function forwardDate(): number {
  latest = Math.max(latest, Date.now());
  return latest;
}

const systemClock: Clock = {
  now: () => (typeof performance === 'undefined' ? forwardDate() : performance.now()),
  date: () => Date.now(),
};

let current = systemClock;

export const clock: Clock = {
  now: () => current.now(),
  date: () => current.date(),
};

export function setClock(c: Clock): void {
  current = c;
}
