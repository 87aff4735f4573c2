/*
 * Turns a click on the button into a request to the screen manager to close what contains it.
 */
import { ScreenManager } from '../../framework/screens';
import { UI_btn_close } from '../../screen_bindings/basic';
import { BaseView } from '../base_view';
import { BaseWindow } from '../base_window';

/** Closes the window or view that it lies on. */
export class CloseBtn extends UI_btn_close {
  override onConstruct(): void {
    super.onConstruct();
    this.on('click', this.closeScreen, this);
  }

  private closeScreen(): void {
    // The direct parent alone counts: inside a nested component the button does nothing.
    const screen = this.parent;
    if (screen instanceof BaseView || screen instanceof BaseWindow) void ScreenManager.inst.closeView(screen);
  }
}
