// What the home asks of the screens and of the battle, which put it here in their `init`.

export const outside: {
  /** Whether the player looks at the main window. */
  isHomeShown?(): boolean;
  /** Tells the player that a function has opened. */
  showFunctionUnlock?(funcId: number): Promise<unknown>;
  /** Begins a battle from the set-up that the server gives. */
  loadCombat?(type: number, data: Uint8Array): unknown;
} = {};
