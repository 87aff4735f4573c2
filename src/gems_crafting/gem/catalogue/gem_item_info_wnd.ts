/*
 * Shows one gem on the common gem card, with the buttons for setting it on and off hidden.
 */
import { ScreenManager } from '../../../framework/screens';
import { UI_gem_item_info } from '../../../screen_bindings/gem';
import { fillGemCard } from '../detail/gem_card';
import type { Gem } from '../gem';

/** A gem only to look at: one of the catalogue, or a reward. */
export class GemItemInfoWnd extends UI_gem_item_info {
  static async open(gem: Gem): Promise<void> {
    await ScreenManager.inst.openPopup(GemItemInfoWnd, gem, true);
  }

  override async open(gem: Gem, viewOnly = true): Promise<void> {
    fillGemCard(this, gem);
    // Replaces what fillGemCard() has just written, so it must follow it: a preview reads 20级
    // instead of 20级/20级.
    this.m_level.text = `${gem.level}级`;
    this.m_btn_seton.visible = false;
    this.m_btn_setoff.visible = false;
    this.m_chk_lock.ctr_button.selectedIndex = gem.lock ? 1 : 0;
    this.ctr_view.selectedIndex = viewOnly ? 1 : 0;
    await super.open(gem, viewOnly);
  }
}
