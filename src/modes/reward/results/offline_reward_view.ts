/*
 * Shows how long the player was away and what was earned meanwhile, in big cells that stress the
 * amount. There is no count-down, so the window waits until it is closed.
 */
import { duration, format } from '../../../framework/text';
import { UI_offline_reward_view } from '../../../screen_bindings/reward';
import type { RewardItem } from '../reward_item';
import { resultOf } from './result_flow';

/** What the hero has earned while the player was away. */
export class OfflineRewardView extends resultOf(UI_offline_reward_view) {
  override async open(offlineSec: number, items: readonly RewardItem[], done?: () => void): Promise<void> {
    await this.begin(done);
    this.m_time.text = format('已离线：{0}', duration(offlineSec, 'hms'));
    this.flow.display(this.m_list_item, items);
  }
}
