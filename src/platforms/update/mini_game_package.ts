import { updateLoadingHint } from '../../core/launch/progress';
import { miniGameHost } from '../../engine/host';
import { Deferred } from '../../framework/async';
import { DeviceInfo } from '../../framework/device';

/** Lets the host fetch a newer package and offers it. Ends when there is none, or the player does not take it. */
export async function checkMiniGamePackageUpdate(): Promise<void> {
  const host = miniGameHost();
  const updates = host.getUpdateManager?.();
  if (!updates) return;
  const over = new Deferred();
  const goOn = () => {
    updateLoadingHint('');
    over.resolve();
  };
  updates.onCheckForUpdate(({ hasUpdate }) => {
    if (hasUpdate) updateLoadingHint('检测到新的版本，正在下载，请稍候...');
    else goOn();
  });
  updates.onUpdateReady(async () => {
    updateLoadingHint('');
    const confirmed = await host.showModal('更新提示', '新版本已下载，请重启游戏', false).catch(() => false);
    if (confirmed) updates.applyUpdate();
    else goOn();
  });
  updates.onUpdateFailed(goOn);
  // This host may never answer.
  if (!DeviceInfo.isDouyin) await over.promise;
}
