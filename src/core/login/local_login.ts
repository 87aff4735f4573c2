/*
 * Lets the player in without asking a server, using the player data stored on the device.
 */
import { LocalStore } from '../../framework/store';
import { DEFAULT_AVATAR_URL, DEFAULT_USER_NAME, LocalStorageKey } from '../define';
import { Player } from '../player/player';
import type { LoginHandler } from './login_handler';

/** The player of a client without a server. */
export class LocalLogin implements LoginHandler {
  async enterLogin(): Promise<void> {
    const stored = LocalStore.getJson(LocalStorageKey.LSK_PLAYER_DATA);
    // Stored fields come last and replace the defaults; spreading null adds nothing, so without
    // stored data the three defaults remain.
    Player.inst.loginLocal({
      uid: '0',
      name: DEFAULT_USER_NAME,
      avatarUrl: DEFAULT_AVATAR_URL,
      ...(stored as object | null),
    });
  }

  async onPlayerLogin(): Promise<number> {
    return 0;
  }

  onLoginDone(): void {}
  async handleSDKProfile(): Promise<void> {}
}
