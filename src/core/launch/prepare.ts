/*
 * Settles the basics: orientation, mini-game type, global configuration, version, locale and
 * platform environment. The awaits run one after another, so each part may rely on those before
 * it.
 */
import * as env from '../../platforms/env';
import { HotUpdateMgr } from '../../platforms/update/hot_update_mgr';
import { GlobalConfig } from '../config/global_config';
import { LanguageMgr } from '../config/language_mgr';
import { Orientation, setOrientation } from '../define';
import type { LaunchContext, LaunchStep } from './launch_step';

export class Prepare implements LaunchStep {
  readonly name = '初始化基础信息';

  async execute(context: LaunchContext): Promise<LaunchContext> {
    // Anything but exactly 'portrait', undefined included, gives landscape.
    const portrait = globalThis.orientation_type === 'portrait';
    setOrientation(portrait ? Orientation.PORTRAIT : Orientation.LANDSCAPE);
    env.markMiniGameType();
    await GlobalConfig.inst.initGlobalConfig();
    // Set after initGlobalConfig has finished, so that nothing it loads can overwrite the version.
    GlobalConfig.inst.version = HotUpdateMgr.inst.version;
    await LanguageMgr.inst.initLocale();
    await env.init();
    return context;
  }
}
