import { GlobalConfig } from '../../core/config/global_config';
import { LocalStorageKey } from '../../core/define';
import type { ServerListFile } from '../../core/network/outside';
import { assetLibrary } from '../../engine/library';
import { build } from '../../framework/build';
import { asRecord } from '../../framework/codec';
import { Logger } from '../../framework/logger';
import { singleton } from '../../framework/singleton';
import { LocalStore } from '../../framework/store';
import { MiniGameFileSystem } from '../minigame/mini_game_file_system';
import { xhrLoad } from '../minigame/transfers';
import { MINIGAME_VERSION_API_URL, miniGameRemoteAddress } from './endpoints';
import { readSettings } from './mini_game_settings';
import type { HotUpdateObserver } from './observers';
import { askUpdateServer } from './request';
import {
  DownloadPatchRet,
  failure,
  type HotUpdateResult,
  MiniGameCheckVersionRet,
  UP_TO_DATE,
  UpdateError,
} from './results';
import { compareVersion, isVersion, miniGameVersionInfo, packagedVersion, subTypeOf } from './versions';

const SETTINGS_FILE = 'settings.txt';

const storedVersions = () => asRecord(LocalStore.getJson(LocalStorageKey.LSD_MINI_GAME_VERSION));
const failed = (code: UpdateError) => failure(new DownloadPatchRet(code));

/** Brings a mini-game newer data and pictures than its package has, and the list of servers. */
export class MiniGameHotUpdateMgr {
  @singleton static accessor inst: MiniGameHotUpdateMgr;

  private readonly type = build.miniGameType;
  private readonly subType = subTypeOf(this.type);
  private readonly packaged = packagedVersion(miniGameVersionInfo, this.type, this.subType);
  /** That of the package, or a newer one that an update has brought. */
  version = this.storedVersion() ?? this.packaged;
  /** From the last version check. */
  serverlist: ServerListFile | null = null;

  async hotUpdate(observer: HotUpdateObserver): Promise<HotUpdateResult> {
    observer.onCheckVersion?.();
    const query = { build: this.type, os: this.subType };
    const check = await askUpdateServer(MINIGAME_VERSION_API_URL, query, new MiniGameCheckVersionRet());
    observer.onCheckVersionDone?.(check.errcode, check.errorMessage());
    if (!check.isSuccess()) return failure(check);
    this.serverlist = check.serverlist;

    const isOutdated = () => compareVersion(check.remoteVersion, this.version) > 0;
    if (!isOutdated() && this.version !== this.packaged) await this.useStoredVersion();
    return isOutdated() ? this.fetchVersion(check.remoteVersion, observer) : UP_TO_DATE;
  }

  /** Without its settings the stored version is worth nothing: the package's takes its place. */
  private async useStoredVersion(): Promise<void> {
    const settings = readSettings(await MiniGameFileSystem.inst.readFile(SETTINGS_FILE));
    if (settings) {
      assetLibrary.init(settings);
    } else {
      Logger.warn(`The settings of version ${this.version} are lost`);
      this.setVersion(this.packaged);
    }
  }

  private async fetchVersion(version: string, observer: HotUpdateObserver): Promise<HotUpdateResult> {
    const files = MiniGameFileSystem.inst;
    const hasData = await files.loadRemoteImportZipFile(`json_${version}.zip`, progress =>
      observer.onDownloadProgress?.(progress.totalBytesWritten, progress.totalBytesExpectedToWrite),
    );
    if (!hasData) return failed(UpdateError.ArchiveNotFetched);
    const text = await xhrLoad(miniGameRemoteAddress(`settings_${version}.txt`)).catch(() => '');
    if (!text) return failed(UpdateError.SettingsNotFetched);
    // Read first: garbage must not take the place of the settings that the device has.
    const settings = readSettings(text);
    if (!settings) return { success: false, reason: '加载载资源库配置出错，请清理资源后再试！' };
    if (!(await files.writeFile(SETTINGS_FILE, text))) return failed(UpdateError.SettingsNotSaved);
    observer.onDownloadDone?.(0, '');
    assetLibrary.init(settings);
    this.setVersion(version);
    return UP_TO_DATE;
  }

  /** Null unless it is newer than the package. */
  private storedVersion(): string | null {
    const stored = asRecord(storedVersions()[this.type])[this.subType];
    return isVersion(stored) && compareVersion(stored, this.packaged) > 0 ? stored : null;
  }

  private setVersion(version: string): void {
    this.version = version;
    GlobalConfig.inst.version = version;
    const all = storedVersions();
    const ofType = { ...asRecord(all[this.type]), [this.subType]: version };
    LocalStore.set(LocalStorageKey.LSD_MINI_GAME_VERSION, JSON.stringify({ ...all, [this.type]: ofType }));
  }
}
