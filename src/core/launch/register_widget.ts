import { DeviceInfo } from '../../framework/device';
import { random } from '../../framework/random';
import { TimerService } from '../../framework/timers';
import { TipToaster } from '../../framework/tips';
import { installShareMenu } from '../../platforms/minigame/share_menu';
import { bindUI } from '../../screen_bindings/basic';
import { AlertPanel } from '../../screens/common/alert_panel';
import { ConfirmPanel } from '../../screens/common/confirm_panel';
import { MaskUtils } from '../../screens/common/mask_utils';
import { TipsCom } from '../../screens/common/tips_com';
import { WaitPanel } from '../../screens/common/wait_panel';
import { loadPackage } from '../res/screens';
import type { LaunchContext, LaunchStep } from './launch_step';
import { updateLoadingProgress } from './progress';

const TICK_MS = 100;

function showPercent(percent: number): void {
  updateLoadingProgress(percent / 100, `加载资源 ${Math.ceil(percent)}%`);
}

/** Lets the bar grow at a guess while something runs that does not tell how far it is. */
async function withProgress<T>(work: Promise<T>): Promise<T> {
  let percent = 0;
  const owner = {};
  const grow = () => {
    percent = Math.min(100, percent + 1 + 5 * random.next());
    showPercent(percent);
  };
  TimerService.inst.add(TICK_MS, -1, grow, owner);
  const result = await work;
  TimerService.inst.removeOwner(owner);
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
    toaster.setTipFactory(() => TipsCom.create());
    if (DeviceInfo.isMiniGame) await installShareMenu();
    return context;
  }
}
