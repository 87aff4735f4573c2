// Tells a client what has changed of the state that it holds, whatever changed it: its own request or time. After each
// request the state is compared with what the client was last told. Requests need not know which pushes they cause.
import { MessageID } from '../src/messages/message_id_pb';
import type { PushArg, PushId } from '../src/messages/rpc_map';
import { activityHints, itemIds, itemMessage } from './handlers/activity';
import { advertMessage } from './handlers/advert';
import { levelMessage, passMessage, trackMessage } from './handlers/battlepass';
import { campMessage, extraTripsMessage, giftWaits, taskMessage, tripMessage } from './handlers/camp';
import { bagMessage, craftedMessage, depotMessage } from './handlers/equip';
import { MAIL_HINT, unreadMails } from './handlers/mail';
import { riftMessage, weeksBlessings } from './handlers/rift';
import { jadeMessage, offerMessage } from './handlers/shop';
import { mopMessage, stageDataMessage } from './handlers/stage';
import type { Player } from './player';
import { found } from './refusal';
import { adventureMessage } from './rules/adventures';
import { briefMessage, resourcesMessage } from './rules/briefs';
import { cardMessage } from './rules/cards';
import { countOf } from './rules/counts';
import { echoValue, gemMessage, slots } from './rules/gems';
import { levelOf, openRewards, trackIds } from './rules/pass';
import { pieceMessage } from './rules/pieces';
import { reasons } from './rules/reasons';
import type { Card, Counts, Gem, Piece } from './store/records';

/** A part of the state by its topic and key, as text. */
export type Told = Map<string, string>;

interface Change<S> {
  key: string;
  /** Undefined when it has gone. */
  now: S | undefined;
  /** Undefined when it is new. */
  before: S | undefined;
}

interface Topic<K extends PushId> {
  state(player: Player): [key: number | string, state: unknown][];
  message(player: Player, change: Change<unknown>): PushArg<K>;
}

function topic<K extends PushId, S>(
  state: (player: Player) => [key: number | string, state: S][],
  message: (player: Player, change: Change<S>) => PushArg<K>,
): Topic<K> {
  return { state, message: message as Topic<K>['message'] };
}

/** A topic of which there is only one thing to tell. */
const single = <K extends PushId>(
  state: (player: Player) => unknown,
  message: (player: Player, change: Change<unknown>) => PushArg<K>,
): Topic<K> => topic(player => [['', state(player)]], message);

const reasonOf = (player: Player): string => reasons[player.request] ?? '';

const changedKinds = ({ before, now }: Change<Counts>): number[] =>
  Object.keys({ ...before, ...now })
    .filter(kind => before?.[kind] !== now?.[kind])
    .map(Number);

const resources = (player: Player, change: Change<Counts>) => ({
  Res: resourcesMessage(change.now ?? {}, changedKinds(change)),
  Reason: reasonOf(player),
});

export const hintsMessage = (player: Player) =>
  countedHints(player).map(([Type, Count]) => ({ Type, Count }));

/** Unread mails, and waiting rewards of the pass and of the activities, by the ids of their hints. */
const countedHints = (player: Player): [hint: number, count: number][] => [
  [MAIL_HINT, unreadMails(player)],
  ...trackIds.map((id, i): [number, number] => [2 + i, openRewards(player, id)]),
  ...activityHints(player),
];

interface PieceState {
  piece: Piece;
  inDepot: boolean;
}

const pieces = ({ account, role }: Player): [number, PieceState][] => [
  ...role.pieces.map((piece): [number, PieceState] => [piece.id, { piece, inDepot: false }]),
  ...account.depot.map((piece): [number, PieceState] => [piece.id, { piece, inDepot: true }]),
];

const looseGems = ({ role }: Player): [number, Gem][] =>
  role.gems.filter(gem => gem.pos === 0).map(gem => [gem.id, gem]);

const wornGems = ({ role }: Player): [string, Gem][] =>
  role.gems.filter(gem => gem.pos > 0).map(gem => [`${gem.pos}:${gem.slot}`, gem]);

const places = (key: string): number[] => key.split(':').map(Number);

/**
 * The part of the state that each push tells; null for a push that tells none. The client hears of them by ascending
 * ids: of pieces before the positions that hold them, of levels before the experience within them, and of what coupons
 * were spent on before their amount.
 */
