import { SplitResUpdate } from '../../platforms/update/split_res_update';
import type { LaunchContext, LaunchStep } from './launch_step';
import { updateLoadingHint, withSizes } from './progress';

export class SplitPackage implements LaunchStep {
  readonly name = '下载必要资源';

  async execute(context: LaunchContext): Promise<LaunchContext> {
    updateLoadingHint('检查更新[1/2]');
    await SplitResUpdate.inst.checkSplitRes({
      onDownload: () => updateLoadingHint('更新资源'),
      onDownloadProgress: (current, total) => updateLoadingHint(withSizes('更新资源', current, total)),
      onUnzipProgress: () => updateLoadingHint('解压资源'),
      onDownloadDone: () => updateLoadingHint(''),
    });
    return context;
  }
}
