import { UI_adventure_dungeon_reward_view } from '../../../screen_bindings/reward';
import { setOwnVisible } from '../../../screens/own_members';
import type { DunBuff } from '../../adventure/dun_buff';
import { fillBuffList } from '../../adventure/screens/buff_list';
import type { RewardItem } from '../reward_item';
import { resultOf } from './result_flow';

/** The end of a dungeon adventure, with the buffs that the player has picked on the way. Needs the skill package. */
export class AdventureDunRewardView extends resultOf(UI_adventure_dungeon_reward_view) {
  override async open(
    won: boolean,
    buffs: readonly DunBuff[],
    items: readonly RewardItem[],
    done?: () => void,
  ): Promise<void> {
    await this.begin(done);
    this.ctr_result.selectedIndex = won ? 0 : 1;
    fillBuffList(this.m_list_sk, buffs);
    setOwnVisible(this, '_no_buffs', buffs.length === 0);
    this.flow.fill(this.m_list_reward, items);
    setOwnVisible(this, '_no_rewards', items.length === 0);
    (won ? this.tra_win : this.tra_lose).play();
  }
}
