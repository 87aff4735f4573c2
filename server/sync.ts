// Tells a client what has changed of the state that it holds, whatever changed it: its own request or time. After each
// request the state is compared with what the client was last told. Requests need not know which pushes they cause.
import { MessageID } from '../src/messages/message_id_pb';
import type { PushArg, PushId } from '../src/messages/rpc_map';
import { activityHints, itemIds, itemMessage } from './handlers/activity';
import { advertMessage } from './handlers/advert';
import { levelMessage, passMessage, trackMessage } from './handlers/battlepass';
import { campMessage, extraTripsMessage, giftWaits, taskMessage, tripMessage } from './handlers/camp';
import { bagMessage, craftedMessage, depotMessage } from './handlers/equip';
import { unreadMails } from './handlers/mail';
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

interface Topic {
  readonly id: PushId;
  state(player: Player): [key: number | string, state: unknown][];
  message(player: Player, change: Change<unknown>): unknown;
}

function topic<K extends PushId, S>(
  id: K,
  state: (player: Player) => [key: number | string, state: S][],
  message: (player: Player, change: Change<S>) => PushArg<K>,
): Topic {
  return { id, state, message: message as Topic['message'] };
}

/** A topic of which there is only one thing to tell. */
const single = <K extends PushId>(
  id: K,
  state: (player: Player) => unknown,
  message: (player: Player, change: Change<unknown>) => PushArg<K>,
): Topic => topic(id, player => [['', state(player)]], message);

const reasonOf = (player: Player): string => reasons[player.request] ?? '';

const changedKinds = ({ before, now }: Change<Counts>): number[] =>
  Object.keys({ ...before, ...now })
    .filter(kind => before?.[kind] !== now?.[kind])
    .map(Number);

const resources = (player: Player, change: Change<Counts>) => ({
  Res: resourcesMessage(change.now ?? {}, changedKinds(change)),
  Reason: reasonOf(player),
});

export const hintsMessage = (player: Player) => [
  { Type: 1, Count: unreadMails(player) },
  ...countedHints(player).map(([Type, Count]) => ({ Type, Count })),
];

