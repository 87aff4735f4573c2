/*
 * Loads the shared UI package behind a simulated progress bar, then gives the mask helper and the
 * toaster the panels they show. The package has to come first: a failed load returns success false
 * before anything is bound or registered. On mini-game hosts the share menu is installed last.
 */
import { DeviceInfo } from '../../framework/device';
import { TipToaster } from '../../framework/tips';
import { installShareMenu } from '../../platforms/minigame/share_menu';
import { bindUI } from '../../screen_bindings/basic';
import { AlertPanel } from '../../screens/common/alert_panel';
import { ConfirmPanel } from '../../screens/common/confirm_panel';
import { FakeProgress } from '../../screens/common/fake_progress';
import { MaskUtils } from '../../screens/common/mask_utils';
import { TipsCom } from '../../screens/common/tips_com';
import { WaitPanel } from '../../screens/common/wait_panel';
import { loadPackage } from '../res/screens';
import type { LaunchContext, LaunchStep } from './launch_step';
import { updateLoadingProgress } from './progress';

function showPercent(percent: number): void {
  // Percent runs from 0 to 100, the bar from 0 to 1: 37.2 sends "0.37" to the bar and writes 38%
  // in the text, which is rounded up.
  updateLoadingProgress(percent / 100, `加载资源 ${Math.ceil(percent)}%`);
}

async function withProgress<T>(work: Promise<T>): Promise<T> {
  const progress = new FakeProgress(showPercent);
  progress.start();
  const result = await work;
  // Stopped before the final 100 is shown, so that no later tick can pull the bar back. A load
  // that resolves to false ends at 100 too.
  progress.stop();
  showPercent(100);
  return result;
}

/** Brings what all screens share: buttons, dialogs, tips and masks. */
export class RegisterWidget implements LaunchStep {
  readonly name = '注册组件';

  async execute(context: LaunchContext): Promise<LaunchContext> {
    if (!(await withProgress(loadPackage('ui/basic')))) return { ...context, success: false };
    bindUI();
    MaskUtils.registerNetMask(WaitPanel.create());
    const toaster = TipToaster.inst;
    toaster.setAlertPanel(AlertPanel.create());
    toaster.setConfirmPanel(ConfirmPanel.create());
    // A factory, unlike the single alert and confirm panels above: each call makes a new tip.
    toaster.setTipFactory(() => TipsCom.create());
    if (DeviceInfo.isMiniGame) await installShareMenu();
    return context;
  }
}
