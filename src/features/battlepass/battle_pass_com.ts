/*
 * Draws one track of the pass and leads to the window that sells its paid tiers. bindBp has to run
 * before anything else is of use: it stores the track, fills the virtual list and then binds the
 * track and the manager. From then on a change of the reward count redraws the tier buttons, and a
 * change of level scrolls the list.
 */
import { Data } from '../../core/config/data';
import { ResType } from '../../core/player/res_type';
import { ResourceMgr } from '../../core/player/resource_mgr';
import { ModelBinding, observes } from '../../framework/binding';
import { ScreenManager } from '../../framework/screens';
import { TipToaster } from '../../framework/tips';
import { UI_battlepass_com } from '../../screen_bindings/battlepass';
import { BattlePass } from './battle_pass';
import { BattlePassMgr } from './battle_pass_mgr';
import { type PaidTier, Tier } from './bp_level_data';
import { type LevelItemCom, levelItemComPool } from './level_item_com';
import { PayConfirmWnd } from './pay_confirm_wnd';

/** One track: its levels, below the buttons that buy its paid tiers. */
export class BattlePassCom extends UI_battlepass_com {
  private track: BattlePass | null = null;

  bindBp(track: BattlePass): void {
    this.track = track;
    // Listeners are added at each call, so a component is bound to its track once.
    for (const [tier, button] of this.tierButtons) button.on('click', () => offerTier(track, tier));
    this.m_list.virtual = true;
    this.m_list.pool = levelItemComPool;
    this.m_list.renderItem = (index, cell: LevelItemCom) => cell.bindData(track, index + 1);
    this.m_list.itemCount = track.levels.length;
    // Bound after the list is filled, as scrollToLevel takes its upper limit from itemCount.
    ModelBinding.bind(this, track);
    ModelBinding.bind(this, BattlePassMgr.inst);
  }

  private get tierButtons() {
    return [
      [Tier.Advanced, this.m_btn_300],
      [Tier.Collector, this.m_btn_980],
    ] as const;
  }

  /**
   * Ownership itself is not observed. The buttons follow canRewardCnt, which the track sets again
   * after it has changed the owned tiers.
   */
  @observes(() => BattlePass, 'canRewardCnt')
  protected showTiers(): void {
    for (const [tier, button] of this.tierButtons) {
      const owned = this.track?.owns(tier);
      button.m_res_icon.url = owned ? 'ui://basic/check' : ResourceMgr.resType2Icon(ResType.T_COUPON);
      button.title = owned ? '已激活' : String(Data.battlepass_pay.get(tier)?.price ?? '');
    }
  }

  /** Brings the player's level into view, with the one before and the one after it. */
  @observes(() => BattlePassMgr, 'level')
  protected scrollToLevel(level: number): void {
    // Rows count from 0, so at level 10 of 50 this goes to row 10, which is level 11, and the next
    // call to row 8, which is level 9. At level 50 the limit keeps it on row 49.
    this.m_list.scrollToItem(Math.min(level, this.m_list.itemCount - 1));
    this.m_list.scrollToItem(Math.max(0, level - 2));
  }
}

function offerTier(track: BattlePass, tier: PaidTier): void {
  if (!track.owns(tier)) void ScreenManager.inst.open(PayConfirmWnd, tier, track);
  else TipToaster.inst.tip(tier === Tier.Advanced ? '高级战令已激活' : '典藏战令已激活');
}
