/*
 * Lists the rewards of a boss in big cells, then closes itself 5 seconds after the win transition.
 * `begin` comes first, so that `done` is kept before anything can close the window.
 */
import { UI_boss_reward_view } from '../../../screen_bindings/reward';
import type { RewardItem } from '../reward_item';
import { bigRewardItemComPool } from '../reward_lists';
import { resultOf } from './result_flow';

/** What a boss has left behind. */
export class BossRewardView extends resultOf(UI_boss_reward_view) {
  override async open(items: readonly RewardItem[], done?: () => void): Promise<void> {
    await this.begin(done);
    this.flow.fill(this.m_list_item, items, bigRewardItemComPool);
    await this.flow.closeAfter(this.tra_win, 5);
  }
}