const topics: { readonly [K in PushId]: Topic<K> | null } = {
  [MessageID.S2C_SYNC_SHOP_MISC]: single(
    ({ account }) => account.firstCoupons,
    ({ account }) => ({ FirstCouponPayReason: account.firstCoupons }),
  ),

  [MessageID.S2C_SYNC_EQUIP]: topic(pieces, ({ tables }, { key, now }) =>
    now ? pieceMessage(tables, now.piece, now.inDepot) : { Id: Number(key) },
  ),
  [MessageID.S2C_SYNC_POS_EQUIP]: topic(
    ({ role }) => role.pieces.filter(({ pos }) => pos > 0).map(({ id, pos, set }) => [`${set}:${pos}`, id]),
    ({ role, tables }, { key, now }) => {
      const [WearSet = 0, Pos = 0] = places(key);
      const piece = role.pieces.find(({ id }) => id === now);
      return { WearSet, Pos, Eq: piece && pieceMessage(tables, piece) };
    },
  ),
  [MessageID.S2C_SYNC_BAG_EQ_INFO]: single(bagMessage, bagMessage),
  [MessageID.S2C_SYNC_DEPOSIT_EQ_INFO]: single(depotMessage, depotMessage),
  [MessageID.S2C_SYNC_EQUIP_OP_CNT]: single(({ account }) => account.crafted, craftedMessage),

  [MessageID.S2C_SYNC_GEM]: topic(looseGems, (_player, { before, now }) =>
    now ? gemMessage(now) : { ...gemMessage(found(before)), Amount: 0 },
  ),
  [MessageID.S2C_SYNC_POS_GEM]: topic(wornGems, (_player, { key, now }) => {
    const [Pos = 0, PosIdx = 0] = places(key);
    return { WearSet: 1, Pos, PosIdx, Gem: now && gemMessage(now) };
  }),
  [MessageID.S2C_SYNC_SLOT_GEM]: topic(
    ({ role }) => role.openSlots.map(id => [id, true]),
    (_player, { key, now }) => {
      const slot = found(slots.find(({ id }) => id === Number(key)));
      return { Id: slot.id, Pos: slot.pos, PosIdx: slot.idx, Unlock: now === true };
    },
  ),
  [MessageID.S2C_SYNC_GEM_MISC]: single(
    ({ role, tables }) => [role.slotLevel, echoValue(tables, role)],
    ({ role, tables }) => ({ GemSlotLevel: role.slotLevel, EchoVal: echoValue(tables, role) }),
  ),

  [MessageID.S2C_SYNC_ROLE_BRIEF]: single(
    ({ role }) => [role.level, role.peakLevel, role.careerLevel],
    player => briefMessage(player, player.role),
  ),
  [MessageID.S2C_SYNC_ROLE_RESOURCE]: topic(({ role }) => [['', role.resources]], resources),
  [MessageID.S2C_SYNC_RESOURCE]: topic(({ account }) => [['', account.resources]], resources),
  [MessageID.S2C_SYNC_ITEM]: topic(
    ({ role }) => Object.entries(role.items),
    (player, { before = 0, key, now = 0 }) => ({
      It: { Id: key, Amount: now },
      Mod: now - before,
      Reason: reasonOf(player),
    }),
  ),
  [MessageID.S2C_SYNC_ITEM_USE_INFO]: topic(
    ({ role }) => Object.entries(role.uses),
    ({ tables }, { key, now }) => ({
      Id: key,
      UseCnt: now,
      BonusCnt: Number(tables.item_config.get(key)?.bonus_reward[0] ?? 0),
    }),
  ),
  [MessageID.S2C_SYNC_BUFF_ITEM]: topic(
    ({ account }) => Object.entries(account.cards),
    (player, { key, now }) => cardMessage(Number(key), now as Card, player.now),
  ),

  [MessageID.S2C_SYNC_STAGE_DATA]: single(({ role }) => Object.keys(role.stages).length, stageDataMessage),
  [MessageID.S2C_SYNC_RIFT_DATA]: single(
    player => [Object.keys(player.role.floors).length, weeksBlessings(player)],
    riftMessage,
  ),
  [MessageID.S2C_SYNC_STAGE_MOP]: single(mopMessage, mopMessage),
  [MessageID.S2C_SYNC_ADVENTURE_DATA]: single(
    ({ role }) => [
      countOf(role.daily, 'gold'),
      countOf(role.daily, 'dungeon'),
      role.battle?.mode === 'gold' || role.battle?.mode === 'dungeon' ? role.battle : null,
    ],
    adventureMessage,
  ),
  [MessageID.S2C_SYNC_CAMP_DATA]: single(
    player => [
      giftWaits(player),
      countOf(player.role.daily, 'stamina'),
      countOf(player.role.daily, 'bounty'),
    ],
    campMessage,
  ),
  [MessageID.S2C_SYNC_CAMP_TASK]: topic(
    player => player.tables.tavern_quest.keys.map(id => [id, taskMessage(player, id)]),
    (player, { key }) => taskMessage(player, Number(key)),
  ),
  [MessageID.S2C_SYNC_OFFLINE_BONUS]: single(({ role }) => [role.exploredFrom, role.party], tripMessage),
  [MessageID.S2C_SYNC_ROLE_BUY_INFO]: single(extraTripsMessage, extraTripsMessage),

  [MessageID.S2C_SYNC_JADE_ITEM]: topic(
    player => player.tables.purchase_diamond.keys.map(id => [id, jadeMessage(player, id).IsFirst]),
    (player, { key }) => jadeMessage(player, Number(key)),
  ),
  [MessageID.S2C_SYNC_EXCHANGE_ITEM]: topic(
    player =>
      player.tables.shop_goods.keys.map(id => {
        const { Ad, RestCnt } = offerMessage(player, id);
        return [id, [RestCnt, player.role.adverts[Ad ?? 0]]];
      }),
    (player, { key }) => offerMessage(player, Number(key)),
  ),
  [MessageID.S2C_SYNC_ADVERT_INFO]: topic(
    player =>
      player.tables.advert_config.keys.map(point => [
        point,
        [advertMessage(player, point).RestCnt, player.role.adverts[point]],
      ]),
    (player, { key }) => advertMessage(player, Number(key)),
  ),

  [MessageID.S2C_SYNC_BATTLE_PASS]: single(
    ({ account }) => [account.pass.season, account.pass.resets],
    passMessage,
  ),
  [MessageID.S2C_SYNC_BP_LEVEL]: topic(
    player => [['', levelOf(player)]],
    (player, { before }) =>
      levelMessage(player, before !== undefined && levelOf(player).level > before.level),
  ),
  [MessageID.S2C_SYNC_BP_ITEMS]: topic(
    player => trackIds.map(id => [id, trackMessage(player, id)]),
    (player, { key }) => trackMessage(player, found(trackIds.find(id => id === Number(key)))),
  ),
  [MessageID.S2C_SYNC_ACT_ITEMS]: single(
    player => itemIds.map(id => itemMessage(player, id)),
    player => ({ Items: itemIds.map(id => itemMessage(player, id)) }),
  ),
  [MessageID.S2C_UPDATE_HINT]: topic(countedHints, (_player, { key, now = 0 }) => ({
    Type: Number(key),
    Count: now,
  })),

  // Sent when they happen.
  [MessageID.S2C_KICK_OUT]: null,
  [MessageID.S2C_PUSH_BROADCAST]: null,

  // The replies tell as much, or this server has no occasion for it.
  [MessageID.S2C_SYNC_MAX_RES]: null,
  [MessageID.S2C_SYNC_DUNGEON_BOSS]: null,
  [MessageID.S2C_SYNC_DUNGEON_TIME]: null,
  [MessageID.S2C_SYNC_DUNGEON_MOP]: null,
  [MessageID.S2C_SYNC_REALM_BOSS]: null,
  [MessageID.S2C_SYNC_REALM_KEY]: null,
  [MessageID.S2C_SYNC_RIFT_ITEM]: null,
  [MessageID.S2C_SYNC_GEM_MODIFY]: null,
  [MessageID.S2C_SYNC_AFFIX_BOOK]: null,
  [MessageID.S2C_DEL_AFFIX_BOOK]: null,
  [MessageID.S2C_SYNC_WEAR_LIMIT_INFO]: null,
  [MessageID.S2C_SYNC_FIRST_RECHARGE_ITEM]: null,
  [MessageID.S2C_NOTIFY_SDK_RECHARGE_RESULT]: null,
  [MessageID.S2C_SYNC_ACTIVITIES]: null,
  [MessageID.S2C_UPDATE_VERSION]: null,
  [MessageID.S2C_NOTIFY_FATIGUE_ONLINE_TIME]: null,
  [MessageID.S2C_UPDATE_HINTS]: null,
};

