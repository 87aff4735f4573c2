/*
 * Lists rewards just received and closes on a tap on the background or after 15 seconds. It passes
 * no transition, so the count-down starts as soon as the list is filled.
 */
import { UI_reward_view } from '../../../screen_bindings/reward';
import type { RewardItem } from '../reward_item';
import { resultOf } from './result_flow';

/** What the player has just got, wherever that was. */
export class RewardView extends resultOf(UI_reward_view) {
  override initUI(): void {
    super.initUI();
    this.closeOnTap(this.m_bg);
  }

  override async open(items: readonly RewardItem[], done?: () => void): Promise<void> {
    await this.begin(done);
    this.flow.fill(this.m_list_item, items);
    await this.flow.closeAfter(null, 15);
  }
}
