/*
 * Answers the affix book messages: the automatic one succeeds without doing anything, and the
 * others are refused.
 */
import { MessageID } from '../../src/messages/message_id_pb';
import type { Handlers } from '../link/protocol';
import { refuse } from '../refusal';

/** Runes come from nowhere, so that no player has one. */
export const affbook = {
  // Having nothing to put on is no failure here, so this returns normally where its neighbours
  // refuse.
  [MessageID.C2S_AUTO_WEAR_AFFIX_BOOK]: () => {},
  [MessageID.C2S_EQUIP_WEAR_AFFIX_BOOK]: () => refuse(),
  [MessageID.C2S_EQUIP_UNWEAR_AFFIX_BOOK]: () => refuse(),
  [MessageID.C2S_UPGRADE_AFFIX_BOOK]: () => refuse(),
  [MessageID.C2S_LOCK_AFFIX_BOOK]: () => refuse(),
  [MessageID.C2S_SET_AFFIX_BOOK_NOT_NEW]: () => refuse(),
  [MessageID.C2S_REFINE_AFFIX_BOOK]: () => refuse(),
  [MessageID.C2S_SUB_REFINE_AFFIX_BOOK]: () => refuse(),
  [MessageID.C2S_DEL_REFINE_AFFIX_BOOK]: () => refuse(),
} satisfies Partial<Handlers>;
