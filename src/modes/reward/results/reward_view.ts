import { UI_reward_view } from '../../../screen_bindings/reward';
import type { RewardItem } from '../reward_item';
import { ResultFlow } from './result_flow';

/** What the player has just got, wherever that was. */
export class RewardView extends UI_reward_view {
  private readonly flow = new ResultFlow(this);

  override initUI(): void {
    super.initUI();
    this.closeOnTap(this.m_bg);
  }

  override async open(items: readonly RewardItem[], done?: () => void): Promise<void> {
    this.flow.begin(done);
    await super.open();
    this.flow.fill(this.m_list_item, items);
    await this.flow.closeAfter(null, 15);
  }

  override async close(): Promise<void> {
    await this.flow.end();
    await super.close();
  }
}
