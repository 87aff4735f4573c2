// Privileges of an account: the month card, the privilege card and the experience medal.
import type { MessageInitShape } from '@bufbuild/protobuf';
import { type BuffItemSchema, BuffType, VipBuffDataSchema } from '../../src/messages/buff_pb';
import { encode } from '../link/protocol';
import { need } from '../refusal';
import type { Account, Card } from '../store/records';
import { dayOf } from './calendar';

export const DAILY_GIFT = 'resource:2:100';
/** Ten years. */
const LONGEST_SECONDS = 3650 * 86400;

export function holdsCard(account: Account, type: BuffType, now: number): boolean {
  const card = account.cards[type];
  return card !== undefined && (card.until === null || card.until > now);
}

export function extendCard(account: Account, type: BuffType, seconds: number, now: number): void {
  const card = account.cards[type] ?? { until: 0, gifts: 0 };
  if (card.until === null) return;
  // A card brings its first gift at once, and none on its last day, which belongs to the next card.
  if (type === BuffType.Vip && dayOf(card.until) <= dayOf(now)) card.gifts += 1;
  card.until = Math.max(card.until, now) + seconds;
  need(card.until - now <= LONGEST_SECONDS);
  account.cards[type] = card;
}

/** Gifts of the days that have begun since the last one counted. */
export function gatherGifts(account: Account, today: number): void {
  const card = account.cards[BuffType.Vip];
  if (!card?.until) return;
  const lastDay = dayOf(card.until) - 1;
  card.gifts += Math.max(Math.min(today, lastDay) - account.day, 0);
}

export function cardMessage(
  type: BuffType,
  card: Card,
  now: number,
): MessageInitShape<typeof BuffItemSchema> {
  const data = { Rewards: Array<string>(card.gifts).fill(DAILY_GIFT), CumuDays: card.gifts };
  return {
    Type: type,
    RestTime: card.until === null ? 0 : Math.max(card.until - now, 0),
    IsDuration: card.until !== null,
    Data: encode(VipBuffDataSchema, data),
  };
}
