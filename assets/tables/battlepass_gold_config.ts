/*
 * Each argument after the first is 100 times its counterpart in battlepass_config.
 */
import type { Source } from '../../tools/tables/sources';
import { passLevels } from './shared/rules';

export const battlepass_gold_config: Source<'battlepass_gold_config'> = passLevels(
  1,
  3000,
  6000,
  20000,
  [30000, 98000],
);
