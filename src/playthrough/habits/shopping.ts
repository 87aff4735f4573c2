// He pays no money and watches no adverts.
import type { ExchangeItem } from '../../features/shop/offers/exchange_item';
import { ShopMgr } from '../../features/shop/shop_mgr';

/** Reward ids, dearest wish first: the gift for beginners, a rift ticket, gem boxes, a mop-up ticket. */
const WISHES = ['LB0001', '118', 'BX0004', 'BX0003', '117'];

/** One of each at a visit. */
export async function goShopping(): Promise<void> {
  const shop = ShopMgr.inst;
  const offers = [...shop.giftItems, ...shop.goodsItems].filter(offer => offer.adsType === 0);
  const free = offers.filter(offer => offer.price === 0);
  const wished = WISHES.flatMap(id => offers.filter(offer => offer.rewardItem.id === id));
  for (const offer of [...free, ...wished]) {
    if (canBuy(offer)) await shop.exchange(offer.id, 1, offer.currentPrice);
  }
}

function canBuy({ isShown, isSoldOut, priceItem, currentPrice }: ExchangeItem): boolean {
  return isShown && !isSoldOut && (priceItem?.ownAmount ?? 0) >= currentPrice;
}
