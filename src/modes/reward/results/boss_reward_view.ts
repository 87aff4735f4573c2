import { UI_boss_reward_view } from '../../../screen_bindings/reward';
import type { RewardItem } from '../reward_item';
import { bigRewardItemComPool } from '../reward_lists';
import { ResultFlow } from './result_flow';

/** What a boss has left behind. */
export class BossRewardView extends UI_boss_reward_view {
  private readonly flow = new ResultFlow(this);

  override async open(items: readonly RewardItem[], done?: () => void): Promise<void> {
    this.flow.begin(done);
    await super.open();
    this.flow.fill(this.m_list_item, items, bigRewardItemComPool);
    await this.flow.closeAfter(this.tra_win, 5);
  }

  override async close(): Promise<void> {
    await this.flow.end();
    await super.close();
  }
}
