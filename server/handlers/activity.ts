/*
 * Serves two activities from fixed tables: one rewards days of login, the other exchanges items
 * daily. What a player has taken is kept as counts on his account, and status, messages and hints
 * are worked out from these each time. The claim handler asks the same `waits` as the hints do, so
 * a hint counts only rewards that can be claimed at that moment.
 */
import type { MessageInitShape } from '@bufbuild/protobuf';
import { type ActBriefListSchema, type ActItemSchema, ActItemStatus } from '../../src/messages/activity_pb';
import { MessageID } from '../../src/messages/message_id_pb';
import type { Handlers } from '../link/protocol';
import type { Player } from '../player';
import { found, need } from '../refusal';
import { addCount, countOf } from '../rules/counts';
import { granted, pay, readReward } from '../rules/rewards';
import { isUnlocked } from '../rules/unlocks';

const NOT_FINISHED = 11010;
const GROUP = 1;

/** The texts of each are found by their numbers. */
interface Activity {
  id: number;
  name: number;
  desc: number;
}

/**
 * Either `days` or `price` is set, and `price` decides which kind an item is.
 */
interface Item {
  id: number;
  activity: number;
  desc: number;
  reward: string;
  /** Days on which the player has to log in. */
  days?: number;
  /** Price of an exchange, which is open once a day. */
  price?: string;
}

const LOGIN = 1;
const EXCHANGE = 2;

const activities: readonly Activity[] = [
  { id: LOGIN, name: 1100001, desc: 2100011 },
  { id: EXCHANGE, name: 1100002, desc: 2100012 },
];

/**
 * An id is part of the key under which a claim is counted, so giving an old id to a new reward
 * would make it look taken to those who claimed the old one.
 */
const items: readonly Item[] = [
  { id: 1, activity: LOGIN, desc: 2100001, days: 1, reward: 'resource:2:50' },
  { id: 2, activity: LOGIN, desc: 2100002, days: 3, reward: 'resource:2:100' },
  { id: 3, activity: LOGIN, desc: 2100003, days: 7, reward: 'resource:2:300' },
  { id: 4, activity: EXCHANGE, desc: 2100004, price: 'item:CL0002:10', reward: 'item:BX0003:1' },
  { id: 5, activity: EXCHANGE, desc: 2100005, price: 'item:CL0001:20', reward: 'item:BX0001:1' },
  { id: 6, activity: LOGIN, desc: 2100003, days: 14, reward: 'item:BX0004:1' },
  { id: 7, activity: LOGIN, desc: 2100003, days: 30, reward: 'item:ZX0001:1' },
  { id: 8, activity: EXCHANGE, desc: 2100005, price: 'item:CL0001:30', reward: 'resource:117:2' },
  { id: 9, activity: EXCHANGE, desc: 2100004, price: 'item:CL0002:50', reward: 'item:BX0004:1' },
];

export const itemIds = items.map(({ id }) => id);
const itemsOf = (activity: number): Item[] => items.filter(item => item.activity === activity);

/**
 * Exchange 4 counts as `activity4` among the day's counts and opens again with them; login reward
 * 1 counts as `activity1` for good.
 */
const isTaken = ({ account }: Player, { id, price }: Item): boolean =>
  countOf(price ? account.daily : account.ever, `activity${id}`) > 0;

function statusOf(player: Player, item: Item): ActItemStatus {
  if (isTaken(player, item)) return ActItemStatus.REWARDED;
  // With 3 login days, items 1 and 2 are finished and item 3, which needs 7, is not. An exchange
  // has no `days`, so it is finished whenever it is not taken, even if the player cannot pay.
  return player.account.loginDays >= (item.days ?? 0) ? ActItemStatus.FINISH : ActItemStatus.UNFINISH;
}

/**
 * Progress of a login reward is not capped: after 9 days item 3 shows 9 of 7. An exchange shows 1
 * of 1 while it is open and 0 of 1 once taken.
 */
export function itemMessage(player: Player, id: number): MessageInitShape<typeof ActItemSchema> {
  const item = found(items.find(other => other.id === id));
  return {
    Id: id,
    ActId: item.activity,
    Reward: [item.reward],
    DescId: item.desc,
    FinishCnt: item.price ? Number(!isTaken(player, item)) : player.account.loginDays,
    TotalCnt: item.days ?? 1,
    St: statusOf(player, item),
    ExchangeNeed: item.price ? [item.price] : [],
  };
}

/**
 * An activity with an exchange in it is never finished, because exchanges open again; the login
 * activity is finished when its last reward is taken.
 */
export const activitiesMessage = (player: Player): MessageInitShape<typeof ActBriefListSchema> => ({
  Briefs: activities.map(({ id, name, desc }) => ({
    Id: id,
    GroupId: GROUP,
    NameId: name,
    DescId: desc,
    IsNew: !player.account.seenActivities.includes(id),
    IsFinish: itemsOf(id).every(item => !item.price && isTaken(player, item)),
  })),
});

/**
 * Looks among the role's items only, so a price has to be an item, as all in the table are.
 */
const canPay = ({ role }: Player, price: string): boolean => {
  const { id, amount } = readReward(price);
  return countOf(role.items, id) >= amount;
};

const waits = (player: Player, item: Item): boolean =>
  statusOf(player, item) === ActItemStatus.FINISH && (!item.price || canPay(player, item.price));

/** Rewards that wait, and activities not yet looked at, by the ids of their hints. */
export function activityHints(player: Player): [hint: number, count: number][] {
  const open = isUnlocked(player, 'activity');
  // Login has the hints 101 and 201, the exchange 102 and 202. While activities are locked the
  // hints are still listed, with 0.
  return activities.flatMap(({ id }): [number, number][] => [
    [100 + id, open ? itemsOf(id).filter(item => waits(player, item)).length : 0],
    [200 + id, open && !player.account.seenActivities.includes(id) ? 1 : 0],
  ]);
}

export const activity = {
  [MessageID.C2S_FETCH_ACT_DATA](player, { Id }) {
    need(activities.some(({ id }) => id === Id));
    return {
      BeginTime: player.account.createdAt,
      Items: itemsOf(Id).map(({ id }) => itemMessage(player, id)),
    };
  },

  [MessageID.C2S_GET_ACT_ITEM_REWARD](player, { Id, ActId }) {
    need(isUnlocked(player, 'activity'));
    // Searched within the named activity, so an item's id together with the wrong `ActId` is not
    // found.
    const item = found(itemsOf(ActId).find(({ id }) => id === Id));
    // Covers rewards already taken, too few login days and a price that cannot be paid, all with
    // one code.
    need(waits(player, item), NOT_FINISHED);
    // Payment and count come before the reward; if a later step throws, `Game.change` restores the
    // account.
    if (item.price) pay(player, [readReward(item.price)]);
    addCount(item.price ? player.account.daily : player.account.ever, `activity${Id}`);
    return granted(player, [readReward(item.reward)]);
  },

  [MessageID.C2S_REMOVE_ACT_NEW_FLAG](player, { Id }) {
    const { seenActivities } = player.account;
    need(activities.some(({ id }) => id === Id));
    // Looking twice adds nothing, so each id stands in the list once.
    if (!seenActivities.includes(Id)) seenActivities.push(Id);
  },
} satisfies Partial<Handlers>;
