// For tests of screens: what the launch brings before the first window opens.

import { ResourceMgr } from '../core/player/resource_mgr';
import { ScreenManager } from '../framework/screens';
import { TipToaster } from '../framework/tips';
import { packages } from '../kit/packages/packages';
import { setTemplateExtension } from '../screen_bindings/ui_template';
import { init } from './common';
import { AlertPanel } from './common/alert_panel';
import { ConfirmPanel } from './common/confirm_panel';
import { MaskUtils } from './common/mask_utils';
import { TipsCom } from './common/tips_com';
import { WaitPanel } from './common/wait_panel';

/** Loads the packages, each with its binder, and registers the shared dialogs, tips and masks. */
export async function loadScreens(...names: string[]): Promise<void> {
  await Promise.all(names.map(async name => packages.add(await packages.load(`ui/${name}`))));
  setTemplateExtension();
  ScreenManager.inst = new ScreenManager();
  TipToaster.inst = new TipToaster();
  ResourceMgr.init();
  init();
  MaskUtils.registerNetMask(WaitPanel.create());
  TipToaster.inst.setAlertPanel(AlertPanel.create());
  TipToaster.inst.setConfirmPanel(ConfirmPanel.create());
  TipToaster.inst.setTipFactory(TipsCom.create);
}
