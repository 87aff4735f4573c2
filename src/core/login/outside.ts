// What the login asks of the areas that come after it; each area puts its part here in its `init`.

export const outside: {
  roleMgr?: {
    /** Lets the player choose or create a role, and gives its career. */
    chooseRole(): Promise<number>;
    /** False when the server refused. */
    fetchRoleInfo(career: number): Promise<boolean>;
  };
  toggleHomeView?(show: boolean): Promise<void>;
  /** After a new login on another connection: the hero fetches what he has missed, adverts may be shown again. */
  leader?(): { onRelogin(): Promise<void> };
  advertMgr?: { onRelogin(): void };
  miniGameMgr?: {
    onLoginDone(): Promise<void>;
    /** The name and the picture that the player has shown us. */
    setAuthorisedUser(name: string, avatarUrl: string): void;
  };
} = {};
