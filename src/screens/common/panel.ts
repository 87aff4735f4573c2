import { ColorMarkup } from '../../framework/markup';
import { settings } from '../../kit/settings';
import type { RichText, TextField } from '../../kit/text/text';
import type { UI_btn_function1 } from '../../screen_bindings/basic';
import type { BaseWindow } from '../base_window';

interface PanelParts {
  readonly m_header: TextField;
  readonly m_title: RichText;
  readonly m_acceptBtn: UI_btn_function1;
}

// biome-ignore lint/suspicious/noExplicitAny: TypeScript wants it of classes that are extended like this
type PanelClass = new (...args: any[]) => BaseWindow & PanelParts;

/** What the panels of alerts and of questions have in common. Each is made once and serves again and again. */
export function panelOf<T extends PanelClass>(Base: T) {
  return class extends Base {
    override closeOnViewOpen = false;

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
      for (const text of [this.m_header, this.m_title, this.m_acceptBtn.m_title])
        text.font = settings.defaultFont;
    }
  };
}
