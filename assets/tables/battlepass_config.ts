/*
 * passLevels makes all the rows; 300 and 980 are also the prices in battlepass_pay.
 */
import type { Source } from '../../tools/tables/sources';
import { passLevels } from './shared/rules';

export const battlepass_config: Source<'battlepass_config'> = passLevels(2, 30, 60, 200, [300, 980]);
