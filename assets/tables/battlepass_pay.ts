/*
 * Two prices, the same numbers that battlepass_config passes in its last argument.
 */
import type { Source } from '../../tools/tables/sources';

export const battlepass_pay: Source<'battlepass_pay'> = { 1: { price: 300 }, 2: { price: 980 } };
