// For tests of screens: what the launch brings before the first window opens.

import { ResourceMgr } from '../core/player/resource_mgr';
import { ObservableModel, observable } from '../framework/model';
import { ScreenManager } from '../framework/screens';
import { TipToaster } from '../framework/tips';
import { packages } from '../kit/packages/packages';
import { setTemplateExtension } from '../screen_bindings/ui_template';
import { init } from './common';
import { AlertPanel } from './common/alert_panel';
import { ConfirmPanel } from './common/confirm_panel';
import { MaskUtils } from './common/mask_utils';
import type { BagItem } from './common/outside';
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

/** A usable thing in the bag. */
export class TestItem extends ObservableModel implements BagItem {
  @observable accessor amount = 0;
  readonly desc = '一箱宝石';
  readonly url = '';
  readonly rare = 3;
  readonly usable = true;
  readonly selectable = false;
  readonly selectCnt = 0;
  readonly rewardTbl = '';

  constructor(
    readonly id: string,
    readonly name: string,
  ) {
    super();
  }
}
