/*
 * Asks for a count with a slider and keeps the title in step with it. `CountPicker` owns the
 * price, the limits and the answer; this window supplies the controls and gets each new count back
 * through `describe`. `open` prepares the answer and the offer before the window is shown.
 */
import type { Cost } from '../../core/misc/dialogs';
import { ColorMarkup } from '../../framework/markup';
import { format, thousands } from '../../framework/text';
import type { RewardItem } from '../../modes/reward/reward_item';
import { UI_confirmMultiRsPanel } from '../../screen_bindings/basic';
import { type CountCallback, CountPicker } from './count_picker';

/** Boxes of which players buy as many as they can. */
const boughtInBulk = /BX000[12]/;

/** Lets the player choose how many of something to buy. */
export class ExchangeItemWnd extends UI_confirmMultiRsPanel {
  private readonly picker = new CountPicker(this, count => this.describe(count));
  private target: RewardItem | null = null;

  override initUI(): void {
    super.initUI();
    this.picker.initUI();
    this.m_title.parser = ColorMarkup.parse;
    this.closeOnTap(this.m_cancelBtn);
  }

  /** A `limit` of 0 or less is none. */
  override async open(
    target: RewardItem,
    cost: Cost,
    price: number,
    limit: number,
    callback?: CountCallback,
  ): Promise<void> {
    this.picker.answer.promise(callback);
    // Must be set before `offer`, which already reports the first count; `describe` writes nothing
    // without a target.
    this.target = target;
    // The picker clamps the first count, so infinity becomes the maximum: 5 if five can be paid.
    this.picker.offer(cost, price, limit, boughtInBulk.test(target.id) ? Number.POSITIVE_INFINITY : 1);
    await super.open(target, cost, price, limit, callback);
  }

  private describe(count: number): void {
    const { target } = this;
    if (!target) return;
    const amount = thousands(target.amount * count);
    this.m_title.text = format('确定兑换 {0}x{1} 吗？\n\n{2}', target.getName(), amount, target.getDesc());
  }
}
