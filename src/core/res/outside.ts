/** What the loading of assets asks of the screens, which put it here at the launch. */
export const outside: {
  /** Covers the screen while a package loads; ends when it has appeared or gone. */
  showLoadingMask: ((on: boolean) => Promise<void>) | null;
} = { showLoadingMask: null };
