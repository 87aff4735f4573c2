import type { ConfirmPanel as Panel } from '../../framework/tips';
import { build } from '../../kit/packages/binding';
import { settings } from '../../kit/settings';
import { type UI_btn_function1, UI_confirmPanel } from '../../screen_bindings/basic';
import { panelOf } from './panel';

/** Asks every question of the game that is answered with yes or no, one after another. */
export class ConfirmPanel extends panelOf(UI_confirmPanel) implements Panel {
  static override create(): ConfirmPanel {
    return build(ConfirmPanel.URL, ConfirmPanel);
  }

  getCancelBtn(): UI_btn_function1 {
    return this.m_cancelBtn;
  }

  override setFont(): void {
    super.setFont();
    this.m_cancelBtn.m_title.font = settings.defaultFont;
  }
}
