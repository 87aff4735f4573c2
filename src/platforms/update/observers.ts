// What an update tells whoever shows how it goes on.

type Done = (errcode: number, message: string) => void;
type Progress = (current: number, total: number) => void;

export interface SplitResUpdateObserver {
  onDownload?(): void;
  /** In bytes. */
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
