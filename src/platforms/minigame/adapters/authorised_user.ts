import type { SdkUserInfo } from '../../../engine/host';
import { MiniGameMgr } from '../mini_game_mgr';

/** Adds the name and the picture that the player has shown us, as far as he has. */
export function withAuthorisedUser(user: SdkUserInfo): SdkUserInfo {
  const { authName, authAvatarUrl } = MiniGameMgr.inst;
  if (authName) user.channel_username = authName;
  if (authAvatarUrl) user.avatar = authAvatarUrl;
  return user;
}
