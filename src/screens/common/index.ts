// The dialogs, widgets and masks that all areas share.
import { registerView } from '../../core/res/screens';
import { factory } from '../../kit/packages/factory';
import { UI_btn_back, UI_btn_close, UI_close_bg } from '../../screen_bindings/basic';
import { UI_res_label } from '../../screen_bindings/common';
import { CloseBg } from './close_bg';
import { CloseBtn } from './close_btn';
import { ConfirmResWnd } from './confirm_res_wnd';
import { DescTipsWnd } from './desc_tips_wnd';
import { ExchangeItemWnd } from './exchange_item_wnd';
import { FuncResConfirmWnd } from './func_res_confirm_wnd';
import { FunctionUnlockPanel } from './function_unlock_panel';
import { ResLabel } from './res_label';

/** To be called when the packages are bound: some of their components get a class with more to it. */
export function init(): void {
  registerView(DescTipsWnd);
  registerView(ConfirmResWnd);
  registerView(ExchangeItemWnd);
  registerView(FuncResConfirmWnd);
  registerView(FunctionUnlockPanel);

  factory.register(UI_btn_close.URL, CloseBtn);
  factory.register(UI_btn_back.URL, CloseBtn);
  factory.register(UI_close_bg.URL, CloseBg);
  factory.register(UI_res_label.URL, ResLabel);
}
