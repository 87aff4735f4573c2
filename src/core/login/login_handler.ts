/** One way of getting the player into the game. */
export interface LoginHandler {
  /** Ends when a player is logged in. */
  enterLogin(): Promise<void>;
  /** Logs the known account in; gives the server's code, 0 on success. */
  onPlayerLogin(isRelogin: boolean): Promise<number>;
  /** Tells the host who plays, after every login. */
  onLoginDone(): void;
  /** Takes name and picture over from the host's account. */
  handleSDKProfile(): Promise<void>;
}
