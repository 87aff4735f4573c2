/*
 * Refining costs 500 gold times the rarity, half the price of composing.
 */
import type { Source } from '../../tools/tables/sources';
import { gold, numbered } from './shared/rules';

export const rune_refine: Source<'rune_refine'> = numbered(5, rarity => ({ refine: [gold(500 * rarity)] }));
