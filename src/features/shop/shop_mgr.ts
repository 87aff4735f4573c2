import { create, fromBinary, toBinary } from '@bufbuild/protobuf';
import { Data } from '../../core/config/data';
import { type Outcome, refusal, SUCCESS } from '../../core/misc/outcome';
import { alert, longToNumber } from '../../core/misc/values';
import { logFailure, requestReply } from '../../core/network/request';
import { rpcCall } from '../../core/network/rpc';
import { Player } from '../../core/player/player';
import { ModelBinding, observes } from '../../framework/binding';
import { ObservableModel, observable } from '../../framework/model';
import { singleton } from '../../framework/singleton';
import { Leader } from '../../hero/role/leader';
import { BuffType } from '../../messages/buff_pb';
import { MessageID } from '../../messages/message_id_pb';
import {
  BuyCouponReplySchema,
  SdkRechargeResult_RechargeErr as RechargeErr,
  SdkRechargeResult_GoodsType as RechargeGoods,
  type SdkRechargeResult,
} from '../../messages/payment_pb';
import { type RewardList, RewardListSchema } from '../../messages/reward_pb';
import {
  ExchangeGoodsArgSchema,
  type ExchangeGoodsItem,
  type FirstRechargeGoodsItem,
  type TargetGoods_GoodsType as GoodsType,
  type JadeGoodsItem,
  type ShopGoods,
  type ShopMiscArg,
} from '../../messages/shop_pb';
import { RewardCenter } from '../../modes/reward/reward_center';
import { StageMgr } from '../../modes/stage/stage_mgr';
import { AdvertMgr } from '../../platforms/advert/advert_mgr';
import { HintMgr } from '../../screens/hint/hint_mgr';
import { HintType } from '../../screens/hint/hint_type';
import { CouponItem } from './offers/coupon_item';
import { ExchangeItem } from './offers/exchange_item';
import { FirstRechargeItem } from './offers/first_recharge_item';
import { JadeItem } from './offers/jade_item';
import { VipItem } from './offers/vip_item';

const PRICE_CHANGED = 14001;

async function showBought(rewards: RewardList | null | undefined): Promise<void> {
  if (rewards?.Rewards.length) await RewardCenter.inst.showGetRewardWnd(rewards);
}

/** Nothing for an offer that this client does not know, or that is for another career. */
function exchangeOffer(record: ExchangeGoodsItem): ExchangeItem | [] {
  const row = Data.shop_goods.get(record.Id);
  const offer = row && (row.career === 0 || row.career === Leader.inst.career) ? ExchangeItem.of(row) : null;
  offer?.update(record);
  return offer ?? [];
}

const hintTypeOf = ({ id }: ExchangeItem): number => HintType.HtExchange + id;

/** Everything that the server sells, and the requests that buy it. */
export class ShopMgr extends ObservableModel {
  @singleton static accessor inst: ShopMgr;

  /** Cheapest first. */
  couponItems: readonly CouponItem[] = [];
  firstRechargeItems: readonly FirstRechargeItem[] = [];
  /** How many `jadeItems` there are: more come as the player pays. */
  @observable accessor showJadeItemCnt = 0;
  /** What the player's first coupons were spent on. */
  firstCouponPayReason = '';
  /** Stands from that purchase until the analytics have heard of it. */
  isFirstCouponPay = false;
  private allJadeItems: readonly JadeItem[] = [];
  private vipItems = new Map<BuffType, VipItem>();
  /** Goods, gifts and others, in the order of showing. */
  private exchangeItems: readonly ExchangeItem[] = [];

  get jadeItems(): readonly JadeItem[] {
    return this.allJadeItems.filter(offer => offer.needRechargeToShow <= Player.inst.totalRecharge);
  }

  get goodsItems(): readonly ExchangeItem[] {
    return this.exchangeItems.filter(offer => offer.isGoods());
  }

  get giftItems(): readonly ExchangeItem[] {
    return this.exchangeItems.filter(offer => offer.isGift() && !offer.isGoods());
  }

  /** The monthly card. */
  get yueka(): VipItem | undefined {
    return this.vipItems.get(BuffType.Vip);
  }

  get svip(): VipItem | undefined {
    return this.vipItems.get(BuffType.SVip);
  }

  /** The experience medal. */
  get exp(): VipItem | undefined {
    return this.vipItems.get(BuffType.Exp);
  }

  /** The next tier to be claimed. */
  get firstFcItem(): FirstRechargeItem | undefined {
    return this.firstRechargeItems.find(tier => !tier.rewarded);
  }

