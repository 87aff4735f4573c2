import { DeviceInfo } from '../../framework/device';
import { Logger } from '../../framework/logger';
import { MiniGameFileSystem } from '../../platforms/minigame/mini_game_file_system';
import type { OnProgress } from '../../platforms/minigame/transfers';
import { GlobalConfig } from '../config/global_config';
import type { LaunchContext, LaunchStep } from './launch_step';
import { updateLoadingProgress, withSizes } from './progress';

/** Reports may come out of order; the bar never goes back. */
function showProgress(text: string): OnProgress {
  let shown = 0;
  return ({ totalBytesWritten: written, totalBytesExpectedToWrite: total }) => {
    if (written <= shown) return;
    shown = written;
    updateLoadingProgress(written / total, withSizes(text, written, total));
  };
}

/** Brings the first files of a mini-game in two archives. Without them each file is fetched when it is needed. */
export class DownloadRes implements LaunchStep {
  readonly name = '下载初始资源';

  async execute(context: LaunchContext): Promise<LaunchContext> {
    if (!DeviceInfo.isMiniGame || !MiniGameFileSystem.inst.isNewDownloader) return context;
    const archives = MiniGameFileSystem.inst;
    const { version } = GlobalConfig.inst;
    const library = await archives.loadRemoteImportZipFile(
      `json_${version}.zip`,
      showProgress('检查初始资源信息'),
    );
    Logger.log('加载资源库信息：', library);
    const media = await archives.loadRemoteRawAssetsZipFile(
      `ui_${version}.zip`,
      showProgress('下载初始包资源'),
    );
    Logger.log('加载初始资源包：', media);
    return context;
  }
}
