/*
 * Loads and binds the interface packages one by one, then the equipment's resources, while the
 * login to the host runs alongside. The step waits for both, but only the loading decides whether
 * it succeeds.
 */
import * as equip from '../../equipment/equip';
import { DeviceInfo } from '../../framework/device';
import { Logger } from '../../framework/logger';
import * as common from '../../screen_bindings/common';
import * as home from '../../screen_bindings/home';
import * as login from '../../screen_bindings/login';
import * as npc from '../../screen_bindings/npc';
import { GlobalConfig } from '../config/global_config';
import { loadPackage } from '../res/screens';
import type { LaunchContext, LaunchStep } from './launch_step';
import { updateLoadingHint, updateLoadingProgress } from './progress';

/** Brings the packages that the first screens need; false when one is missing. */
async function loadPackages(): Promise<boolean> {
  // Elsewhere than in a mini-game the spread of false adds nothing. The order of the keys is the
  // order of loading.
  const binders = { common, login, home, ...(DeviceInfo.isMiniGame && { npc }) };
  const names = Object.entries(binders);
  for (const [index, [name, { bindUI }]] of names.entries()) {
    Logger.log(`load ${name}`);
    // The binding below must wait for its package; the first one missing ends the loading.
    if (!(await loadPackage(`ui/${name}`))) return false;
    bindUI();
    // With three packages the first gives 1/3, shown as 34% because of the rounding up.
    const part = (index + 1) / names.length;
    updateLoadingProgress(part, `加载资源 ${Math.ceil(100 * part)}%`);
  }
  updateLoadingHint('加载资源');
  if (!(await equip.load())) return false;
  Logger.log('loadPackages done');
  return true;
}

export class LoadResource implements LaunchStep {
  readonly name = '加载资源';

  async execute(context: LaunchContext): Promise<LaunchContext> {
    // Started before the packages to save time. It catches its own errors, so the later await
    // cannot throw.
    const hostLogin = GlobalConfig.inst.isSDKLogin ? this.loginToHost() : null;
    const success = await loadPackages();
    await hostLogin;
    updateLoadingHint('');
    return { ...context, success };
  }

  /** The login itself tries again when this fails. */
  private async loginToHost(): Promise<void> {
    try {
      await platform.init();
      await platform.login();
    } catch (error) {
      Logger.error('The host has not logged the player in', error);
    }
  }
}