  init(goods: ShopGoods): void {
    for (const offer of this.exchangeItems) offer.destroy();
    this.exchangeItems = goods.ExchangeItems.flatMap(exchangeOffer).sort((a, b) => a.sort - b.sort);
    this.allJadeItems = goods.JadeItems.map(record => new JadeItem(record));
    this.couponItems = goods.CouponItems.map(record => new CouponItem(record)).sort(
      (a, b) => a.price - b.price,
    );
    this.vipItems = new Map(goods.VipItems.map(record => [record.Bt, new VipItem(record)]));
    const tiers = goods.FirstRechargeItems.filter(({ Idx }) => Data.newbie_gift.get(Idx));
    this.firstRechargeItems = tiers.map(record => new FirstRechargeItem(record));
    this.firstCouponPayReason = goods.FirstCouponPayReason;
    // Each login brings another leader.
    ModelBinding.unbindAll(this);
    ModelBinding.bind(this, Player.inst);
    ModelBinding.bind(this, Leader.inst.stage);
  }

  /** Of the offers that it has: the server offers a role the same at any time. */
  update(goods: ShopGoods): void {
    for (const record of goods.ExchangeItems) this.updateExchange(record);
    for (const record of goods.JadeItems) this.updateJade(record);
    for (const record of goods.FirstRechargeItems) this.updateFirstRecharge(record);
    this.updateShopMisc(goods);
    this.updateHint();
  }

  @observes(() => Player, 'totalRecharge')
  protected countJadeItems(): void {
    this.showJadeItemCnt = this.jadeItems.length;
  }

  @observes(() => StageMgr, 'maxPassedStageId')
  updateHint(): void {
    for (const offer of this.exchangeItems) offer.checkHint();
    HintMgr.inst.setHint(HintType.HtFirstRecharge, this.firstFcItem?.unlock ? 1 : 0);
  }

  /** Of the offers that are neither goods nor gifts. */
  getExchangeHintTypes(): number[] {
    return this.exchangeItems.filter(offer => !offer.isGoods() && !offer.isGift()).map(hintTypeOf);
  }

  getBoxHintTypes(): number[] {
    return this.goodsItems.map(hintTypeOf);
  }

  /** Buys for coupons. Like all purchases, it ends when the player has seen what he got. */
  async buyGoods(id: number, type: GoodsType): Promise<boolean> {
    const reply = await requestReply('buyGoods', MessageID.C2S_BUY_GOODS, { Id: id, Type: type });
    await showBought(reply);
    return reply !== null;
  }

  /** `price` is what the player was shown for one: at any other price he buys nothing. */
  async exchange(id: number, count: number, price: number): Promise<Outcome> {
    const message = { ShopItemId: id, Cnt: count, Price: price };
    const { errcode, reply } = await rpcCall(MessageID.C2S_EXCHANGE_GOODS, message);
    if (errcode === PRICE_CHANGED) return refusal('价格已变化，请重新兑换');
    if (!reply) {
      logFailure('exchange', errcode);
      return refusal('兑换失败');
    }
    await showBought(reply);
    return SUCCESS;
  }

  async adsExchange(adsType: number, id: number): Promise<boolean> {
    const request = create(ExchangeGoodsArgSchema, { ShopItemId: id, Cnt: 1 });
    const { succ, rdata } = await AdvertMgr.inst.adsPlay(adsType, toBinary(ExchangeGoodsArgSchema, request));
    if (succ) await showBought(fromBinary(RewardListSchema, rdata.Data));
    return succ;
  }

  /** What the server says of a payment with money. */
  async handleRechargeResult({ Errcode, TotalRecharge, Type, Data: data }: SdkRechargeResult): Promise<void> {
    if (Errcode !== RechargeErr.Success) return alert('兑换失败！');
    Player.inst.totalRecharge = longToNumber(TotalRecharge);
    if (Type === RechargeGoods.Coupon) await showBought(fromBinary(BuyCouponReplySchema, data).Reward);
  }

  updateJade({ GoodsId, IsFirst }: JadeGoodsItem): void {
    const offer = this.allJadeItems.find(({ id }) => id === GoodsId);
    if (offer) offer.isFirst = IsFirst;
  }

  updateExchange(record: ExchangeGoodsItem): void {
    this.exchangeItems.find(({ id }) => id === record.Id)?.update(record);
  }

  updateFirstRecharge(record: FirstRechargeGoodsItem): void {
    this.firstRechargeItems.find(({ idx }) => idx === record.Idx)?.update(record);
    this.updateHint();
  }

  updateShopMisc({ FirstCouponPayReason: reason }: Pick<ShopMiscArg, 'FirstCouponPayReason'>): void {
    if (reason && !this.firstCouponPayReason) this.isFirstCouponPay = true;
    this.firstCouponPayReason = reason;
  }
}
