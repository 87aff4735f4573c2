/*
 * Composing costs 1000 gold times the rarity, and lock equals the rarity.
 */
import type { Source } from '../../tools/tables/sources';
import { gold, numbered } from './shared/rules';

export const rune_compose: Source<'rune_compose'> = numbered(5, rarity => ({
  compose: [gold(1000 * rarity)],
  lock: rarity,
}));
