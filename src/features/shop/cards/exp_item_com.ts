/*
 * Shows the experience medal in the carousel and sells it. `init` sets the price and the button;
 * once the carousel has bound the card to a buff, `showOwned` turns it to its bought state.
 */
import { observes } from '../../../framework/binding';
import { TipToaster } from '../../../framework/tips';
import { Buff } from '../../../hero/buff/buff';
import { BuffMgr } from '../../../hero/buff/buff_mgr';
import { BuffType } from '../../../messages/buff_pb';
import { UI_exp_item } from '../../../screen_bindings/shop';
import { onPress } from '../../../screens/press';
import type { VipItem } from '../offers/vip_item';
import { buyPrivilege, type PrivilegeCard, showPrice } from './privilege_card';

/** The experience medal, which is bought once and for good. */
export class ExpItemCom extends UI_exp_item implements PrivilegeCard {
  init(offer: VipItem): void {
    showPrice(this, offer);
    onPress(this.m_buy, () => buy(offer));
  }

  @observes(() => Buff, 'rewardUpdateSignal')
  protected showOwned(): void {
    this.ctr_status.selectedIndex = 1;
    // A `cumuDays` of 3 gives page 1; 0, or no buff, gives page 2.
    this.ctr_rwd.selectedIndex = BuffMgr.inst.getBuff(BuffType.Exp)?.cumuDays ? 1 : 2;
  }
}

async function buy(offer: VipItem): Promise<void> {
  // Checked at each press, so an owner is told so before any question about coupons comes up.
  if (BuffMgr.inst.getBuff(BuffType.Exp)) TipToaster.inst.tip('该特权已激活');
  else if (await buyPrivilege(offer)) TipToaster.inst.tip('兑换成功！现已激活20%经验加成。');
}
