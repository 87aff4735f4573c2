import { GlobalConfig } from '../../core/config/global_config';
import { host } from '../../engine/host';
import { AssetType, ResourceLoader } from '../../engine/loader';
import { isRecord } from '../../framework/codec';
import { Logger } from '../../framework/logger';
import { singleton } from '../../framework/singleton';
import { LocalStore } from '../../framework/store';
import { TimerService } from '../../framework/timers';
import { NATIVE_SPLIT_INFO_ROOT, NATIVE_SPLIT_INFO_URL } from './endpoints';
import { lookIntoPatchFolder } from './hot_update_mgr';
import type { SplitResUpdateObserver } from './observers';
import { askUpdateServer } from './request';
import { SplitInfoRet } from './results';
import { downloadThroughShell } from './shell_download';

const STORE_KEY = '____split_info____';
const RETRY_MS = 100;

/** What the device has fetched, and for which package. */
interface SplitInfo {
  done: 0 | 1;
  finishList: string[];
  version: number;
  /** The files lie in the patch folder, which goes with the package that has fetched them. */
  package: string;
}

function readSplitInfo(): SplitInfo {
  const version = GlobalConfig.inst.splitResVersion;
  const fresh: SplitInfo = { done: 0, finishList: [], version, package: host.native?.packageVersion ?? '' };
  const stored = LocalStore.getJson(STORE_KEY);
  if (!isRecord(stored) || !Array.isArray(stored.finishList)) return fresh;
  const isCurrent = (stored.version ?? version) === version && stored.package === fresh.package;
  return isCurrent ? { ...fresh, done: stored.done === 1 ? 1 : 0, finishList: stored.finishList } : fresh;
}

/** Looks for the one that the launch needs first. */
async function hasFiles(): Promise<boolean> {
  // An app that was killed when it had just fetched them does not know yet where they lie.
  lookIntoPatchFolder();
  return ResourceLoader.inst.load('ui/loading', AssetType.Json).then(
    () => true,
    () => false,
  );
}

async function fetchList(observer: SplitResUpdateObserver): Promise<SplitInfoRet> {
  const { subChannel, splitResVersion } = GlobalConfig.inst;
  const query = { subchannel: subChannel, ...(splitResVersion > 0 && { ver: splitResVersion }) };
  for (;;) {
    const list = await askUpdateServer(NATIVE_SPLIT_INFO_URL, query, new SplitInfoRet());
    observer.onDownloadDone?.(list.errcode, list.errorMessage());
    if (list.isSuccess()) return list;
    Logger.warn(list.errorMessage());
    await TimerService.inst.waitTime(RETRY_MS);
  }
}

/** Fetches the resources that an Android package has left out, over as many starts as it takes. */
export class SplitResUpdate {
  @singleton static accessor inst: SplitResUpdate;

  private readonly info = readSplitInfo();
  private running = false;

  /** Ends when all files are there; at once where none are needed, or they are being fetched already. */
  async checkSplitRes(observer: SplitResUpdateObserver): Promise<void> {
    if (!GlobalConfig.inst.isPkgSplitRes || this.running) return;
    this.running = true;
    try {
      if (this.info.done) {
        if (await hasFiles()) return;
        // A backup has brought the texts to a new phone, and not the files.
        Object.assign(this.info, { done: 0, finishList: [] });
        this.save();
      }
      const list = await fetchList(observer);
      while (!(await this.fetchMissing(list, observer))) await TimerService.inst.waitTime(RETRY_MS);
      this.info.done = 1;
      this.save();
    } finally {
      this.running = false;
    }
    observer.onDownloadDone?.(0, '');
  }

  /** One pass over the list; true when no file has failed. */
  private async fetchMissing(list: SplitInfoRet, observer: SplitResUpdateObserver): Promise<boolean> {
    const isMissing = (name: string) => !this.info.finishList.includes(name);
    observer.onDownload?.();
    for (const [name, digest] of list.digests) {
      if (!isMissing(name)) continue;
      const download = await downloadThroughShell(NATIVE_SPLIT_INFO_ROOT + name, digest, observer);
      if (download.isSuccess()) {
        this.info.finishList.push(name);
        this.save();
      } else {
        Logger.warn(name, download.errorMessage());
      }
      observer.onDownloadDone?.(download.errcode, download.errorMessage());
    }
    return ![...list.digests.keys()].some(isMissing);
  }

  private save(): void {
    LocalStore.set(STORE_KEY, JSON.stringify(this.info));
  }
}
