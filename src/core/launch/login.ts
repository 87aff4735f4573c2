/*
 * Leads the player through the login and readies the host's services afterwards. Fetching of later
 * packages and the fading of the logo run beside this path without holding it up. The login must
 * have ended before the adapters start, and the update check comes before the login is declared
 * done.
 */
import type { Container } from 'pixi.js';
import { gameLogic } from '../../engine/host';
import { DeviceInfo } from '../../framework/device';
import { Logger } from '../../framework/logger';
import { TimerService } from '../../framework/timers';
import { tween } from '../../framework/tweens';
import { packages } from '../../kit/packages/packages';
import { ApkUpdateMgr } from '../../platforms/update/apk_update_mgr';
import { LanguageMgr } from '../config/language_mgr';
import { LoginMgr } from '../login/login_mgr';
import type { LaunchContext, LaunchStep } from './launch_step';

/**
 * One after another in a single try: when sharing fails, ads are not started, but the launch goes
 * on.
 */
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
  // Not awaited, since it takes the same 200 ms as the fading below.
  void tween(logo.scale, { x: 1.2 * logo.scale.x, y: 1.2 * logo.scale.y }, 200);
  await tween(logo, { alpha: 0 }, 200).done;
  // Nobody waits for the fading, so the logo may have been destroyed meanwhile.
  if (!logo.destroyed) logo.visible = false;
}

/** What the choice of the role and the main window will ask for, one after another. */
const nextPackages = ['char', 'character', 'trainer', 'help', 'npc', 'skill', 'effect0', 'combat'];
/** The login screen comes first. */
const AHEAD_DELAY_MS = 300;

/** Only brings the files. Whoever needs one that does not come asks again, and tells. */
async function fetchAhead(): Promise<void> {
  if (!DeviceInfo.isBrowser) return;
  await TimerService.inst.waitTime(AHEAD_DELAY_MS);
  // Waits for all and never rejects, so the caller can drop the promise.
  await Promise.allSettled(nextPackages.map(name => packages.load(`ui/${name}`)));
}

export class Login implements LaunchStep {
  readonly name = '登录';

  async execute(context: LaunchContext): Promise<LaunchContext> {
    LanguageMgr.inst.offerRareCharacters();
    void fetchAhead();
    await LoginMgr.inst.enterLogin(context);
    await initAdapters();
    await ApkUpdateMgr.inst.tryCheckApkUpdate();
    const logo = gameLogic().getLogoNode?.();
    if (logo) void fadeOut(logo);
    await LoginMgr.inst.onLoginDone();
    return context;
  }
}
