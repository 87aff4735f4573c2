import type { Source } from '../../tools/tables/sources';

type Offer = Source<'shop_goods'>[string];

const jade = (amount: number): Offer => ({ price: `resource:2:${amount}` });
/** So much gold for each level of the hero. */
const goldByLevel = (amount: number): Offer => ({ dynamic_price: `resource:1:${amount}` });

const daily = (cnt: number): Offer => ({ limit: 1, cnt });
const weekly = (cnt: number): Offer => ({ limit: 2, cnt });
const once: Offer = { limit: 4, cnt: 1 };

/** Each kind in the order in which it is shown; the id is the place. */
const offers: Offer[] = [
  { reward: 'item:LB0001:1', ...jade(100), ...once, isGift: 1 },
  { reward: 'item:LB0002:1', ...daily(1), isGift: 1 },
  { reward: 'item:BX0003:1', ...jade(50), ...daily(5) },
  { reward: 'item:BX0004:1', ...jade(200), ...weekly(3) },
  { reward: 'item:BX0001:1', ...jade(20) },
  { reward: 'resource:117:1', ...jade(10), ...daily(10) },
  { reward: 'resource:101:10', ad: 101, ...daily(3) },
  { reward: 'resource:118:1', ...jade(30), ...daily(2), showLevel: 22 },
  { reward: 'item:ZX0001:1', ...jade(300), ...weekly(1) },
  { reward: 'item:CL0002:1', ...goldByLevel(100), ...daily(50), group: 1 },
  { reward: 'item:CL0001:1', ...goldByLevel(100), ...daily(50), group: 1 },
  { reward: 'item:LB0003:1', ...jade(240), ...weekly(1), discount: 8, isGift: 1 },
  { reward: 'item:BX0002:1', ...jade(40), ...daily(5) },
  { reward: 'item:CL0011:1', ...jade(60), ...weekly(5) },
  { reward: 'item:BX0002:1', ...goldByLevel(700), ...daily(3), discount: 7, isGift: 1, group: 1 },
  { reward: 'item:CL0011:1', ...goldByLevel(1000), ...daily(1), group: 1 },
];

export const shop_goods: Source<'shop_goods'> = Object.fromEntries(
  offers.map((offer, i) => [i + 1, { sort: i + 1, isGoods: offer.isGift ? 0 : 1, ...offer }]),
);
