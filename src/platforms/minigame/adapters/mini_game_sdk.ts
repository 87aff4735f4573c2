import { DefaultPlatform } from '../../../core/launch/default_adapters';
import { miniGameHost, type SdkUserInfo } from '../../../engine/host';
import { EventHub } from '../../../framework/events';
import { Logger } from '../../../framework/logger';
import { HostEvent } from '../host_events';

/** The login of a mini-game host: it gives a code, which the game server trades for the player. Never log it. */
export abstract class MiniGameSDK extends DefaultPlatform {
  protected abstract userOf(code: string, anonymousCode?: string): SdkUserInfo;

  override async login(): Promise<void> {
    if (this.userInfo) return;
    const answer = await miniGameHost()
      .login()
      .catch(error => Logger.warn('The host has refused the login', error));
    if (answer?.code) this.userInfo = this.userOf(answer.code, answer.anonymousCode);
  }

  override async getUserInfo(): Promise<SdkUserInfo | null> {
    return this.userInfo;
  }

  override clearUserInfo(): void {
    this.userInfo = null;
  }
}

/** For hosts on which links lead into the game. */
export abstract class LinkedMiniGameSDK extends MiniGameSDK {
  private initialised = false;

  override async init(): Promise<void> {
    if (this.initialised) return;
    this.initialised = true;
    const host = miniGameHost();
    host.onShow(options => EventHub.inst.dispatch(HostEvent.SHOW, options));
    host.onHide(() => EventHub.inst.dispatch(HostEvent.HIDE));
    try {
      EventHub.inst.dispatch(HostEvent.OPTIONS, host.getLaunchOptionsSync());
    } catch (error) {
      Logger.warn('The host tells no launch options', error);
    }
  }
}

/** A user of whom the host has told nothing but the login code. */
export function namelessUser(token: string, loginChannel: string): SdkUserInfo {
  return {
    token,
    login_channel: loginChannel,
    channel_id: null,
    channel_userid: null,
    channel_username: '',
    avatar: '',
    isWhiteList: false,
  };
}
