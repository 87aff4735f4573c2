// What the unlocking of functions asks of the screens, which the area puts here in its `init`.

export const outside: {
  /** Whether the player looks at the main window. */
  isHomeShown?(): boolean;
  /** Tells the player that a function has opened. */
  showFunctionUnlock?(funcId: number): Promise<unknown>;
} = {};
