/*
 * Turns the kind of a reward into the handler object that describes it. `newHandler` looks up
 * `source.type` in a table of constructors and calls the match, so each call makes a fresh handler
 * for its own source. Errors from a handler's constructor, such as that for an unlisted resource
 * id, pass through to the caller.
 */
import { type RewardKind, RKey } from '../reward_kinds';
import type { BaseHandler, RewardSource } from './base_handler';
import { EquipHandler, SpEquipHandler } from './equip_handlers';
import { AffixBookHandler, GemHandler } from './gem_handlers';
import {
  RandomAffixBookHandler,
  RandomEquipHandler,
  RandomGemHandler,
  RandomServitorHandler,
} from './random_handlers';
import { BuffHandler, ItemHandler, ResHandler } from './stock_handlers';

type MakeHandler = (source: RewardSource) => BaseHandler;

/**
 * The `Record` over `RewardKind` makes the compiler ask for an entry whenever a kind is added.
 */
const makers: Readonly<Record<RewardKind, MakeHandler>> = {
  [RKey.K_RESOURCE]: source => new ResHandler(source),
  [RKey.K_ITEM]: source => new ItemHandler(source),
  [RKey.K_BUFF]: source => new BuffHandler(source),
  [RKey.K_EQUIP]: source => new EquipHandler(source),
  [RKey.K_SP_EQUIP]: source => new SpEquipHandler(source),
  [RKey.K_GEM]: source => new GemHandler(source),
  [RKey.K_SP_GEM]: source => new GemHandler(source),
  [RKey.K_AFF_BOOK]: source => new AffixBookHandler(source),
  [RKey.K_RANDOM_EQUIP]: source => new RandomEquipHandler(source),
  [RKey.K_RANDOM_GEM]: source => new RandomGemHandler(source),
  [RKey.K_RANDOM_AFF_BOOK]: source => new RandomAffixBookHandler(source),
  [RKey.K_RANDOM_SERVITOR]: source => new RandomServitorHandler(source),
};

/**
 * A `Map` finds nothing for names that plain objects inherit, such as `constructor`, so these
 * throw like other unknown kinds.
 */
const handlers = new Map<string, MakeHandler>(Object.entries(makers));

/** Throws for a kind or an id that the client does not know. */
export function newHandler(source: RewardSource): BaseHandler {
  const make = handlers.get(source.type);
  if (!make) throw new Error('no such kind');
  return make(source);
}
