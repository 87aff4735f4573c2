import { DeviceInfo } from '../../framework/device';
import { LanguageMgr } from '../config/language_mgr';
import type { LaunchContext, LaunchStep } from './launch_step';
import { updateLoadingHint } from './progress';

export class LoadFont implements LaunchStep {
  readonly name = '加载字体';

  async execute(context: LaunchContext): Promise<LaunchContext> {
    updateLoadingHint('加载字体');
    // Mini-game hosts have Chinese letters of their own to begin with.
    await LanguageMgr.inst.loadFontByLocale(!DeviceInfo.isMiniGame);
    return context;
  }
}
