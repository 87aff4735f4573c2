/*
 * Keeps the common parts of a shop cell in step with its offer and starts the purchase on a press.
 * `show` writes what is fixed for the offer and then binds to the offer, the hero and the stage
 * progress, whose changes run the observing methods. `release` undoes what `show` has set going,
 * so a cell can be reused. The current offer is the state they share, and it is null between the
 * two.
 */
import { formatStr } from '../../../core/misc/values';
import { ModelBinding, observes } from '../../../framework/binding';
import { CountDown } from '../../../framework/count_down';
import { textColors } from '../../../framework/geometry';
import { ColorMarkup } from '../../../framework/markup';
import { duration, thousands } from '../../../framework/text';
import { Leader } from '../../../hero/role/leader';
import { followHolding } from '../../../modes/reward/follow_holding';
import { StageMgr } from '../../../modes/stage/stage_mgr';
import type { UI_gift_item, UI_goods_item } from '../../../screen_bindings/shop';
import { onPress } from '../../../screens/press';
import { ExchangeItem, LimitType } from '../offers/exchange_item';
import { purchase } from './purchase';

/** Pages of the controller `type`. */
enum PricePage {
  Priced,
  Advert,
  Free,
}

/** Pages of the controller `limit`. */
export enum LimitPage {
  None,
  SomeLeft,
  SoldOutForNow,
  /**
   * Only for a Lifetime limit, which has no next period to count down to.
   */
  SoldOutForGood,
}

const DAY = 86_400;
/** A limit from here on is none that a player needs to read. */
const COUNTLESS = 9999;

const limitTexts: Readonly<Record<number, string | undefined>> = {
  [LimitType.Daily]: '每日限购：{0}/{1}',
  [LimitType.Weekly]: '每周限购：{0}/{1}',
  [LimitType.Monthly]: '每月限购：{0}/{1}',
  [LimitType.Lifetime]: '限购：{0}/{1}',
};

/**
 * With a Weekly limit, `restCnt` 2 gives SomeLeft and 0 gives SoldOutForNow.
 */
function limitPageOf({ resetType, isSoldOut }: ExchangeItem): LimitPage {
  if (resetType === LimitType.None) return LimitPage.None;
  if (!isSoldOut) return LimitPage.SomeLeft;
  return resetType === LimitType.Lifetime ? LimitPage.SoldOutForGood : LimitPage.SoldOutForNow;
}

/**
 * A price item goes before an advert: the page is Priced even if `adsType` is set as well.
 */
function pricePageOf({ priceItem, adsType }: ExchangeItem): PricePage {
  if (priceItem) return PricePage.Priced;
  return adsType > 0 ? PricePage.Advert : PricePage.Free;
}

/** What the cells of goods and of gifts have in common: name, price, limit, red dot and the buy button. */
export class OfferFace {
  private offer: ExchangeItem | null = null;
  private unfollowHolding: (() => void) | null = null;
  private readonly untilRefresh = new CountDown(seconds => {
    // Rounded up, and never below 1: 86,402 seconds read as 2 days, 86,399 as 1, and 0 still as 1.
    this.cell.m_limit.text = formatStr('{0}天后刷新', Math.max(1, Math.ceil(seconds / DAY)));
  });

  constructor(private readonly cell: UI_goods_item | UI_gift_item) {}

  /** To be called when the cell has its children. */
  initUI(asGift: boolean): void {
    this.cell.m_name.parser = ColorMarkup.parse;
    // The offer is read at the press, so one handler serves each offer in turn; after `release` a
    // press does nothing.
    onPress(this.cell.m_buy, async () => this.offer && purchase(this.offer, asGift));
  }

  show(offer: ExchangeItem): void {
    const { cell } = this;
    const { priceItem, discount, hintType } = offer;
    // Must come first: it clears `offer`, and without it the bindings and the red dot of the
    // former offer would stay.
    this.release();
    this.offer = offer;
    cell.m_name.text = offer.rewardItem.name;
    cell.ctr_type.selectedIndex = pricePageOf(offer);
    cell.m_res_icon.url = priceItem?.getIconUrl() ?? '';
    cell.m_discount.text = `${discount}折`;
    cell.ctr_discount.selectedIndex = discount > 0 ? 1 : 0;
    if (hintType > 0) cell.m_red_hint.addHintType(hintType);
    if (priceItem) this.unfollowHolding = followHolding(priceItem, this.colorPrice, this);
    // Comes after `offer` is set, because the observers read it. Limit, cool-down, visibility and
    // price text are written only by them.
    for (const model of [offer, Leader.inst, Leader.inst.stage]) ModelBinding.bind(this, model);
  }

  release(): void {
    this.offer = null;
    this.unfollowHolding?.();
    this.unfollowHolding = null;
    ModelBinding.unbindAll(this);
    this.untilRefresh.stop();
    this.cell.m_red_hint.removeAllHint();
  }

  @observes(() => ExchangeItem, 'restCnt')
  protected showLimit(): void {
    const { cell, offer } = this;
    if (!offer) return;
    const page = limitPageOf(offer);
    // From 9999 on the text stays empty, though the page still tells that there is a limit.
    const text = offer.maxCnt < COUNTLESS ? limitTexts[offer.resetType] : '';
    cell.ctr_limit.selectedIndex = page;
    cell.m_limit.text = formatStr(text ?? '', offer.restCnt, offer.maxCnt);
    // The countdown writes into the same text field. So it starts after the line above, and stops
    // once there is something left to buy.
    if (page === LimitPage.SoldOutForNow) this.untilRefresh.start(offer.refreshTime);
    else this.untilRefresh.stop();
  }

  @observes(() => ExchangeItem, 'adsExchangeCd')
  protected showCoolDown(seconds: number): void {
    this.cell.ctr_cd.selectedIndex = seconds > 0 ? 1 : 0;
    this.cell.m_advert_cd.text = duration(seconds, 'hms');
  }

  @observes(() => StageMgr, 'maxPassedStageId')
  protected showWhenReached(): void {
    this.cell.visible = this.offer?.isShown ?? false;
  }

  @observes(() => Leader, 'level')
  protected showPrice(): void {
    const price = this.offer?.currentPrice ?? 0;
    // A price per level soon gets long: 700 at level 30 is shown as 21,000.
    this.cell.m_price.text = this.offer?.isDynamicPrice ? thousands(price) : String(price);
  }

  private colorPrice(): void {
    const { offer } = this;
    if (!offer?.priceItem) return;
    this.cell.m_price.color =
      offer.priceItem.ownAmount >= offer.currentPrice ? textColors.white : textColors.red;
  }
}
