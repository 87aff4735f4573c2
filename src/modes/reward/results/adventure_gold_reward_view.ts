/*
 * Shows how a gold adventure ended: the rounds beaten, the outcome and the rewards. `open` waits
 * for `begin`, which keeps `done` and brings up the window, and then fills it. It starts no
 * count-down, so the window stays until something closes it.
 */
import { UI_adventure_gold_reward_view } from '../../../screen_bindings/reward';
import { setOwnVisible } from '../../../screens/own_members';
import type { RewardItem } from '../reward_item';
import { resultOf } from './result_flow';

/** The end of a gold adventure. */
export class AdventureGoldRewardView extends resultOf(UI_adventure_gold_reward_view) {
  override async open(
    won: boolean,
    rounds: string,
    items: readonly RewardItem[],
    done?: () => void,
  ): Promise<void> {
    await this.begin(done);
    this.m_cnt.text = `本次共击败${rounds}轮宝库地精`;
    this.ctr_result.selectedIndex = won ? 0 : 1;
    this.flow.fill(this.m_list_reward, items);
    setOwnVisible(this, '_no_rewards', items.length === 0);
    (won ? this.tra_win : this.tra_lose).play();
  }
}
