/*
 * Shows an offer in a wide, reusable cell together with the contents of its box. An `OfferFace`
 * keeps name, price, limit and button current, while the cell fills the reward list. `setItem` may
 * follow another `setItem`, as the face releases the former offer first.
 */
import { Data } from '../../../core/config/data';
import { resizeListToContent } from '../../../core/misc/animations';
import { build } from '../../../kit/packages/binding';
import { RewardCenter } from '../../../modes/reward/reward_center';
import { fillRewardList } from '../../../modes/reward/reward_lists';
import { UI_gift_item } from '../../../screen_bindings/shop';
import type { ExchangeItem } from '../offers/exchange_item';
import { OfferFace } from './offer_face';

/** An offer on a line of its own: shows everything that its box holds. */
export class ExchangeGiftCom extends UI_gift_item {
  static override create(): ExchangeGiftCom {
    return build(ExchangeGiftCom.URL, ExchangeGiftCom);
  }

  private readonly face = new OfferFace(this);

  override onConstruct(): void {
    super.onConstruct();
    this.face.initUI(true);
  }

  setItem(offer: ExchangeItem): void {
    this.face.show(offer);
    // An id without a row, or a row without a reward, leaves the list empty.
    const table = Data.item_config.get(offer.rewardItem.id)?.reward;
    fillRewardList(this.m_list_reward, table ? RewardCenter.inst.rewardTbl2RewardItem(table) : []);
    resizeListToContent(this.m_list_reward);
  }

  resetOnReturnToPool(): boolean {
    this.face.release();
    this.m_list_reward.itemCount = 0;
    return true;
  }

  override dispose(): void {
    // Releasing touches children of the cell, so it must come before `super.dispose` and not
    // happen twice.
    if (!this.disposed) this.face.release();
    super.dispose();
  }
}
