/*
 * Keeps the launch waiting until the update manager reports success or a restart. Meanwhile the
 * manager calls the observer, which turns each stage into a hint or a position of the loading bar.
 * A failed round is told, waited out and repeated without limit.
 */
import { TimerService } from '../../framework/timers';
import { HotUpdateMgr } from '../../platforms/update/hot_update_mgr';
import type { HotUpdateObserver } from '../../platforms/update/observers';
import type { LaunchContext, LaunchStep } from './launch_step';
import { updateLoadingHint, updateLoadingProgress, withSizes } from './progress';

const RETRY_MS = 5000;

/**
 * Code 0 means success and clears the hint; otherwise the message stays to be read.
 */
function showResult(code: number, message: string): void {
  updateLoadingHint(code === 0 ? '' : message);
}

const observer: HotUpdateObserver = {
  onCheckVersion: () => updateLoadingHint('检查更新[2/2]'),
  onCheckVersionDone: showResult,
  onFetchPatchUri: () => updateLoadingHint('检查更新[2/2]'),
  onFetchPatchUriDone: showResult,
  onDownload: () => updateLoadingHint('更新资源'),
  onDownloadProgress: (current, total) =>
    updateLoadingProgress(current / total, withSizes('更新资源', current, total)),
  onUnzipProgress: (current, total) => updateLoadingProgress(current / total, '解压资源'),
  onDownloadDone: (code, message) =>
    updateLoadingProgress(0, code === 0 ? '更新完成[2/2]' : `${message}, 更新失败，重试中`),
};

/** Brings the newest version; tries until it has succeeded. */
export class HotUpdate implements LaunchStep {
  readonly name = '更新';

  async execute(context: LaunchContext): Promise<LaunchContext> {
    // Registered once, outside the loop, so that further rounds do not register it again.
    HotUpdateMgr.inst.registerObserver(observer);
    for (;;) {
      const { success, reason, restarting } = await HotUpdateMgr.inst.hotUpdate();
      // Tested before success, since a restart ends the launch whatever else the result says.
      if (restarting) return { ...context, restarting };
      if (success) break;
      updateLoadingProgress(0, `${reason}, 检查失败，重试中`);
      // The failure text stays readable during this pause.
      await TimerService.inst.waitTime(RETRY_MS);
      updateLoadingProgress(0);
    }
    updateLoadingProgress(0);
    return context;
  }
}
