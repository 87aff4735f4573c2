/*
 * Puts the given title and text into the window before it opens, without a backdrop.
 */
import { UI_rating_help } from '../../screen_bindings/login';

export class RatingHelpWnd extends UI_rating_help {
  protected override needsBackdrop = false;

  override async open(title: string, text: string): Promise<void> {
    this.m_title.text = title;
    this.m_faq_list.m_text.text = text;
    await super.open(title, text);
  }
}
