/*
 * Shows one activity goal in a pooled list cell. The reward button is wired once at construction
 * and claims whatever goal setItem stored last, so a reused cell needs no new listener.
 */
import { formatStr } from '../../core/misc/values';
import { ObjectPool } from '../../framework/pool';
import { build } from '../../kit/packages/binding';
import { ActItemStatus } from '../../messages/activity_pb';
import { fillRewardList } from '../../modes/reward/reward_lists';
import { UI_act_item } from '../../screen_bindings/activity';
import { onPress } from '../../screens/press';
import type { ActItem } from './act_item';
import { claim } from './claim';

/** A goal of an activity, how far the player has come, and its reward. */
export class RwdItemCom extends UI_act_item {
  static override create(): RwdItemCom {
    return build(RwdItemCom.URL, RwdItemCom);
  }

  private item: ActItem | null = null;

  override onConstruct(): void {
    super.onConstruct();
    onPress(this.m_btn_reward, async () => this.item && claim(this.item));
  }

  setItem(item: ActItem): void {
    const { desc, finishCnt, totalCnt, status } = item;
    this.item = item;
    // Progress is capped at the goal: with finishCnt 7 and totalCnt 5, both numbers handed to the
    // text are 5.
    this.m_title.text = formatStr(desc, totalCnt, Math.min(finishCnt, totalCnt));
    // A status above REWARDED shows the page of REWARDED.
    this.ctr_status.selectedIndex = Math.min(status, ActItemStatus.REWARDED);
    fillRewardList(this.m_list_reward, item.rewards);
  }

  resetOnReturnToPool(): boolean {
    // No reward cells stay in the list while this cell waits in the pool.
    this.m_list_reward.itemCount = 0;
    return true;
  }
}

export const rwdItemComPool = new ObjectPool(10, RwdItemCom.create);
