import { SplitResUpdate } from '../../platforms/update/split_res_update';
import type { LaunchContext, LaunchStep } from './launch_step';
import { updateLoadingHint, withSizes } from './progress';

export class SplitPackage implements LaunchStep {
  readonly name = '下载必要资源';

  async execute(context: LaunchContext): Promise<LaunchContext> {
    // The next try begins at once: what has gone wrong stays to be read until something has arrived.
    let trouble = '';
    const tell = (text: string) => updateLoadingHint(trouble || text);
    tell('检查更新[1/2]');
    await SplitResUpdate.inst.checkSplitRes({
      onDownload: () => tell('更新资源'),
      onDownloadProgress: (current, total) =>
        updateLoadingHint(withSizes(trouble || '更新资源', current, total)),
      onUnzipProgress: () => tell('解压资源'),
      onDownloadDone(code, message) {
        trouble = code === 0 ? '' : `${message}, 更新失败，重试中`;
        tell('更新资源');
      },
    });
    return context;
  }
}
