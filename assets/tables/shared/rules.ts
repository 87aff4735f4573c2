// What several tables are made from.

/** The last stage. Monsters, rift floors and forged pieces reach as far. */
export const STAGES = 61;

/** Rows 1 to `count`, each made from its number. */
export function numbered<T>(count: number, make: (n: number) => T): Record<number, T> {
  return Object.fromEntries(Array.from({ length: count }, (_, i) => [i + 1, make(i + 1)]));
}

type Part = readonly [kind: string, id: string, amount: string];

const resource =
  (id: number) =>
  (amount: number): Part => ['resource', `${id}`, `${amount}`];

export const gold = resource(1);
export const jade = resource(2);
export const gemEnergy = resource(105);
export const item = (id: string, amount: number): Part => ['item', id, `${amount}`];

/** Fifty levels of a pass track; the paid tiers give more at the first and the last one. */
export function passLevels(
  resource: number,
  free: number,
  advanced: number,
  collector: number,
  ends: [number, number],
) {
  const reward = (amount: number) => `resource:${resource}:${amount}`;
  return numbered(50, level => {
    const isEnd = level === 1 || level === 50;
    return {
      reward1: reward(free),
      reward2: reward(isEnd ? ends[0] : advanced),
      reward3: reward(isEnd ? ends[1] : collector),
    };
  });
}
