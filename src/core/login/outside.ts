// What the login asks of the areas that come after it; each area puts its part here in its `init`.

export const outside: {
  miniGameMgr?: {
    onLoginDone(): Promise<void>;
    /** The name and the picture that the player has shown us. */
    setAuthorisedUser(name: string, avatarUrl: string): void;
  };
} = {};
