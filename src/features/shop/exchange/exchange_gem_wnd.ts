/*
 * Asks for a number of gem boxes. The counting and the player's answer belong to a `CountPicker`
 * that works on this window; the window itself adds the icon, the title and the way to the
 * catalogue.
 */
import type { Cost } from '../../../core/misc/dialogs';
import * as equip from '../../../equipment/equip';
import { ColorMarkup } from '../../../framework/markup';
import { ScreenManager } from '../../../framework/screens';
import * as gem from '../../../gems_crafting/gem';
import { GemIllustrateWnd } from '../../../gems_crafting/gem/catalogue/gem_illustrate_wnd';
import type { RewardItem } from '../../../modes/reward/reward_item';
import { UI_exchange_gem_wnd } from '../../../screen_bindings/shop';
import { type CountCallback, CountPicker } from '../../../screens/common/count_picker';
import { onPress } from '../../../screens/press';

/** Lets the player choose how many gem boxes to buy, and look up what they may hold. */
export class ExchangeGemWnd extends UI_exchange_gem_wnd {
  private readonly picker = new CountPicker(this);

  override initUI(): void {
    super.initUI();
    this.picker.initUI();
    this.m_title.parser = ColorMarkup.parse;
    this.closeOnTap(this.m_bg);
    onPress(this.m_btn_faq, openCatalogue);
  }

  override async open(
    target: RewardItem,
    cost: Cost,
    price: number,
    limit: number,
    callback?: CountCallback,
  ): Promise<void> {
    // The picker gets the callback and the offer before `super.open`, so the window is already
    // filled when it opens.
    this.picker.answer.promise(callback);
    this.m_icon.url = target.getIconUrl();
    this.m_title.text = target.getDesc();
    this.picker.offer(cost, price, limit);
    await super.open(target, cost, price, limit, callback);
  }
}

async function openCatalogue(): Promise<void> {
  // Equipment is loaded only after the gems have succeeded; if either load gives false, the
  // catalogue stays closed.
  if ((await gem.load()) && (await equip.load())) await ScreenManager.inst.open(GemIllustrateWnd);
}
