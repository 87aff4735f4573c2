import { FunctionMgr } from '../../core/config/function_mgr';
import { GlobalConfig } from '../../core/config/global_config';
import { AdvertPointName } from '../../core/define';
import { NativeMessage, type NativeMessageName } from '../../core/native/native_message';
import { NativeMsgCenter } from '../../core/native/native_msg_center';
import { Player } from '../../core/player/player';
import type { AdsAdapter, HostAnswer } from '../../engine/host';
import { build } from '../../framework/build';
import { DeviceInfo } from '../../framework/device';
import { singleton } from '../../framework/singleton';
import { SoundMgr } from '../../screens/audio/sound_mgr';

/** The first one also serves an app that names none of them. */
const androidNetworks = ['gromore', 'tapadn', 'csj'];

function network(): string {
  if (DeviceInfo.isIOS) return 'ios';
  return androidNetworks.find(name => name === GlobalConfig.inst.nativeAdsType) ?? androidNetworks[0];
}

type VideoAnswer = Partial<HostAnswer> & { errcode?: number };

/** One unit serves every placement. */
async function askAboutVideo(request: NativeMessageName, reply: NativeMessageName): Promise<VideoAnswer> {
  const unit = { adsId: AdvertPointName.Default };
  return (await NativeMsgCenter.inst.sendAndWaitNativeMessage<VideoAnswer>(request, reply, unit)) ?? {};
}

/** Rewarded videos of the native app. */
export class PkgAdsPlatform implements AdsAdapter {
  @singleton static accessor inst: PkgAdsPlatform;

  private showing = false;

  /** After the login: the advert network is told who plays. */
  async init(): Promise<void> {
    const bridge = NativeMsgCenter.inst;
    const { channel, subChannel } = GlobalConfig.inst;
    // The system asks the player whether he may be tracked.
    if (DeviceInfo.isIOS) await bridge.sendAndWaitNativeMessage(NativeMessage.IOS_ATT_REQ);
    const userId = String(Player.inst.uid);
    bridge.callNative(NativeMessage.ADS_INIT, { userId, channel, subChannel, ...build.adverts[network()] });
  }

  isAdsOpen(): boolean {
    return FunctionMgr.inst.isAdvertOpen();
  }

  async isAdsReady(): Promise<HostAnswer> {
    const { success, errcode } = await askAboutVideo(NativeMessage.ADS_IS_READY, NativeMessage.ADS_READY);
    if (success) return { success, reason: '' };
    return { success: false, reason: errcode === undefined ? '广告未准备好' : `广告未准备好[${errcode}]` };
  }

  async showRewardAds(): Promise<HostAnswer> {
    if (this.showing) return { success: false, reason: '广告正在加载中，请耐心等待一下哦' };
    this.showing = true;
    SoundMgr.inst.muteMusic(true);
    const { success = false, reason = '' } = await askAboutVideo(
      NativeMessage.ADS_SHOW_RWD,
      NativeMessage.ADS_FINISH_RWD,
    );
    SoundMgr.inst.muteMusic(false);
    this.showing = false;
    return { success, reason };
  }
}
