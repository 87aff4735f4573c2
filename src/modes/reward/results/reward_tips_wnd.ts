/*
 * Opens a small window with a list of rewards, sizes it to its content and places it beside an
 * anchor object.
 */
import { makePopupAlignToObj } from '../../../core/misc/animations';
import type { KitObject } from '../../../kit/objects/object';
import { UI_reward_tips } from '../../../screen_bindings/common';
import type { Reward } from '../reward_center';
import { fillRewardList } from '../reward_lists';
import { fitToCells } from './fit_to_cells';

const MAX_COLUMNS = 5;

/** Shows what a box holds, beside the box. */
export class RewardTipsWnd extends UI_reward_tips {
  override initUI(): void {
    super.initUI();
    // Not modal, so it does not block what lies behind it.
    this.modal = false;
  }

  override async open(rewards: readonly Reward[], anchor?: KitObject): Promise<void> {
    await super.open(rewards, anchor);
    fillRewardList(this.m_reward, rewards);
    // At most five columns: seven rewards take two rows if the width allows five. The alignment
    // comes after this, as it depends on the final size.
    fitToCells(this.m_reward, this.m_reward.itemCount, MAX_COLUMNS);
    makePopupAlignToObj(this, anchor);
  }
}
