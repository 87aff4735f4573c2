// What a press on the buy button of an offer sets off.
import { confirmExchangeGemItem, confirmExchangeItem } from '../../../core/misc/dialogs';
import { tipsAmountNotEnough } from '../../../core/misc/shortage';
import { sdkStatisticBehavior } from '../../../core/native/analytics';
import { ResType } from '../../../core/player/res_type';
import { EquipMgr } from '../../../equipment/equip/equip_mgr';
import { TipToaster } from '../../../framework/tips';
import type { RewardItem } from '../../../modes/reward/reward_item';
import { type ExchangeItem, LimitType, ShopGroup } from '../offers/exchange_item';
import { ShopMgr } from '../shop_mgr';

/**
 * Handed to the dialogs when neither a period nor the bag bounds the count.
 */
const NO_LIMIT = -1;
const gemBoxes = ['BX0003', 'BX0004'];

/** `asGift`: the offer is shown in the wide cell of gifts. */
export async function purchase(offer: ExchangeItem, asGift: boolean): Promise<void> {
  const obstacle = obstacleTo(offer);
  if (obstacle) return TipToaster.inst.tip(obstacle);
  // An advert offer is done here: it asks for no count and never reaches the price.
  if (offer.adsType > 0) {
    if (!(await ShopMgr.inst.adsExchange(offer.adsType, offer.id))) TipToaster.inst.tip('兑换失败');
    return;
  }
  // Read before the dialog opens. If the hero gains a level meanwhile, `offer.currentPrice` moves
  // on, but the request still carries the price that the player has agreed to.
  const { currentPrice, priceItem } = offer;
  const isFree = !priceItem || currentPrice === 0;
  const count = isFree ? 1 : await askCount(offer, priceItem, asGift);
  if (count === 0) return;
  const { succ, reason } = await ShopMgr.inst.exchange(offer.id, count, currentPrice);
  if (!succ) TipToaster.inst.tip(reason);
  else if (!isFree) sdkStatisticBehavior('Shop', { consumption_type: offer.rewardItem.name });
}

/**
 * The first obstacle that applies is the one told: cool-down, then sold out, then the full bag. An
 * advert offer is not held up by the bag.
 */
function obstacleTo(offer: ExchangeItem): string | null {
  if (offer.adsExchangeCd > 0) return '冷却还未结束';
  if (offer.isSoldOut) return '当前已售罄';
  const lacksRoom = offer.adsType === 0 && offer.isEquip() && EquipMgr.inst.isRoleBagFull();
  return lacksRoom ? '装备背包已满，请先清理背包！' : null;
}

/**
 * The tightest bound wins: 5 left in the period and room for 3 pieces give 3. Room counts as 1 at
 * least; a full bag has been turned away by `obstacleTo`.
 */
function mostOf(offer: ExchangeItem): number {
  const limits = [];
  if (offer.resetType !== LimitType.None) limits.push(offer.restCnt);
  if (offer.isEquip()) limits.push(Math.max(1, EquipMgr.inst.restBagSize()));
  return limits.length > 0 ? Math.min(...limits) : NO_LIMIT;
}

/** 0 when the player does not want any, or has been told what he lacks. */
async function askCount(offer: ExchangeItem, priceItem: RewardItem, asGift: boolean): Promise<number> {
  const { rewardItem, currentPrice } = offer;
  const paysJade = priceItem.isResourceOf(ResType.T_JADE);
  // At the enchanter's the player stays where he is while he tops up.
  const shopDirect = asGift && offer.group === ShopGroup.Enchanter;
  // Only these currencies are checked in advance, and against the price of a single piece. With
  // others the dialog opens even if the player has too little.
  const soldInShop = paysJade || (asGift && priceItem.isResourceOf(ResType.T_COUPON));
  if (soldInShop && priceItem.ownAmount < currentPrice) {
    tipsAmountNotEnough(priceItem, paysJade || shopDirect);
    return 0;
  }
  // Resources go by a numeric id, other items by their string id.
  const cost = priceItem.isResource ? Number(priceItem.id) : priceItem.id;
  return gemBoxes.includes(rewardItem.id)
    ? confirmExchangeGemItem(rewardItem, cost, currentPrice, mostOf(offer))
    : confirmExchangeItem(rewardItem, cost, currentPrice, mostOf(offer), shopDirect);
}
