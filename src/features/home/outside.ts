// What the home asks of the screens; its `init` puts it here.

export const outside: {
  /** Whether the player looks at the main window. */
  isHomeShown: (() => boolean) | null;
  /** Tells the player that a function has opened. */
  showFunctionUnlock: ((funcId: number) => Promise<unknown>) | null;
} = { isHomeShown: null, showFunctionUnlock: null };
