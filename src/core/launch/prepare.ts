import { build } from '../../framework/build';
import { DeviceInfo } from '../../framework/device';
import { GlobalConfig } from '../config/global_config';
import { LanguageMgr } from '../config/language_mgr';
import { Orientation, setOrientation } from '../define';
import type { LaunchContext, LaunchStep } from './launch_step';
import { outside } from './outside';

export class Prepare implements LaunchStep {
  readonly name = '初始化基础信息';

  async execute(context: LaunchContext): Promise<LaunchContext> {
    const portrait = globalThis.orientation_type === 'portrait';
    setOrientation(portrait ? Orientation.PORTRAIT : Orientation.LANDSCAPE);
    DeviceInfo.markMiniGameType(build.miniGameType);
    await GlobalConfig.inst.initGlobalConfig();
    await LanguageMgr.inst.initLocale();
    await outside.initHost?.();
    return context;
  }
}
