import type { Source } from '../../tools/tables/sources';

/** Three of them hold each week. */
export const rift_buff: Source<'rift_buff'> = {
  1: { sk: 75010 },
  2: { sk: 75020 },
  3: { sk: 75030 },
  4: { sk: 75040 },
  5: { sk: 75050 },
};
