/** What the player's record and the currencies have to show; the login and the battle's views put it here. */
export const outside: {
  /** Shows minors their notice and ends when they have read it. */
  alertNotAdult: ((isAdult: boolean) => Promise<void>) | null;
  /** Lets won experience rise over the hero in battle. */
  showExpGain: ((gain: number) => void) | null;
} = { alertNotAdult: null, showExpGain: null };
