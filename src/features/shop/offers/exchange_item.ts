import type { ShopGoodsRow } from '../../../core/config/rows';
import { clock } from '../../../framework/clock';
import { CountDown } from '../../../framework/count_down';
import { ObservableModel, observable } from '../../../framework/model';
import { Leader } from '../../../hero/role/leader';
import type { ExchangeGoodsItem } from '../../../messages/shop_pb';
import { RewardCenter } from '../../../modes/reward/reward_center';
import type { RewardItem } from '../../../modes/reward/reward_item';
import { HintMgr } from '../../../screens/hint/hint_mgr';
import { HintType } from '../../../screens/hint/hint_type';

/** When the purchases of an offer are counted anew. */
export enum LimitType {
  None,
  Daily,
  Weekly,
  Monthly,
  Lifetime,
}

/** Where an offer stands. */
export enum ShopGroup {
  Main,
  Enchanter,
}

/** An offer of the table of goods: for a price, for an advert or for free, and mostly limited. */
export class ExchangeItem extends ObservableModel {
  /** Null, after a line in the log, when its row cannot be read. */
  static of(row: ShopGoodsRow): ExchangeItem | null {
    const price = row.price || row.dynamic_price;
    const rewardItem = RewardCenter.inst.str2RewardItem(row.reward);
    const priceItem = price ? RewardCenter.inst.str2RewardItem(price) : null;
    return rewardItem && (priceItem || !price) ? new ExchangeItem(row, rewardItem, priceItem ?? null) : null;
  }

  readonly id: number;
  readonly group: ShopGroup;
  /** The stage from which on it is shown. */
  readonly showLevel: number;
  readonly sort: number;
  /** 8 for "8折", 0 for none. */
  readonly discount: number;
  /** Whether `price` is asked for each level of the hero. */
  readonly isDynamicPrice: boolean;
  readonly price: number;

  resetType = LimitType.None;
  /** Purchases in a period, and those that are left. */
  maxCnt = 0;
  @observable accessor restCnt = 0;
  /** When, by the clock, the next period begins. */
  private refreshedAt = 0;
  /** The advert point that pays for it, 0 for none. */
  adsType = 0;
  /** Seconds until the next advert. */
  @observable accessor adsExchangeCd = 0;
  private readonly coolDown = new CountDown(left => {
    this.adsExchangeCd = left;
    this.checkHint();
  });

  constructor(
    private readonly row: ShopGoodsRow,
    readonly rewardItem: RewardItem,
    readonly priceItem: RewardItem | null,
  ) {
    super();
    this.id = row._id_;
    this.group = row.group;
    this.showLevel = row.showLevel;
    this.sort = row.sort;
    this.discount = row.discount;
    this.isDynamicPrice = priceItem !== null && !row.price;
    this.price = priceItem?.amount ?? 0;
  }

  isGift(): boolean {
    return this.row.isGift === 1;
  }

  isGoods(): boolean {
    return this.row.isGoods === 1;
  }

  isEquip(): boolean {
    return this.row.isEquip === 1;
  }

  get currentPrice(): number {
    return this.isDynamicPrice ? this.price * Leader.inst.level : this.price;
  }

  get isSoldOut(): boolean {
    return this.resetType !== LimitType.None && this.restCnt <= 0;
  }

  /** Seconds until the next period. */
  get refreshTime(): number {
    return Math.max(0, (this.refreshedAt - clock.now()) / 1000);
  }

  get isShown(): boolean {
    return Leader.inst.stage.maxPassedStageId >= this.showLevel;
  }

  /** Only what costs nothing has a red dot; 0 for the others. */
  get hintType(): number {
    return this.adsType > 0 || this.price === 0 ? HintType.HtExchange + this.id : 0;
  }

  update(record: ExchangeGoodsItem): void {
    this.resetType = record.LimitType;
    this.maxCnt = record.MaxCnt;
    this.refreshedAt = clock.now() + 1000 * record.RefreshTime;
    this.adsType = record.Ad;
    // After those: its observers read them.
    this.restCnt = record.RestCnt;
    this.coolDown.start(record.ExchangeCd);
  }

  checkHint(): void {
    if (this.hintType === 0 || !this.isShown) return;
    HintMgr.inst.setHint(this.hintType, this.adsExchangeCd > 0 ? 0 : this.restCnt);
  }

  destroy(): void {
    this.coolDown.stop();
  }
}
