let source: () => number = Math.random;

export const random = {
  /** Uniform in [0, 1). */
  next(): number {
    return source();
  },

  /** A whole number from 0 to n - 1. */
  int(n: number): number {
    return Math.floor(source() * n);
  },

  /** `count` different entries in random order; all of them when there are fewer. */
  pick<T>(list: readonly T[], count = 1): T[] {
    const rest = [...list];
    const picked: T[] = [];
    while (picked.length < count && rest.length > 0) {
      picked.push(...rest.splice(random.int(rest.length), 1));
    }
    return picked;
  },
};

export function setRandom(next: () => number): void {
  source = next;
}
