import { miniGameHost, type SdkUserInfo } from '../../engine/host';
import { singleton } from '../../framework/singleton';
import { withAuthorisedUser } from '../minigame/adapters/authorised_user';
import { LinkedMiniGameSDK, namelessUser } from '../minigame/adapters/mini_game_sdk';
import { MiniGameMgr } from '../minigame/mini_game_mgr';

/** This host tells without a button who the player is, once he has allowed it. */
async function askWhoPlays(): Promise<void> {
  const manager = MiniGameMgr.inst;
  if (manager.authName || manager.authAvatarUrl) return;
  const answer = await miniGameHost()
    .getUserInfo()
    .catch(() => null);
  manager.authName = answer?.userInfo?.nickName ?? '';
  manager.authAvatarUrl = answer?.userInfo?.avatarUrl ?? '';
}

export class QQGameSDK extends LinkedMiniGameSDK {
  @singleton static accessor inst: QQGameSDK;

  protected userOf(code: string): SdkUserInfo {
    return namelessUser(code, 'MpQQ');
  }

  override async getUserInfo(): Promise<SdkUserInfo | null> {
    if (this.userInfo) await askWhoPlays();
    return this.userInfo && withAuthorisedUser(this.userInfo);
  }
}
