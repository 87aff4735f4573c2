/*
 * Runs the choice from opening to use. Opening loads the cells, turns the reward table into items
 * and starts without picks; taps then change the picks, and confirming checks them before their
 * places are sent with the item. The cells are drawn from the rewards and the picks, so both must
 * be in place before the list gets its count. A successful use closes this window and then the
 * item's info window.
 */
import { confirm } from '../../../core/misc/values';
import { ScreenManager } from '../../../framework/screens';
import { TipToaster } from '../../../framework/tips';
import { load as loadRewardCells } from '../../../modes/reward';
import { RewardCenter } from '../../../modes/reward/reward_center';
import type { RewardItem } from '../../../modes/reward/reward_item';
import { UI_item_info, UI_reward_select_wnd } from '../../../screen_bindings/common';
import { onPress } from '../../../screens/press';
import { BagMgr } from '../bag_mgr';
import { fitsCareer, ownsGemOf, type RewardSelectItemCom } from './reward_select_item_com';

/** Lets the player choose what an item gives him, and uses the item. */
export class RewardSelectWnd extends UI_reward_select_wnd {
  private itemId = '';
  private selectCnt = 1;
  private rewards: readonly RewardItem[] = [];
  /** The oldest one first. */
  private picks: RewardItem[] = [];

  override initUI(): void {
    super.initUI();
    this.m_list.virtual = true;
    this.m_list.renderItem = (index, cell: RewardSelectItemCom) => {
      const reward = this.rewards[index];
      // A pick is recognised as the same object, not by its content, so two equal rewards in the
      // table can be chosen separately.
      cell.bindItem(reward, this.picks.includes(reward), index + 1);
    };
    this.m_list.on('clickItem', this.toggle, this);
    onPress(this.m_btn_confirm, () => this.confirm());
  }

  override async open(itemId: string, rewardTbl: string, selectCnt = 1): Promise<void> {
    if (!(await loadRewardCells())) throw new Error('the rewards cannot be shown');
    // The window may have been disposed of while the cells were loading.
    if (this.disposed) return;
    await super.open(itemId, rewardTbl, selectCnt);
    this.itemId = itemId;
    // A count of 0 becomes 1. With 0, slice(-0) in toggle would keep the whole array and so set no
    // limit.
    this.selectCnt = selectCnt || 1;
    this.rewards = RewardCenter.inst.rewardTbl2RewardItem(rewardTbl);
    // This must follow the new rewards, because setPicks takes the list's count from them.
    this.setPicks([]);
    this.fitToRewards();
  }

  /** Rewards that do not fill a row stand in its middle. */
  private fitToRewards(): void {
    const { m_list: list } = this;
    list.resizeToFit();
    // The 0 keeps an empty list from giving -Infinity. With a window 600 wide and cells ending at
    // 400, the list moves to x = 100.
    const rowWidth = Math.max(0, ...list.children.map(cell => cell.x + cell.width));
    list.x = (this.width - rowWidth) / 2;
    this.center();
  }

  private setPicks(picks: RewardItem[]): void {
    this.picks = picks;
    // The count is assigned even when it is unchanged: after a tap, nothing else here tells the
    // list that the picks differ.
    this.m_list.itemCount = this.rewards.length;
  }

  private toggle(cell: RewardSelectItemCom): void {
    const reward = cell.rewardItem;
    if (!reward) return;
    const others = this.picks.filter(pick => pick !== reward);
    const removed = others.length < this.picks.length;
    // A tap on a pick takes it back; a tap beyond the limit drops the oldest. With a limit of 2,
    // picks A and B and a tap on C leave B and C.
    this.setPicks(removed ? others : [...others, reward].slice(-this.selectCnt));
  }

  private async confirm(): Promise<void> {
    if (this.picks.length < this.selectCnt) {
      TipToaster.inst.tip(`请选择${this.selectCnt}个奖励`);
      return;
    }
    const flagged = this.picks.find(pick => !fitsCareer(pick) || ownsGemOf(pick));
    if (flagged && !fitsCareer(flagged)) TipToaster.inst.tip('不能选择非本职业装备！');
    else if (!flagged || (await this.acceptsDouble())) await this.useItem();
  }

  private async acceptsDouble(): Promise<boolean> {
    const accepted = await confirm(
      '你已拥有该宝石，再次获得会自动转为#co宝石能量#n和#co宝石精华#n，是否继续？',
      '继续',
      '取消',
    );
    // Declining clears all picks, not just the gem in question.
    if (!accepted) this.setPicks([]);
    return accepted;
  }

  private async useItem(): Promise<void> {
    // It may have been closed behind the question.
    if (!this.isShow()) return;
    const places = this.picks.map(pick => pick.tableIndex);
    const { succ, reason } = await BagMgr.inst.useItem(this.itemId, 1, places);
    // On failure the window stays open with its picks, so the player can try again.
    if (!succ) return TipToaster.inst.tip(reason);
    await ScreenManager.inst.closeView(this);
    await ScreenManager.inst.close(UI_item_info.URL);
  }
}
