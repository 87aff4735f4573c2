/*
 * Hands one archive to the native app and waits for its closing message, passing progress on to
 * the observer meanwhile. The code in that message becomes the code of the result.
 */
import { NativeMessage } from '../../core/native/native_message';
import { NativeMsgCenter } from '../../core/native/native_msg_center';
import { host } from '../../engine/host';
import { claimPatchFolder } from '../../engine/search_paths';
import { getNativeLocalCacheDir } from './endpoints';
import type { SplitResUpdateObserver } from './observers';
import { DownloadPatchRet } from './results';

interface Progress {
  current: number;
  total: number;
}

/** Has the native app fetch an archive, check it against its digest if there is one, and unpack it as a patch. */
export async function downloadThroughShell(
  url: string,
  digest: string | undefined,
  observer: SplitResUpdateObserver,
): Promise<DownloadPatchRet> {
  const bridge = NativeMsgCenter.inst;
  const dir = getNativeLocalCacheDir();
  if (host.native) claimPatchFolder(host.native, dir);
  // Kept in constants so that the same functions can be removed below; otherwise the observer of
  // one archive would go on hearing the progress of the next.
  const onDownload = ({ current, total }: Progress) => observer.onDownloadProgress?.(current, total);
  const onUnzip = ({ current, total }: Progress) => observer.onUnzipProgress?.(current, total);
  bridge.addListener(NativeMessage.PATCH_PROGRESS, onDownload);
  bridge.addListener(NativeMessage.PATCH_UNZIP_PROGRESS, onUnzip);
  const answer = await bridge.sendAndWaitNativeMessage<{ errcode?: number }>(
    NativeMessage.PATCH,
    NativeMessage.PATCH_FINISH,
    { url, dir, digest },
  );
  bridge.removeListener(NativeMessage.PATCH_PROGRESS, onDownload);
  bridge.removeListener(NativeMessage.PATCH_UNZIP_PROGRESS, onUnzip);
  // An answer without a code counts as a failure: -1 has no text of its own, so the message ends
  // in `Unknown error`.
  return new DownloadPatchRet(answer?.errcode ?? -1);
}
