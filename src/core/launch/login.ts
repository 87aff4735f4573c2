import type { Container } from 'pixi.js';
import { gameLogic } from '../../engine/host';
import { Logger } from '../../framework/logger';
import { tween } from '../../framework/tweens';
import { ApkUpdateMgr } from '../../platforms/update/apk_update_mgr';
import { LanguageMgr } from '../config/language_mgr';
import { LoginMgr } from '../login/login_mgr';
import type { LaunchContext, LaunchStep } from './launch_step';

async function initAdapters(): Promise<void> {
  try {
    platform.initPermission();
    await sharePlatform.init();
    await adsPlatform.init();
  } catch (error) {
    Logger.error('The services of the host are not complete', error);
  }
}

async function fadeOut(logo: Container): Promise<void> {
  void tween(logo.scale, { x: 1.2 * logo.scale.x, y: 1.2 * logo.scale.y }, 200);
  await tween(logo, { alpha: 0 }, 200).done;
  if (!logo.destroyed) logo.visible = false;
}

export class Login implements LaunchStep {
  readonly name = '登录';

  async execute(context: LaunchContext): Promise<LaunchContext> {
    // While the player reads the login screen, nothing else has to be fetched.
    void LanguageMgr.inst.loadRareCharacters();
    await LoginMgr.inst.enterLogin(context);
    await initAdapters();
    await ApkUpdateMgr.inst.tryCheckApkUpdate();
    const logo = gameLogic().getLogoNode?.();
    if (logo) void fadeOut(logo);
    await LoginMgr.inst.onLoginDone();
    return context;
  }
}
