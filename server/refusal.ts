/** Ends a request: whatever it has changed is taken back, and the client gets the code. */
export class Refusal extends Error {
  constructor(readonly code: number) {
    super(`refused with code ${code}`);
  }
}

export function refuse(code = 1): never {
  throw new Refusal(code);
}

export function need(condition: unknown, code = 1): asserts condition {
  if (!condition) refuse(code);
}

/** The value, which has to exist. */
export function found<T>(value: T | null | undefined, code = 1): T {
  return value ?? refuse(code);
}

/** A count as players may give it. */
export function amount(value: number): number {
  need(Number.isInteger(value) && value >= 1 && value <= 9999);
  return value;
}