/** Waiting rewards of the pass and of the activities, by the ids of their hints. */
const countedHints = (player: Player): [hint: number, count: number][] => [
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
 * In the order in which the client hears of them: pieces before the positions that hold them, levels before the
 * experience within them, and what coupons were spent on before their amount.
 */
const topics: readonly Topic[] = [
  single(
    MessageID.S2C_SYNC_SHOP_MISC,
    ({ account }) => account.firstCoupons,
    ({ account }) => ({ FirstCouponPayReason: account.firstCoupons }),
  ),

  topic(MessageID.S2C_SYNC_EQUIP, pieces, ({ tables }, { key, now }) =>
    now ? pieceMessage(tables, now.piece, now.inDepot) : { Id: Number(key) },
  ),
  topic(
    MessageID.S2C_SYNC_POS_EQUIP,
    ({ role }) => role.pieces.filter(({ pos }) => pos > 0).map(({ id, pos, set }) => [`${set}:${pos}`, id]),
    ({ role, tables }, { key, now }) => {
      const [WearSet = 0, Pos = 0] = places(key);
      const piece = role.pieces.find(({ id }) => id === now);
      return { WearSet, Pos, Eq: piece && pieceMessage(tables, piece) };
    },
  ),
  single(MessageID.S2C_SYNC_BAG_EQ_INFO, bagMessage, bagMessage),
  single(MessageID.S2C_SYNC_DEPOSIT_EQ_INFO, depotMessage, depotMessage),
  single(MessageID.S2C_SYNC_EQUIP_OP_CNT, ({ account }) => account.crafted, craftedMessage),

  topic(MessageID.S2C_SYNC_GEM, looseGems, (_player, { before, now }) =>
    now ? gemMessage(now) : { ...gemMessage(found(before)), Amount: 0 },
  ),
  topic(MessageID.S2C_SYNC_POS_GEM, wornGems, (_player, { key, now }) => {
    const [Pos = 0, PosIdx = 0] = places(key);
    return { WearSet: 1, Pos, PosIdx, Gem: now && gemMessage(now) };
  }),
  topic(
    MessageID.S2C_SYNC_SLOT_GEM,
    ({ role }) => role.openSlots.map(id => [id, true]),
    (_player, { key, now }) => {
      const slot = found(slots.find(({ id }) => id === Number(key)));
      return { Id: slot.id, Pos: slot.pos, PosIdx: slot.idx, Unlock: now === true };
    },
  ),
  single(
    MessageID.S2C_SYNC_GEM_MISC,
    ({ role, tables }) => [role.slotLevel, echoValue(tables, role)],
    ({ role, tables }) => ({ GemSlotLevel: role.slotLevel, EchoVal: echoValue(tables, role) }),
  ),

  single(
    MessageID.S2C_SYNC_ROLE_BRIEF,
    ({ role }) => [role.level, role.peakLevel, role.careerLevel],
    player => briefMessage(player, player.role),
  ),
  topic(MessageID.S2C_SYNC_ROLE_RESOURCE, ({ role }) => [['', role.resources]], resources),
  topic(MessageID.S2C_SYNC_RESOURCE, ({ account }) => [['', account.resources]], resources),
  topic(
    MessageID.S2C_SYNC_ITEM,
    ({ role }) => Object.entries(role.items),
    (player, { before = 0, key, now = 0 }) => ({
      It: { Id: key, Amount: now },
      Mod: now - before,
      Reason: reasonOf(player),
    }),
  ),
  topic(
    MessageID.S2C_SYNC_ITEM_USE_INFO,
    ({ role }) => Object.entries(role.uses),
    ({ tables }, { key, now }) => ({
      Id: key,
      UseCnt: now,
      BonusCnt: Number(tables.item_config.get(key)?.bonus_reward[0] ?? 0),
    }),
  ),
  topic(
    MessageID.S2C_SYNC_BUFF_ITEM,
    ({ account }) => Object.entries(account.cards),
    (player, { key, now }) => cardMessage(Number(key), now as Card, player.now),
  ),

  single(MessageID.S2C_SYNC_STAGE_DATA, ({ role }) => Object.keys(role.stages).length, stageDataMessage),
  single(
    MessageID.S2C_SYNC_RIFT_DATA,
    player => [Object.keys(player.role.floors).length, weeksBlessings(player)],
    riftMessage,
  ),
  single(MessageID.S2C_SYNC_STAGE_MOP, mopMessage, mopMessage),
  single(
    MessageID.S2C_SYNC_ADVENTURE_DATA,
    ({ role }) => [
      countOf(role.daily, 'gold'),
      countOf(role.daily, 'dungeon'),
      role.battle?.mode === 'gold' || role.battle?.mode === 'dungeon' ? role.battle : null,
    ],
    adventureMessage,
  ),
  single(
    MessageID.S2C_SYNC_CAMP_DATA,
    player => [
      giftWaits(player),
      countOf(player.role.daily, 'stamina'),
      countOf(player.role.daily, 'bounty'),
    ],
    campMessage,
  ),
  topic(
    MessageID.S2C_SYNC_CAMP_TASK,
    player => player.tables.tavern_quest.keys.map(id => [id, taskMessage(player, id)]),
    (player, { key }) => taskMessage(player, Number(key)),
  ),
  single(MessageID.S2C_SYNC_OFFLINE_BONUS, ({ role }) => [role.exploredFrom, role.party], tripMessage),
  single(MessageID.S2C_SYNC_ROLE_BUY_INFO, extraTripsMessage, extraTripsMessage),

  topic(
    MessageID.S2C_SYNC_JADE_ITEM,
    player => player.tables.purchase_diamond.keys.map(id => [id, jadeMessage(player, id).IsFirst]),
    (player, { key }) => jadeMessage(player, Number(key)),
  ),
  topic(
    MessageID.S2C_SYNC_EXCHANGE_ITEM,
    player =>
      player.tables.shop_goods.keys.map(id => {
        const { Ad, RestCnt } = offerMessage(player, id);
        return [id, [RestCnt, player.role.adverts[Ad ?? 0]]];
      }),
    (player, { key }) => offerMessage(player, Number(key)),
  ),
  topic(
    MessageID.S2C_SYNC_ADVERT_INFO,
    player =>
      player.tables.advert_config.keys.map(point => [
        point,
        [advertMessage(player, point).RestCnt, player.role.adverts[point]],
      ]),
    (player, { key }) => advertMessage(player, Number(key)),
  ),

  single(
    MessageID.S2C_SYNC_BATTLE_PASS,
    ({ account }) => [account.pass.season, account.pass.resets],
    passMessage,
  ),
  topic(
    MessageID.S2C_SYNC_BP_LEVEL,
    player => [['', levelOf(player)]],
    (player, { before }) =>
      levelMessage(player, before !== undefined && levelOf(player).level > before.level),
  ),
  topic(
    MessageID.S2C_SYNC_BP_ITEMS,
    player => trackIds.map(id => [id, trackMessage(player, id)]),
    (player, { key }) => trackMessage(player, found(trackIds.find(id => id === Number(key)))),
  ),
  single(
    MessageID.S2C_SYNC_ACT_ITEMS,
    player => itemIds.map(id => itemMessage(player, id)),
    player => ({ Items: itemIds.map(id => itemMessage(player, id)) }),
  ),
  topic(MessageID.S2C_UPDATE_HINT, countedHints, (_player, { key, now = 0 }) => ({
    Type: Number(key),
    Count: now,
  })),
];

/** All that the client of a role holds, for comparing it later. */
export function currentState(player: Player): Told {
  return new Map(
    topics.flatMap(({ id, state }) =>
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
  for (const { id, message } of topics) {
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
