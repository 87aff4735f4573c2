/*
 * Sells jade and cards for coupons, and exchanges the offers of the shop and the enchanter for
 * their listed prices or for watched adverts. Purchases are counted on the account under keys made
 * of a prefix and the offer's ID; the same counts decide what is left and whether jade is doubled.
 * The message builders read those counts without changing them. Both ways to an offer, by price
 * and by advert, meet in exchange, which checks the conditions, counts and gives the goods.
 */
import type { MessageInitShape } from '@bufbuild/protobuf';
import { BuffType } from '../../src/messages/buff_pb';
import { MessageID } from '../../src/messages/message_id_pb';
import type { RewardListSchema } from '../../src/messages/reward_pb';
import {
  type ExchangeGoodsItemSchema,
  TargetGoods_GoodsType as GoodsType,
  type JadeGoodsItemSchema,
  type ShopGoodsSchema,
} from '../../src/messages/shop_pb';
import type { Handlers } from '../link/protocol';
import type { Player } from '../player';
import { amount, found, need, refuse } from '../refusal';
import { secondsToNextDay, secondsToNextWeek } from '../rules/calendar';
import { extendCard } from '../rules/cards';
import { addCount, countOf } from '../rules/counts';
import { Res } from '../rules/resources';
import { granted, pay, type Reward, readReward, resource } from '../rules/rewards';
import { highestStage, needUnlocked } from '../rules/unlocks';
import type { Counts } from '../store/records';

const DAY = 86400;
const UNLIMITED = 9999;
const PRICE_CHANGED = 14001;
/** How offers are limited, as the tables number it. */
const Limit = { none: 0, daily: 1, weekly: 2, monthly: 3, once: 4 } as const;
/** The shop in which an offer stands. */
const feature = ['shop', 'enchanter'] as const;

type Rewards = MessageInitShape<typeof RewardListSchema>;

/** Where the purchases of an offer are counted. */
function counter({ account }: Player, limit: number): Counts {
  if (limit === Limit.daily) return account.daily;
  return limit === Limit.weekly ? account.weekly : account.ever;
}

function purchasesLeft(player: Player, id: number): number {
  const { cnt, limit } = found(player.tables.shop_goods.get(id));
  // With cnt 5 and 2 bought, 3 are left. An offer without limit reports 9999, which also caps how
  // many one request can take, since exchange compares against this number.
  return limit === Limit.none ? UNLIMITED : cnt - countOf(counter(player, limit), `offer${id}`);
}

export function offerMessage(player: Player, id: number): MessageInitShape<typeof ExchangeGoodsItemSchema> {
  const { now, role, tables } = player;
  const { ad, cnt, limit } = found(tables.shop_goods.get(id));
  // RefreshTime and ExchangeCd are seconds from now. For an offer tied to an advert, the role's
  // adverts hold the moment it is ready again, so a moment already past gives 0.
  return {
    Id: id,
    RestCnt: purchasesLeft(player, id),
    MaxCnt: limit === Limit.none ? UNLIMITED : cnt,
    LimitType: limit,
    RefreshTime:
      limit === Limit.daily ? secondsToNextDay(now) : limit === Limit.weekly ? secondsToNextWeek(now) : 0,
    Ad: ad,
    ExchangeCd: ad > 0 ? Math.max(countOf(role.adverts, ad) - now, 0) : 0,
  };
}

export function jadeMessage(
  { account, tables }: Player,
  id: number,
): MessageInitShape<typeof JadeGoodsItemSchema> {
  const { jade, price } = found(tables.purchase_diamond.get(id));
  // Reads the same key that buyJade counts under, so the client sees the doubling exactly while it
  // still applies.
  return { GoodsId: id, Coupon: price, Jade: jade, IsFirst: countOf(account.ever, `jade${id}`) === 0 };
}

export function shopMessage(player: Player): MessageInitShape<typeof ShopGoodsSchema> {
  const { account, tables } = player;
  return {
    JadeItems: tables.purchase_diamond.keys.map(id => jadeMessage(player, id)),
    CouponItems: tables.recharge.keys.map(id => {
      const { amount: Coupon, price: Price } = found(tables.recharge.get(id));
      return { ConfId: id, Price, Coupon };
    }),
    VipItems: tables.vip_config.keys.map(id => {
      const { buff: Bt, price: Coupon } = found(tables.vip_config.get(id));
      return { GoodsId: id, Coupon, Bt };
    }),
    ExchangeItems: tables.shop_goods.keys.map(id => offerMessage(player, id)),
    FirstCouponPayReason: account.firstCoupons,
  };
}

