import { UI_function_unlock_panel } from '../../screen_bindings/common';

/** Tells the player that something new has opened. */
export class FunctionUnlockPanel extends UI_function_unlock_panel {
  override initUI(): void {
    super.initUI();
    this.closeOnTap(this.m_bg);
  }

  /** `page` as in the table `function_unlock`. */
  override async open(page?: number): Promise<void> {
    await super.open(page);
    if (page) this.ctr_function.selectedIndex = page - 1;
  }
}
