import { host } from '../engine/host';
import { ResourceLoader } from '../engine/loader';
import { DeviceInfo } from '../framework/device';
import { Logger } from '../framework/logger';

/** Runs the game's code, which WeChat fetches first and the other hosts have in the package. */
export async function loadLogic(onProgress: (fraction: number) => void): Promise<void> {
  if (!DeviceInfo.isWeChat || !host.miniGame?.loadSubpackage) {
    ResourceLoader.inst.loadScript('subpackages/logic', 'game');
    return;
  }
  await host.miniGame.loadSubpackage('logic', progress => {
    const { totalBytesWritten, totalBytesExpectedToWrite } = progress;
    Logger.log('logic package', progress.progress, totalBytesWritten, totalBytesExpectedToWrite);
    onProgress(progress.progress / 100);
  });
  Logger.log('子包加载完成');
}
