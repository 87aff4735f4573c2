/*
 * Shows the card's price and sells it; once bound to a buff, it follows the seconds that remain.
 */
import { observes } from '../../../framework/binding';
import { Buff } from '../../../hero/buff/buff';
import { UI_svip_item } from '../../../screen_bindings/shop';
import { onPress } from '../../../screens/press';
import type { VipItem } from '../offers/vip_item';
import { buyPrivilege, type PrivilegeCard, showPrice, timeLeft } from './privilege_card';

/** The card that skips adverts and mops up without limit. */
export class SVipItemCom extends UI_svip_item implements PrivilegeCard {
  init(offer: VipItem): void {
    showPrice(this, offer);
    onPress(this.m_buy, () => buyPrivilege(offer));
  }

  @observes(() => Buff, 'duration')
  protected showTime(seconds: number): void {
    // At 0 seconds the card returns to its first page and the time is blank, so it looks unbought
    // again.
    this.ctr_status.selectedIndex = seconds > 0 ? 1 : 0;
    this.m_time.text = timeLeft(seconds);
  }
}
