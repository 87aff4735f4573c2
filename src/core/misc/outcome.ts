/** How something has ended that can be refused for many reasons. */
export interface Outcome {
  readonly succ: boolean;
  /** For the player to read; "" after a success. */
  readonly reason: string;
}

export const SUCCESS: Outcome = { succ: true, reason: '' };

export function refusal(reason: string): Outcome {
  return { succ: false, reason };
}
