/*
 * Fills a yes-or-no window with a title and a price and hands the choice to an `Answer`. `open`
 * registers the callback first, then opens the window and writes the texts; the two buttons finish
 * the answer later. A shortage changes the look of the accept button but does not block it.
 */
import type { Cost } from '../../core/misc/dialogs';
import { ColorMarkup } from '../../framework/markup';
import { thousands } from '../../framework/text';
import { UI_confirmRsPanel } from '../../screen_bindings/basic';
import { Answer } from '../answer';
import { holdingOf } from './holding';

/** Asks whether the player wants to pay a price. A price that is too high is only marked. */
export class ConfirmResWnd extends UI_confirmRsPanel {
  /**
   * The false is what the caller gets when the window goes away without a choice.
   */
  private readonly answer = new Answer<[accepted: boolean]>(this, false);

  override initUI(): void {
    super.initUI();
    this.m_title.parser = ColorMarkup.parse;
    this.m_acceptBtn.on('click', () => this.answer.finish(true));
    this.m_cancelBtn.on('click', () => this.answer.finish(false));
  }

  override async open(
    title: string,
    cost: Cost,
    amount = 0,
    markShortage = false,
    callback?: (accepted: boolean) => void,
  ): Promise<void> {
    this.answer.promise(callback);
    await super.open(title, cost, amount, markShortage, callback);
    this.m_title.text = title;
    this.showPrice(cost, amount, markShortage);
  }

  /**
   * With 50 owned, a price of 60 selects page 1 if shortages are marked and page 0 if not. A cost
   * without a holding keeps the icon and page as they were.
   */
  private showPrice(cost: Cost, amount: number, markShortage: boolean): void {
    const { m_res, m_res_icon, ctr_enough } = this.m_acceptBtn;
    m_res.text = amount > 0 ? thousands(amount) : '免费';
    const holding = holdingOf(cost);
    if (!holding) return;
    m_res_icon.url = holding.icon;
    ctr_enough.selectedIndex = markShortage && holding.amount < amount ? 1 : 0;
  }
}
