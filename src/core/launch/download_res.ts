import { Logger } from '../../framework/logger';
import { GlobalConfig } from '../config/global_config';
import type { LaunchContext, LaunchStep } from './launch_step';
import { type ArchiveProgress, outside } from './outside';
import { updateLoadingProgress, withSizes } from './progress';

/** Reports may come out of order; the bar never goes back. */
function showProgress(text: string): ArchiveProgress {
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
    const archives = outside.miniGameArchives?.();
    if (!archives) return context;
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
