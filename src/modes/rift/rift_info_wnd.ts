/*
 * Shows one floor of the rift and lets the player step to open neighbours, look up blessings, see
 * the ranking or start the battle. showRift() is the one place that changes the floor: it stores
 * it and redraws everything that depends on it. Blessings, remaining time and tickets don't depend
 * on the floor; they are updated by observers on RiftMgr and ResourceMgr, which open() binds after
 * the first floor is drawn.
 */
import { formatStr } from '../../core/misc/values';
import { ResType } from '../../core/player/res_type';
import { ResourceMgr } from '../../core/player/resource_mgr';
import { RiftRankView } from '../../features/rank/rift_rank_view';
import { ModelBinding, observes } from '../../framework/binding';
import { ScreenManager } from '../../framework/screens';
import { duration } from '../../framework/text';
import { Leader } from '../../hero/role/leader';
import type { KitObject } from '../../kit/objects/object';
import { UI_stage_rift_info_wnd } from '../../screen_bindings/common';
import type { UI_rift_skill_item } from '../../screen_bindings/skill';
import { DescTipsWnd } from '../../screens/common/desc_tips_wnd';
import { onPress } from '../../screens/press';
import { BAG_FULL_FOR_BATTLE, need, needBagRoom, needResource, startBattle } from '../admission';
import { offerArrow, showPrice } from '../buttons';
import { RewardCenter } from '../reward/reward_center';
import { fillRewardList } from '../reward/reward_lists';
import type { Rift } from './rift';
import { RiftMgr } from './rift_mgr';

/** Pages of the floor's plate. */
enum Status {
  /**
   * The values are used directly as page indices of `ctr_status`, so their order has to match its
   * pages.
   */
  Open,
  Current,
  Passed,
}

/** One floor of the rift, with the blessings of the week, and the way into it. */
export class RiftInfoWnd extends UI_stage_rift_info_wnd {
  private readonly riftMgr = Leader.inst.rift;
  private rift: Rift | undefined;

  override initUI(): void {
    super.initUI();
    this.m_btn_left.on('click', () => this.showRift(this.neighbour(-1)));
    this.m_btn_right.on('click', () => this.showRift(this.neighbour(1)));
    this.closeOnTap(this.m_btn_cancel);
    onPress(this.m_btn_rank, () => RiftRankView.open());
    onPress(this.m_btn_fight, () => this.fight());
    this.m_list.virtual = true;
    this.m_list.renderItem = (index, cell: UI_rift_skill_item) => {
      // Cells read `skills` by index when they are drawn, and explainBlessing() maps a cell back
      // the same way; both rely on the list keeping the order of `skills`.
      const { url, name } = this.riftMgr.skills[index];
      cell.m_icon.url = url;
      cell.m_title.text = name;
    };
    this.m_list.on('clickItem', this.explainBlessing, this);
  }

  override async open(rift: Rift): Promise<void> {
    await super.open(rift);
    this.showRift(rift);
    for (const model of [this.riftMgr, ResourceMgr.inst]) ModelBinding.bind(this, model);
  }

  /** Only an open one. */
  private neighbour(step: number): Rift | undefined {
    // From floor 12 a step of 1 asks for floor 13. A floor that doesn't exist and one still locked
    // both give undefined, which hides no difference from callers: either way there is no way on.
    const rift = this.rift && this.riftMgr.getRift(this.rift.riftId + step);
    return rift?.isUnlock() ? rift : undefined;
  }

  private showRift(rift: Rift | undefined): void {
    // An arrow without an open neighbour lands here and leaves the present floor as it is.
    if (!rift) return;
    // Has to be set before the arrows are offered below, since neighbour() counts from this field.
    this.rift = rift;
    const plate = this.m_rift_name;
    const unpassed = rift.riftId === this.riftMgr.curRiftId ? Status.Current : Status.Open;
    plate.m_title.text = String(rift.riftId);
    // A factor of 1.15 times 100 gives 114.99999999999999 in floating point; rounding makes it
    // 115%.
    plate.m_enchance.text = formatStr('怪物强度：{0}%', Math.round(100 * rift.hp_enchance));
    // Passed wins over current, so a floor that is both shows as passed.
    plate.ctr_status.selectedIndex = rift.passed ? Status.Passed : unpassed;
    offerArrow(this.m_btn_left, this.neighbour(-1) !== undefined);
    offerArrow(this.m_btn_right, this.neighbour(1) !== undefined);
    fillRewardList(this.m_list_reward, RewardCenter.inst.rewardTbls2RewardItems(rift.bossRewardId));
  }

  @observes(() => RiftMgr, 'skIds')
  protected updateBlessings(): void {
    this.m_list.itemCount = this.riftMgr.skills.length;
  }

  @observes(() => RiftMgr, 'refreshTime')
  protected updateTime(seconds: number): void {
    this.m_time.text = formatStr('本周圣坛祝福：{0}', duration(seconds, 'dhm'));
  }

  @observes(() => ResourceMgr, 'riftticket')
  protected updateTickets(tickets: number): void {
    showPrice(this.m_btn_fight, ResType.T_RIFT_TICKET, 1, formatStr('{0}/1', tickets));
  }

  private explainBlessing(cell: KitObject): void {
    const { detail } = this.riftMgr.skills[this.m_list.indexOf(cell)];
    void ScreenManager.inst.openPopup(DescTipsWnd, detail, cell);
  }

  private async fight(): Promise<void> {
    const { rift } = this;
    if (!rift) return;
    // Checked in this order, and the first failure stops the rest: a locked floor never gets as
    // far as tickets or bag room.
    const admitted = () =>
      need(rift.isUnlock(), '通关上一层解锁！') &&
      needResource(ResType.T_RIFT_TICKET) &&
      needBagRoom(BAG_FULL_FOR_BATTLE);
    // Uses the floor taken at the press, so browsing on during the wait can't change which one
    // starts. The window closes only if startBattle() answers true.
    if (await startBattle(admitted, () => this.riftMgr.beginCombat(rift.riftId)))
      await ScreenManager.inst.closeView(this);
  }
}
