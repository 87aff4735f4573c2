import { FunctionMgr } from '../../core/config/function_mgr';
import { DefaultSharePlatform } from '../../core/launch/default_adapters';
import { NativeMessage } from '../../core/native/native_message';
import { NativeMsgCenter } from '../../core/native/native_msg_center';
import type { ShareRecord } from '../../engine/host';
import { ResourceLoader } from '../../engine/loader';
import { build } from '../../framework/build';
import { DeviceInfo } from '../../framework/device';
import { singleton } from '../../framework/singleton';

/** The native app invites others to the mini-game on WeChat. It has no menu for that. */
export class PkgSharePlatform extends DefaultSharePlatform {
  @singleton static accessor inst: PkgSharePlatform;

  /** False where the app cannot share. */
  override async share({ message, query }: ShareRecord): Promise<boolean> {
    if (!FunctionMgr.inst.isShareMiniProgramSupported()) return false;
    NativeMsgCenter.inst.callNative(NativeMessage.SHARE_MINIPROGRAM2WECHAT, {
      title: message,
      description: message,
      url: DeviceInfo.isIOS ? build.links.appStore : build.storePages.taptap_quorlend,
      scene: 0,
      query: `?${query}`,
      miniProgramAppId: build.miniProgramAppId,
      imgAssetPath: ResourceLoader.inst.filePath('resources/share/invite.png'),
    });
    return true;
  }
}
