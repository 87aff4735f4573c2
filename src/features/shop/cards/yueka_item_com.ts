/*
 * Draws the monthly card from the player's Vip buff and serves its two buttons. `init` sets the
 * price and the presses for one offer; from then on `showBuff` follows the buff through the
 * binding, so neither buying nor claiming redraws anything here.
 */
import { formatStr } from '../../../core/misc/values';
import { observes } from '../../../framework/binding';
import { TipToaster } from '../../../framework/tips';
import { Buff } from '../../../hero/buff/buff';
import { BuffMgr } from '../../../hero/buff/buff_mgr';
import { BuffType } from '../../../messages/buff_pb';
import { UI_vip_item } from '../../../screen_bindings/shop';
import { onPress } from '../../../screens/press';
import type { VipItem } from '../offers/vip_item';
import { buyPrivilege, type PrivilegeCard, showPrice, timeLeft } from './privilege_card';

/**
 * Used as page indices of `ctr_status`, so the order has to match the pages of that controller.
 */
enum Status {
  NotHeld,
  RewardsWait,
  Running,
}

/** The monthly card, which gathers a reward each day. */
export class YuekaItemCom extends UI_vip_item implements PrivilegeCard {
  init(offer: VipItem): void {
    showPrice(this, offer);
    onPress(this.m_buy, () => buyPrivilege(offer));
    onPress(this.m_btn_reward, claim);
  }

  @observes(() => Buff, 'duration', 'rewardUpdateSignal')
  protected showBuff(): void {
    const { duration = 0, cumuDays = 0 } = BuffMgr.inst.getBuff(BuffType.Vip) ?? {};
    const withoutRewards = duration > 0 ? Status.Running : Status.NotHeld;
    // Waiting rewards win over the running time: `cumuDays` 2 with `duration` 0 still gives
    // RewardsWait.
    this.ctr_status.selectedIndex = cumuDays > 0 ? Status.RewardsWait : withoutRewards;
    this.m_time.text = timeLeft(duration);
    this.m_days.text = formatStr('已累积{0}天', cumuDays);
  }
}

async function claim(): Promise<void> {
  // Looked up anew at each press. A buff with an empty `cumuReward` ends here silently, without a
  // request.
  const buff = BuffMgr.inst.getBuff(BuffType.Vip);
  if (!buff) TipToaster.inst.tip('激活月卡才能领取！');
  else if (buff.cumuReward.length > 0 && !(await BuffMgr.inst.getBuffReward(BuffType.Vip))) {
    TipToaster.inst.tip('领取失败');
  }
}
