// How cells of the tables are read, and the arithmetic that skills and statuses share.

import { isDue } from '../consts';
import type { CombatUnit } from '../fighters/combat_unit';

export type Cells = readonly string[];

/** The whole number that a cell begins with; `unreadable` when there is none. */
export function int(cell: string | undefined, unreadable = 0): number {
  const value = Number.parseInt(cell ?? '', 10);
  return Number.isNaN(value) ? unreadable : value;
}

export function dec(cell: string | undefined, unreadable = 0): number {
  const value = Number.parseFloat(cell ?? '');
  return Number.isFinite(value) ? value : unreadable;
}

/** Halves go up, also those that binary fractions leave a hair short, like 45 x 0.7. */
export function roundTo(value: number, decimals: 0 | 1): number {
  const scale = 10 ** decimals;
  return Math.round(value * scale + 1e-9) / scale;
}

/** An amount for each second as one for each attack; 0 for a fighter that does not attack. */
export function perAttack(amount: number, unit: CombatUnit): number {
  const aps = unit.getPropVal('APS');
  return aps > 0 ? amount / aps : 0;
}

/** The seconds that are left after a frame. */
export function countDown(left: number, dt: number): number {
  return isDue(dt, left) ? 0 : left - dt;
}
