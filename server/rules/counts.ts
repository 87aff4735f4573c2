/*
 * Reads and changes tallies kept by key; a missing key counts as 0.
 */
import type { Counts } from '../store/records';

export const countOf = (counts: Counts, key: string | number): number => counts[key] ?? 0;

export function addCount(counts: Counts, key: string | number, change = 1): void {
  counts[key] = countOf(counts, key) + change;
}
