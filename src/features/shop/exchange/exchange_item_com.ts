/*
 * Shows an offer in a small, reusable cell with a picture of its reward. The `OfferFace` does the
 * common parts and turns the controller `limit`; the cell listens to that controller to fade the
 * reward, and so needs no binding of its own.
 */
import { ObjectPool } from '../../../framework/pool';
import { build } from '../../../kit/packages/binding';
import { RewardItemCom } from '../../../modes/reward/reward_item_com';
import { UI_goods_item } from '../../../screen_bindings/shop';
import type { ExchangeItem } from '../offers/exchange_item';
import { LimitPage, OfferFace } from './offer_face';

const SOLD_OUT_ALPHA = 0.3;

/** An offer as one of several side by side: shows the thing that it gives. */
export class ExchangeItemCom extends UI_goods_item {
  static override create(): ExchangeItemCom {
    return build(ExchangeItemCom.URL, ExchangeItemCom);
  }

  private readonly face = new OfferFace(this);
  private readonly rewardCell = RewardItemCom.create('small');

  override onConstruct(): void {
    super.onConstruct();
    this.face.initUI(false);
    this.m_item_holder.addChild(this.rewardCell);
    // Registered once per cell, and kept while the cell passes from offer to offer.
    this.ctr_limit.on('change', this.fadeWhenSoldOut, this);
  }

  setItem(offer: ExchangeItem): void {
    this.face.show(offer);
    this.rewardCell.fillReward(offer.rewardItem);
  }

  private fadeWhenSoldOut(): void {
    // Covers both sold-out pages, 2 and 3; on pages 0 and 1 the reward gets its full colour back.
    const soldOut = this.ctr_limit.selectedIndex >= LimitPage.SoldOutForNow;
    this.rewardCell.grayed = soldOut;
    this.rewardCell.alpha = soldOut ? SOLD_OUT_ALPHA : 1;
  }

  resetOnReturnToPool(): boolean {
    this.face.release();
    return true;
  }

  override dispose(): void {
    if (!this.disposed) this.face.release();
    super.dispose();
  }
}

export const exItemComPool = new ObjectPool(20, ExchangeItemCom.create);
