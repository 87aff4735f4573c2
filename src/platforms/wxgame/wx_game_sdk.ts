import type { SdkUserInfo } from '../../engine/host';
import { singleton } from '../../framework/singleton';
import { withAuthorisedUser } from '../minigame/adapters/authorised_user';
import { LinkedMiniGameSDK } from '../minigame/adapters/mini_game_sdk';

export class WXGameSDK extends LinkedMiniGameSDK {
  @singleton static accessor inst: WXGameSDK;

  protected userOf(code: string): SdkUserInfo {
    return { token: code, login_channel: 'MpWechat' };
  }

  override async getUserInfo(): Promise<SdkUserInfo | null> {
    return this.userInfo && withAuthorisedUser(this.userInfo);
  }
}
