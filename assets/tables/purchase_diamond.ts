/*
 * Larger packs give more jade for the price: 10 for each unit at 60, 12.5 at 3280. From the fourth
 * on, needRecharge is set.
 */
import type { Source } from '../../tools/tables/sources';

export const purchase_diamond: Source<'purchase_diamond'> = {
  1: { icon: 'icon/shop/jade1', price: 60, jade: 600 },
  2: { icon: 'icon/shop/jade2', price: 300, jade: 3300 },
  3: { icon: 'icon/shop/jade3', price: 680, jade: 7800 },
  4: { icon: 'icon/shop/jade4', price: 1280, jade: 15000, needRecharge: 100 },
  5: { icon: 'icon/shop/jade5', price: 1980, jade: 24000, needRecharge: 100 },
  6: { icon: 'icon/shop/jade6', price: 3280, jade: 41000, needRecharge: 100 },
};
