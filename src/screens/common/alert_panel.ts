import { ColorMarkup } from '../../framework/markup';
import type { AlertPanel as Panel } from '../../framework/tips';
import { build } from '../../kit/binding';
import { settings } from '../../kit/settings';
import type { RichText } from '../../kit/text';
import { UI_alertPanel, type UI_btn_function1 } from '../../screen_bindings/basic';

/** Shows every alert of the game, one after another. */
export class AlertPanel extends UI_alertPanel implements Panel {
  override closeOnViewOpen = false;

  static override create(): AlertPanel {
    return build(AlertPanel.URL, AlertPanel);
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

  /** The panel may be older than the font of the player's language. */
  setFont(): void {
    for (const text of [this.m_acceptBtn.m_title, this.m_title, this.m_header])
      text.font = settings.defaultFont;
  }
}
