// How amounts of damage and healing are rounded and written.
import { bigNumber } from '../../framework/text';

/** A blow that does anything does at least 1. */
export function valRound(value: number): number {
  return value > 0 && value < 1 ? 1 : Math.round(value);
}

/** What floats up in battle; "" where there is nothing to tell. `short` writes large numbers with a unit. */
export function calcPopupNum(value: number, short: boolean): string {
  if (!(value > 0)) return '';
  if (value < 1) return '1';
  return short ? bigNumber(value, true) : String(Math.round(value));
}
