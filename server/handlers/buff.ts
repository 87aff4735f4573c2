/*
 * Pays out the daily gifts that have piled up on a card, in one go.
 */
import { BuffType } from '../../src/messages/buff_pb';
import { MessageID } from '../../src/messages/message_id_pb';
import type { Handlers } from '../link/protocol';
import { found, need } from '../refusal';
import { DAILY_GIFT } from '../rules/cards';
import { granted, readReward } from '../rules/rewards';

export const buff = {
  [MessageID.C2S_GET_BUFF_REWARD](player, { Type }) {
    need(Type in BuffType);
    const card = found(player.account.cards[Type]);
    need(card.gifts > 0);
    // Built before the count is cleared, or the gift would be multiplied by 0.
    const gift = readReward(DAILY_GIFT, card.gifts);
    card.gifts = 0;
    return granted(player, [gift]);
  },
} satisfies Partial<Handlers>;
