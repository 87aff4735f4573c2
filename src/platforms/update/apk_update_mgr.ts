import { FunctionMgr } from '../../core/config/function_mgr';
import { GlobalConfig } from '../../core/config/global_config';
import { LocalStorageKey } from '../../core/define';
import { restartGame } from '../../core/misc/game_control';
import { NativeMessage } from '../../core/native/native_message';
import { NativeMsgCenter } from '../../core/native/native_msg_center';
import { build } from '../../framework/build';
import { clock } from '../../framework/clock';
import { DeviceInfo } from '../../framework/device';
import { singleton } from '../../framework/singleton';
import { LocalStore } from '../../framework/store';
import { HotUpdateMgr } from './hot_update_mgr';

/** The stored moment silences its day of every month. */
function isSilencedToday(): boolean {
  const moment = LocalStore.get(LocalStorageKey.LSK_APK_UPDATE_SILENT);
  return moment !== null && new Date(Number(moment)).getDate() === new Date(clock.date()).getDate();
}

/** Some changes need a new Android package. Where the store can install one in place, it is asked to. */
export class ApkUpdateMgr {
  @singleton static accessor inst: ApkUpdateMgr;

  isApkUpdateSupported(): boolean {
    const codesAreKnown = HotUpdateMgr.inst.remoteApkVersion > 0 && GlobalConfig.inst.apkVersionCode > 0;
    return DeviceInfo.isNative && DeviceInfo.isAndroid && codesAreKnown && !isSilencedToday();
  }

  /** Whether there is a newer package, and it may be installed now. */
  checkApkUpdate(): boolean {
    return (
      this.isApkUpdateSupported() && HotUpdateMgr.inst.remoteApkVersion > GlobalConfig.inst.apkVersionCode
    );
  }

  /** After the store's update, whatever came of it, the client begins anew; not when the app will not ask the store. */
  async tryCheckApkUpdate(): Promise<void> {
    const hasStore = Object.hasOwn(build.storePages, GlobalConfig.inst.subChannel);
    if (!hasStore || !this.checkApkUpdate() || !FunctionMgr.inst.isTapApkUpdateSupported()) return;
    const answer = await NativeMsgCenter.inst.sendAndWaitNativeMessage(NativeMessage.CHECK_APK_UPDATE);
    if (answer) await restartGame();
  }
}
