import type { Source } from '../../tools/tables/sources';

/** Month card, privilege card and the experience medal, which has no end. */
export const vip_config: Source<'vip_config'> = {
  1: { value: 30, price: 300, buff: 1 },
  2: { value: 30, price: 680, buff: 2 },
  3: { price: 980, buff: 3 },
};
