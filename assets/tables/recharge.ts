/*
 * The amount is ten times the price; desc and coupon repeat it as text, so all of them change
 * together.
 */
import type { Source } from '../../tools/tables/sources';

export const recharge: Source<'recharge'> = {
  1: { icon: 'icon/shop/coupon1', desc: '60辰汐刻印', coupon: '辰汐刻印×60', price: 6, amount: 60 },
  2: { icon: 'icon/shop/coupon2', desc: '300辰汐刻印', coupon: '辰汐刻印×300', price: 30, amount: 300 },
  3: { icon: 'icon/shop/coupon3', desc: '980辰汐刻印', coupon: '辰汐刻印×980', price: 98, amount: 980 },
};
