import type { Source } from '../../tools/tables/sources';

export const purchase_diamond: Source<'purchase_diamond'> = {
  1: { icon: 'icon/shop/jade1', price: 60, jade: 600 },
  2: { icon: 'icon/shop/jade2', price: 300, jade: 3300 },
};