function buyJade(player: Player, id: number): Reward[] {
  const { jade, price } = found(player.tables.purchase_diamond.get(id));
  pay(player, [resource(Res.coupons, price)]);
  const { ever } = player.account;
  // Has to be read before the count goes up. If an offer holds 60 jade, the first purchase gives
  // 120 and later ones 60, tracked separately for each offer.
  const first = countOf(ever, `jade${id}`) === 0;
  addCount(ever, `jade${id}`);
  // Returned but not yet given: the caller passes it to granted, which also shapes the reply.
  return [resource(Res.jade, first ? 2 * jade : jade)];
}

function buyCard(player: Player, id: number): void {
  const { account, now } = player;
  const { buff, price, value } = found(player.tables.vip_config.get(id));
  pay(player, [resource(Res.coupons, price)]);
  if (buff !== BuffType.Exp) {
    // The card's value is in days: 30 becomes 2,592,000 seconds.
    extendCard(account, buff, value * DAY, now);
    return;
  }
  need(!account.cards[buff]);
  // This kind of card has no end, marked by a null until, so there is nothing to extend and it can
  // be held just once.
  account.cards[buff] = { until: null, gifts: 0 };
}

/** For one; nothing for what is free. */
function priceOf({ role, tables }: Player, id: number): Reward | null {
  const { dynamic_price, price } = found(tables.shop_goods.get(id));
  // A fixed price goes before a dynamic one; the latter is worked out from the hero's level.
  if (price) return readReward(price);
  return dynamic_price ? readReward(dynamic_price, role.level) : null;
}

/** Counts a purchase and gives what was bought; whoever calls has taken the price. */
function exchange(player: Player, id: number, times: number): Rewards {
  const { role, tables } = player;
  const offer = found(tables.shop_goods.get(id));
  // Group 0 needs the shop unlocked and group 1 the enchanter; any other group has no entry and is
  // refused.
  needUnlocked(player, found(feature[offer.group]));
  // Despite its name, showLevel is compared with the highest stage, not with the hero's level.
  // Career 0 is open to all careers.
  need(highestStage(role) >= offer.showLevel && (offer.career === 0 || offer.career === role.career));
  need(purchasesLeft(player, id) >= times);
  // Offers without limit leave no count. For the others the whole amount is added at once, after
  // the check that this many are left.
  if (offer.limit !== Limit.none) addCount(counter(player, offer.limit), `offer${id}`, times);
  return granted(player, [readReward(offer.reward, times)]);
}

export function exchangeByAdvert(player: Player, id: number, point: number): Rewards {
  // An unknown offer gives undefined, which equals no advert point, so it is refused along with
  // offers tied to another advert.
  need(player.tables.shop_goods.get(id)?.ad === point);
  return exchange(player, id, 1);
}

export const shop = {
  [MessageID.C2S_BUY_GOODS](player, { Id, Type }) {
    needUnlocked(player, 'shop');
    // Jade comes back as rewards to show, while a card changes the account directly and is
    // answered with an empty reply.
    if (Type === GoodsType.Jade) return granted(player, buyJade(player, Id));
    if (Type !== GoodsType.Vip) refuse();
    buyCard(player, Id);
    return {};
  },

  [MessageID.C2S_EXCHANGE_GOODS](player, { ShopItemId, Cnt, Price }) {
    const times = amount(Cnt);
    // Offers tied to an advert cannot be had by this request; they go through exchangeByAdvert.
    need(found(player.tables.shop_goods.get(ShopItemId)).ad === 0);
    const price = priceOf(player, ShopItemId);
    // The hero may have risen a level while the player was being asked.
    need(Price === undefined || Price === (price?.amount ?? 0), PRICE_CHANGED);
    // The client's price was compared for a single item and is multiplied here: 3 items at 20 cost
    // 60. A free offer has a null price and skips the payment.
    if (price) pay(player, [{ ...price, amount: price.amount * times }]);
    return exchange(player, ShopItemId, times);
  },
} satisfies Partial<Handlers>;
