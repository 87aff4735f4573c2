import { ScreenManager } from '../../framework/screens';
import type { Press } from '../../kit/input/press';
import { UI_close_bg } from '../../screen_bindings/basic';
import { BaseWindow } from '../base_window';

/** Fills the screen behind a window, which a touch beside it closes when the package says so. */
export class CloseBg extends UI_close_bg {
  override onPlaced(): void {
    super.onPlaced();
    if (this.parent) this.relations.add(this.parent, 'cm');
    if (this.data === 'true') this.on('click', this.closeWindow, this);
  }

  private closeWindow(press: Press): void {
    // That touch has closed a smaller window above already.
    if (press.outside) return;
    const window = [this.parent, this.parent?.parent].find(parent => parent instanceof BaseWindow);
    if (window) void ScreenManager.inst.closeView(window);
  }
}
