// Local days and weeks of a time in seconds.

const date = (now: number): Date => new Date(now * 1000);

/** Days are numbered, so that their difference counts them. */
export function dayOf(now: number): number {
  return Math.floor((now - date(now).getTimezoneOffset() * 60) / 86400);
}

/** Weeks begin on Monday. Day 0 was a Thursday. */
export const weekOf = (day: number): number => Math.floor((day + 3) / 7);

export const hourOf = (now: number): number => Math.floor(now / 3600);

function midnight(now: number, days: number): number {
  const day = date(now);
  return new Date(day.getFullYear(), day.getMonth(), day.getDate() + days).getTime() / 1000;
}

export const secondsToNextDay = (now: number): number => midnight(now, 1) - now;

export function secondsToNextWeek(now: number): number {
  const daysLeft = 7 - ((dayOf(now) + 3) % 7);
  return midnight(now, daysLeft) - now;
}
