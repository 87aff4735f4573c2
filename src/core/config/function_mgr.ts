import { DeviceInfo } from '../../framework/device';
import { singleton } from '../../framework/singleton';
import { SdkPayType } from '../../messages/payment_pb';
import { IOS_EXAMINE_VERSION } from '../define';
import { GlobalConfig } from './global_config';

/** The native app on Android. */
function isAndroidApp(): boolean {
  return DeviceInfo.isNative && !DeviceInfo.isIOS;
}

function appSupports(name: string): boolean {
  return GlobalConfig.inst.isFuncSupported(name);
}

/** Tells which features this host and channel offer. */
export class FunctionMgr {
  @singleton static accessor inst: FunctionMgr;

  isAdvertOpen(): boolean {
    return !DeviceInfo.isNative || appSupports('advertise');
  }

  /** Whether the reward of an advert is given without showing it. */
  isSkipAdvert(): boolean {
    if (DeviceInfo.isMiniGame) return true;
    return GlobalConfig.inst.isTestChannel && !(DeviceInfo.isNative && this.isAdvertOpen());
  }

  isInAppPurchaseOpen(): boolean {
    return !GlobalConfig.inst.isGooglePlayPkg;
  }

  /** The community page of the store. */
  isTapMomentSupported(): boolean {
    return isAndroidApp();
  }

  /** Its review page. */
  isTapRepSupported(): boolean {
    return isAndroidApp() && appSupports('tapRep');
  }

  /** Updates of the package through the store. */
  isTapApkUpdateSupported(): boolean {
    return isAndroidApp() && appSupports('tapUpdate');
  }

  isShareMiniProgramSupported(): boolean {
    if (DeviceInfo.isMiniGame) return true;
    return DeviceInfo.isNative && appSupports('wechatShareMiniProgram') && !IOS_EXAMINE_VERSION;
  }

  isPayMethodSupported(method: SdkPayType): boolean {
    if (!isAndroidApp()) return false;
    if (method === SdkPayType.Alipay) return appSupports('alipay');
    return method === SdkPayType.Wechat || GlobalConfig.inst.isTestChannel;
  }
}
