import type { SdkUserInfo } from '../../engine/host';
import { singleton } from '../../framework/singleton';
import { MiniGameSDK, namelessUser } from '../minigame/adapters/mini_game_sdk';

export class TTGameSDK extends MiniGameSDK {
  @singleton static accessor inst: TTGameSDK;

  protected userOf(code: string, anonymousCode?: string): SdkUserInfo {
    return { ...namelessUser(code, 'tessily'), channel_userid: anonymousCode };
  }
}