/** An object hands out its numbers in ascending order. */
const inOrder = Object.entries(topics).flatMap(([id, topic]) =>
  topic ? [{ ...topic, id: Number(id) as PushId }] : [],
);

/** All that the client of a role holds, for comparing it later. */
export function currentState(player: Player): Told {
  return new Map(
    inOrder.flatMap(({ id, state }) =>
      state(player).map(([key, value]): [string, string] => [`${id}:${key}`, JSON.stringify(value)]),
    ),
  );
}

const read = (text: string | undefined): unknown => (text === undefined ? undefined : JSON.parse(text));

/** Pushes every difference, but for what the reply tells itself. Of each topic, what has gone comes first. */
export function pushChanges(player: Player): void {
  const told = player.told ?? new Map<string, string>();
  const current = currentState(player);
  const gone = [...told.keys()].filter(key => !current.has(key));
  const isNews = (key: string) => player.mayHaveMissed || told.get(key) !== current.get(key);
  const changed = [...gone, ...[...current.keys()].filter(isNews)];
  for (const { id, message } of inOrder) {
    for (const key of changed) {
      if (!key.startsWith(`${id}:`) || player.answered.has(key)) continue;
      const change = {
        key: key.slice(`${id}:`.length),
        now: read(current.get(key)),
        before: read(told.get(key)),
      };
      player.push(id, message(player, change) as never);
    }
  }
  player.told = current;
  player.mayHaveMissed = false;
}

/**
 * A client that logs in again goes on with the role that it holds. The last pushes may be lost with its old
 * connection, so with its next request it is told everything again. What has gone is missing in the lists that it fetches.
 */
export function resumeTelling(player: Player): void {
  player.told = currentState(player);
  player.mayHaveMissed = true;
}

/** For a client that holds no state yet: throws when the state is one that could not be told to it. */
export function rehearseTelling(player: Player): void {
  const { account, pushes } = player;
  if (!account.roles[account.career]) return;
  const due = pushes.length;
  pushChanges(player);
  pushes.length = due;
  player.told = null;
}
