// What the launch asks of the hosts' services. `src/main.ts` puts them here; what is missing is left out.

type Done = (code: number, message: string) => void;
type Progress = (current: number, total: number) => void;

export interface SplitResUpdateObserver {
  onDownload?(): void;
  onDownloadProgress?: Progress;
  onUnzipProgress?: Progress;
  onDownloadDone?: Done;
}

export interface HotUpdateObserver extends SplitResUpdateObserver {
  onCheckVersion?(): void;
  onCheckVersionDone?: Done;
  onFetchPatchUri?(): void;
  onFetchPatchUriDone?: Done;
}

export interface HotUpdateResult {
  success: boolean;
  reason: string;
  /** The client begins anew by itself. */
  restarting?: boolean;
}

export interface MiniGameArchives {
  loadRemoteImportZipFile(name: string, onProgress: ArchiveProgress): Promise<boolean>;
  loadRemoteRawAssetsZipFile(name: string, onProgress: ArchiveProgress): Promise<boolean>;
}

export type ArchiveProgress = (progress: {
  totalBytesWritten: number;
  totalBytesExpectedToWrite: number;
}) => void;

export const outside: {
  /** Makes the adapters of the running host, and on mini-game hosts what its files need. */
  initHost?(): Promise<void>;
  /** Fetches what the Android package lacks; returns at once where nothing does. */
  checkSplitRes?(observer: SplitResUpdateObserver): Promise<void>;
  hotUpdate?(observer: HotUpdateObserver): Promise<HotUpdateResult>;
  /** Set on mini-game hosts that fetch their first files as archives. */
  miniGameArchives?(): MiniGameArchives | null;
  /** Offers a newer mini-game package. */
  checkMiniGamePackageUpdate?(): Promise<void>;
  /** Lets players of a mini-game invite others. */
  enableShareMenu?(): Promise<void>;
  /** May restart the client for a newer package of the store. */
  tryCheckApkUpdate?(): Promise<void>;
} = {};
