import { GlobalConfig } from '../../core/config/global_config';
import { LocalStorageKey, setIosExamineVersion } from '../../core/define';
import { restartGame } from '../../core/misc/game_control';
import { host } from '../../engine/host';
import { putPatchFolderFirst } from '../../engine/search_paths';
import { logError } from '../../framework/callbacks';
import { DeviceInfo } from '../../framework/device';
import { singleton } from '../../framework/singleton';
import { LocalStore } from '../../framework/store';
import { TimerService } from '../../framework/timers';
import {
  getNativeLocalCacheDir,
  HOT_UPDATE_URL_ROOT,
  NATIVE_PATCH_API_URL,
  NATIVE_VERSION_API_URL,
} from './endpoints';
import { MiniGameHotUpdateMgr } from './mini_game_hot_update_mgr';
import type { HotUpdateObserver } from './observers';
import { askUpdateServer } from './request';
import { CheckVersionRet, FetchPatchRet, failure, type HotUpdateResult, UP_TO_DATE } from './results';
import { downloadThroughShell } from './shell_download';
import { compareVersion, nativeVersionInfo, packagedVersion } from './versions';

const { LSK_START_WITHOUT_RESTART } = LocalStorageKey;
/** A page is always the newest. */
const PAGE_VERSION = '1.1.1';

/** How the update server knows this app. */
function appQuery(): { build: string; os: string } {
  return { build: GlobalConfig.inst.resPrefix, os: DeviceInfo.isAndroid ? 'android' : 'ios' };
}

export function lookIntoPatchFolder(): void {
  if (host.native) putPatchFolderFirst(host.native, getNativeLocalCacheDir());
}

function restartFromPatchFolder(): HotUpdateResult {
  lookIntoPatchFolder();
  TimerService.inst.add(1, 1, () => void restartGame());
  return { ...UP_TO_DATE, restarting: true };
}

const hasRestarted = () => LocalStore.get(LSK_START_WITHOUT_RESTART) === '1';

/** Every cold start begins anew once, so that all that runs has come through the search paths. */
function goOnOrRestart(): HotUpdateResult {
  // A device that keeps nothing would begin anew for ever.
  if (!hasRestarted() && LocalStore.set(LSK_START_WITHOUT_RESTART, 1)) return restartFromPatchFolder();
  lookIntoPatchFolder();
  LocalStore.set(LSK_START_WITHOUT_RESTART, 0);
  return UP_TO_DATE;
}

/** Keeps the client current between the releases of the stores: the native app by patches, a mini-game by its data. */
export class HotUpdateMgr {
  @singleton static accessor inst: HotUpdateMgr;

  /** The newest Android package that the last check has announced. */
  remoteApkVersion = -1;
  /** Of the last patch. */
  patchUri = '';
  private observer: HotUpdateObserver = {};

  /** The version that runs. */
  get version(): string {
    if (DeviceInfo.isMiniGame) return MiniGameHotUpdateMgr.inst.version;
    if (!DeviceInfo.isNative) return PAGE_VERSION;
    const { build, os } = appQuery();
    return packagedVersion(nativeVersionInfo, build, os);
  }

  registerObserver(observer: HotUpdateObserver): void {
    this.observer = observer;
  }

  /** Never rejects. After a failure it may be tried again. */
  async hotUpdate(): Promise<HotUpdateResult> {
    try {
      if (DeviceInfo.isNative) return await this.updateApp();
      return DeviceInfo.isMiniGame ? await MiniGameHotUpdateMgr.inst.hotUpdate(this.observer) : UP_TO_DATE;
    } catch (error) {
      logError(error);
      return { success: false, reason: String(error) };
    }
  }

  private async updateApp(): Promise<HotUpdateResult> {
    const check = await this.checkVersion();
    this.remoteApkVersion = check.remoteApkVersion;
    if (!check.isSuccess()) return failure(check);
    const lead = compareVersion(check.remoteVersion, this.version);
    if (lead < 0 && DeviceInfo.isIOS) setIosExamineVersion(true);
    // A patch that has not led to the announced version would be fetched for ever.
    if (lead <= 0 || hasRestarted()) return goOnOrRestart();

    const patch = await this.findPatch(check.remoteVersion);
    if (!patch.isSuccess()) return failure(patch);
    return patch.patchUri ? this.takePatch(patch) : goOnOrRestart();
  }

  private async checkVersion(): Promise<CheckVersionRet> {
    this.observer.onCheckVersion?.();
    const query = {
      ...appQuery(),
      ...(DeviceInfo.isAndroid && { subchannel: GlobalConfig.inst.subChannel }),
    };
    const check = await askUpdateServer(NATIVE_VERSION_API_URL, query, new CheckVersionRet());
    this.observer.onCheckVersionDone?.(check.errcode, check.errorMessage());
    return check;
  }

  private async findPatch(remoteVersion: string): Promise<FetchPatchRet> {
    this.observer.onFetchPatchUri?.();
    const query = { ...appQuery(), cli_ver: this.version, svr_ver: remoteVersion };
    const patch = await askUpdateServer(NATIVE_PATCH_API_URL, query, new FetchPatchRet());
    this.observer.onFetchPatchUriDone?.(patch.errcode, patch.errorMessage());
    return patch;
  }

  private async takePatch({ patchUri, digest }: FetchPatchRet): Promise<HotUpdateResult> {
    this.patchUri = patchUri;
    this.observer.onDownload?.();
    const download = await downloadThroughShell(HOT_UPDATE_URL_ROOT + patchUri, digest, this.observer);
    this.observer.onDownloadDone?.(download.errcode, download.errorMessage());
    if (!download.isSuccess()) return failure(download);
    LocalStore.set(LSK_START_WITHOUT_RESTART, 1);
    return restartFromPatchFolder();
  }
}
