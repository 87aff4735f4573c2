import { ColorMarkup } from '../../framework/markup';
import type { ConfirmPanel as Panel } from '../../framework/tips';
import { build } from '../../kit/binding';
import { settings } from '../../kit/settings';
import type { RichText } from '../../kit/text';
import { type UI_btn_function1, UI_confirmPanel } from '../../screen_bindings/basic';

/** Asks every question of the game that is answered with yes or no, one after another. */
export class ConfirmPanel extends UI_confirmPanel implements Panel {
  override closeOnViewOpen = false;

  static override create(): ConfirmPanel {
    return build(ConfirmPanel.URL, ConfirmPanel);
  }

  override onConstruct(): void {
    super.onConstruct();
    this.m_title.parser = ColorMarkup.parse;
  }

  getTitle(): RichText {
    return this.m_title;
  }

  getAcceptBtn(): UI_btn_function1 {
    return this.m_acceptBtn;
  }

  getCancelBtn(): UI_btn_function1 {
    return this.m_cancelBtn;
  }

  /** The panel may be older than the font of the player's language. */
  setFont(): void {
    const { m_acceptBtn, m_cancelBtn, m_title, m_header } = this;
    for (const text of [m_acceptBtn.m_title, m_cancelBtn.m_title, m_title, m_header])
      text.font = settings.defaultFont;
  }
}
