/*
 * Offers one paid tier of one track for coupons. open looks up the price, notes the season and
 * lists the tier's rewards; a press checks the cost and then buys through the track, whose outcome
 * becomes the tip.
 */
import { Data } from '../../core/config/data';
import { ResType } from '../../core/player/res_type';
import { ScreenManager } from '../../framework/screens';
import { TipToaster } from '../../framework/tips';
import { BattlePassType } from '../../messages/battlepass_pb';
import { RewardItem } from '../../modes/reward/reward_item';
import { checkCosts, fillRewardList } from '../../modes/reward/reward_lists';
import { UI_pay_wnd } from '../../screen_bindings/battlepass';
import { onPress } from '../../screens/press';
import type { BattlePass } from './battle_pass';
import { BattlePassMgr } from './battle_pass_mgr';
import type { PaidTier } from './bp_level_data';

/** Shows all that a paid tier gives, and sells it. */
export class PayConfirmWnd extends UI_pay_wnd {
  override async open(tier: PaidTier, track: BattlePass): Promise<void> {
    const row = Data.battlepass_pay.get(tier);
    // Without a price row the window closes before anything is set up.
    if (!row) return void ScreenManager.inst.closeView(this);
    const price = RewardItem.resource(ResType.T_COUPON, row.price);
    // Paid tiers start at 1 and pages at 0, so Advanced shows page 0 and Collector page 1.
    this.ctr_type.selectedIndex = tier - 1;
    this.m_btn_pay.m_res_icon.url = price.getIconUrl();
    this.m_btn_pay.title = String(row.price);
    // Read when the offer is shown and not at the press, which would name whatever season runs by
    // then and could buy a tier the player was not shown.
    const { season } = BattlePassMgr.inst;
    onPress(this.m_btn_pay, async () => checkCosts([price]) && this.buy(tier, track, season));
    this.m_list_item.virtual = true;
    // An empty reward string becomes an empty array, which flatMap drops, so such levels add no
    // entry.
    const rewards = track.levels.flatMap(level => level[tier].reward || []);
    fillRewardList(this.m_list_item, rewards);
    await super.open(tier, track);
  }

  private async buy(tier: PaidTier, track: BattlePass, season: number | undefined): Promise<void> {
    // After a refusal within the same season the window stays open.
    const { succ, reason } = await track.buyBattlePass(tier, season);
    const isGold = track.bt === BattlePassType.GOLD;
    const success = isGold ? '激活成功，领取丰厚的金币奖励吧！' : '激活成功，领取丰厚的钻石奖励吧！';
    TipToaster.inst.tip(succ ? success : reason);
    // What another season has offered can no longer be had.
    if (succ || season !== BattlePassMgr.inst.season) await ScreenManager.inst.closeView(this);
  }
}
