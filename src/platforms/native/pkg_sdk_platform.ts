import { GlobalConfig } from '../../core/config/global_config';
import { DefaultPlatform } from '../../core/launch/default_adapters';
import { NativeMessage } from '../../core/native/native_message';
import { NativeMsgCenter } from '../../core/native/native_msg_center';
import type { HostAnswer, SdkUserInfo } from '../../engine/host';
import { singleton } from '../../framework/singleton';
import { TipToaster } from '../../framework/tips';
import { SoundMgr } from '../../screens/audio/sound_mgr';

interface AppUser {
  channelUserID?: string;
  channelUserName?: string;
  channelUserAvatar?: string;
  tdChannelID?: string;
  token?: string;
  loginChannel?: string;
  age?: number;
}

function userOf(user: AppUser): SdkUserInfo {
  return {
    channel_id: user.channelUserID,
    channel_name: user.channelUserName,
    channel_avatar: user.channelUserAvatar,
    td_channel_id: user.tdChannelID,
    token: user.token,
    login_channel: user.loginChannel,
    age: user.age,
  };
}

/** Login and payment of the native app. */
export class PkgSDKPlatform extends DefaultPlatform {
  @singleton static accessor inst: PkgSDKPlatform;

  private loggingIn = false;

  override initPermission(): void {
    NativeMsgCenter.inst.callNative(NativeMessage.INIT_SDK_PERMISSION);
  }

  override async login(args: object = {}): Promise<void> {
    if (this.loggingIn || this.userInfo) return;
    this.loggingIn = true;
    const answer = await NativeMsgCenter.inst.sendAndWaitNativeMessage<
      Partial<HostAnswer> & { info?: AppUser }
    >(NativeMessage.LOGIN, NativeMessage.LOGIN_DONE, args);
    const { success, info, reason } = answer ?? {};
    this.loggingIn = false;
    if (success && info) {
      this.userInfo = userOf(info);
      // Hardly heard: it wakes the sound, which the app's login screen has interrupted.
      SoundMgr.inst.playSoundAsync('click_mp3', 0.01);
    } else {
      TipToaster.inst.tip(reason ?? '');
    }
  }

  override async getUserInfo(): Promise<SdkUserInfo | null> {
    return this.userInfo;
  }

  override clearUserInfo(): void {
    this.userInfo = null;
  }

  override async logout(): Promise<boolean> {
    if (!GlobalConfig.inst.isSDKLogout) return true;
    NativeMsgCenter.inst.callNative(NativeMessage.LOGOUT);
    return false;
  }

  /** The order id travels among the fields. */
  override pay(
    productId: string,
    price: number,
    count: number,
    _orderId: string,
    fields: object,
  ): Promise<HostAnswer | null> {
    const order = { productId, price, count, ...fields };
    return NativeMsgCenter.inst.sendAndWaitNativeMessage(
      NativeMessage.START_PAY,
      NativeMessage.FINISH_PAY,
      order,
    );
  }
}
