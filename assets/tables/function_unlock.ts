/*
 * Pages by key, which do not rise together: 5 has page 1, 3 has page 3.
 */
import type { Source } from '../../tools/tables/sources';

export const function_unlock: Source<'function_unlock'> = {
  3: { page: 3 },
  5: { page: 1 },
  8: { page: 4 },
  12: { page: 2 },
  15: { page: 5 },
  22: { page: 6 },
};
