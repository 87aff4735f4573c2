/*
 * Fills the character sheet by matching the names of `sheetRows` to the children of the property
 * panel, then marks the hero's main attribute. Values are written once, in `open`; a help text is
 * made when its button is clicked.
 */
import type { PlayerChar } from '../../../battle/hero/player_char';
import { showDescTipsWnd } from '../../../core/misc/dialogs';
import { type UI_prop_item, UI_prop_wnd } from '../../../screen_bindings/common';
import { Career } from '../career';
import { sheetRows } from './sheet_rows';

const CYAN = 0x00ffff;
const WHITE = 0xffffff;

/** The character sheet: every number of the hero as it is when the window opens. */
export class RolePropWnd extends UI_prop_wnd {
  override async open(hero: PlayerChar): Promise<void> {
    for (const [name, { value, help }] of Object.entries(sheetRows(hero))) {
      const row = this.m_prop.child<UI_prop_item>(name);
      // A row that the panel has no child for is skipped.
      if (!row) continue;
      row.m_value.text = value;
      row.m_btn_faq.on('click', () => showDescTipsWnd(help?.(row.data) ?? row.data, row.m_btn_faq));
    }
    this.markCareer(hero.career);
    await super.open(hero);
  }

  private markCareer(career: Career): void {
    const { ctr_career, m_STR, m_DEX, m_INT } = this.m_prop;
    // Careers count from 1, the controller's pages from 0: career 2 shows page 1.
    ctr_career.selectedIndex = career - 1;
    m_STR.m_title.color = career === Career.WARRIOR ? CYAN : WHITE;
    m_DEX.m_title.color = career === Career.HUNTER ? CYAN : WHITE;
    m_INT.m_title.color = career === Career.MAGE ? CYAN : WHITE;
  }
}
