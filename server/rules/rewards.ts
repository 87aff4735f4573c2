// The one place where players get and pay. A price that cannot be paid refuses the request, which takes back whatever
// was paid or given before.
import type { MessageInitShape } from '@bufbuild/protobuf';
import { BuffType } from '../../src/messages/buff_pb';
import { EquipSchema } from '../../src/messages/equip_pb';
import { GemSchema } from '../../src/messages/gem_pb';
import type { RewardListItemSchema } from '../../src/messages/reward_pb';
import type { RewardKind } from '../../src/modes/reward/reward_kinds';
import { encode } from '../link/protocol';
import type { Player } from '../player';
import { need } from '../refusal';
import type { Counts, Gem, Piece, Role } from '../store/records';
import { extendCard, holdsCard } from './cards';
import { happens } from './chance';
import { addCount, countOf } from './counts';
import { dropGem, gemMessage, gemRarity, LEGENDARY, newGem } from './gems';
import { announceFoundGem, announceFoundPiece } from './news';
import { POINTS_PER_STAMINA } from './pass';
import { dropPiece, newPiece, pieceMessage } from './pieces';
import { reasons } from './reasons';
import { Res, sharedResources } from './resources';

export interface Reward {
  kind: string;
  id: string;
  amount: number;
}

/** A reward as the client lists it. */
export type Gain = MessageInitShape<typeof RewardListItemSchema>;

const MAX_ITEMS = 2 ** 31 - 1;
/** Further levels are peak levels. */
const MAX_LEVEL = 100;
const CARD_IDS: Readonly<Record<string, number>> = { vip: 1, svip: 2 };
const DUST = 'CL0002';
export const BAG_FULL = 20003;

export const resource = (kind: number, amount: number): Reward => ({
  kind: 'resource',
  id: `${kind}`,
  amount,
});
export const item = (id: string, amount: number): Reward => ({ kind: 'item', id, amount });

/** Reads "kind:id:amount". */
export function readReward(text: string, times = 1): Reward {
  const [kind = '', id = '', amount = ''] = text.split(':');
  return { kind, id, amount: Number.parseInt(amount, 10) * times };
}

export const readRewards = (texts: readonly string[]): Reward[] => texts.map(text => readReward(text));

export const writeReward = ({ kind, id, amount }: Reward): string => `${kind}:${id}:${amount}`;

/** Reads a price or reward given as [[kind, id, amount], …]. */
export const readParts = (parts: readonly (readonly string[])[]): Reward[] =>
  parts.map(part => readReward(part.join(':')));

/** What the entries of a reward table bring, each drawn by its own odds. */
export function drawTable(player: Player, table: string, times = 1): Reward[] {
  const rows = player.tables[`info_reward_${table}`];
  const drawn: Reward[] = [];
  for (const key of rows?.keys ?? []) {
    const row = rows?.get(key);
    if (!row) continue;
    let amount = 0;
    for (let time = 0; time < times; time++) {
      if (happens(player.random, row.odds / 10000)) amount += row.amount[0] ?? 0;
    }
    if (amount > 0) drawn.push({ kind: row.type, id: row.item, amount });
  }
  return drawn;
}

export const expToNextLevel = ({ level, peakLevel }: Role): number => 100 * (level + peakLevel);

export function gainExp(role: Role, amount: number): void {
  let exp = countOf(role.resources, Res.exp) + amount;
  while (exp >= expToNextLevel(role)) {
    exp -= expToNextLevel(role);
    role.level += 1;
  }
  role.resources[Res.exp] = exp;
  const beyond = Math.max(role.level - MAX_LEVEL, 0);
  role.level -= beyond;
  role.peakLevel += beyond;
}

const purse = (player: Player, kind: number): Counts =>
  sharedResources.includes(kind) ? player.account.resources : player.role.resources;

const owned = (player: Player, kind: number): number => countOf(purse(player, kind), kind);

function gainResource(player: Player, kind: number, amount: number): void {
  if (kind === Res.exp) gainExp(player.role, amount);
  else if (kind === Res.passPoints) player.account.pass.points += amount;
  else purse(player, kind)[kind] = Math.min(owned(player, kind) + amount, Number.MAX_SAFE_INTEGER);
}

function gainItem(role: Role, id: string, amount: number): void {
  role.items[id] = Math.min(countOf(role.items, id) + amount, MAX_ITEMS);
}

const stack = ({ kind, id, amount }: Reward): Gain => ({ Type: kind, Id: id, Amount: BigInt(amount) });

/** What is left of a piece that is taken apart. */
export function remains(piece: Piece): Reward[] {
  const gold = resource(Res.gold, piece.level * piece.rare * 5);
  return piece.rare >= 3 ? [gold, item(DUST, 1)] : [gold];
}

export const bagSize = (player: Player): number =>
  100 + (player.tables.bag_level.get(player.role.bagLevel)?.size ?? 0);

export const inBag = (role: Role): Piece[] => role.pieces.filter(piece => piece.pos === 0);

export const bagIsFull = (player: Player): boolean => inBag(player.role).length >= bagSize(player);

/** Its own number as id: the client adds up rewards that have the same one. */
const pieceGain = (player: Player, piece: Piece, id: number, TransRewards: Gain[] = []): Gain => ({
  Type: 'equip',
  Id: `${piece.id}`,
  Amount: 1n,
  Data: encode(EquipSchema, pieceMessage(player.tables, { ...piece, id })),
  TransRewards,
});

/** Puts a piece into the bag. Without a place the request is refused. */
export function takePiece(player: Player, piece: Piece): Gain {
  const { role } = player;
  need(!bagIsFull(player), BAG_FULL);
  role.pieces.push(piece);
  if (!role.found.includes(piece.config)) role.found.push(piece.config);
  if (piece.rare >= LEGENDARY) announceFoundPiece(player, piece);
  return pieceGain(player, piece, piece.id);
}

/** Picks up what a fight drops. Without a place, or when the player wants none of its rarity, it is taken apart. */
export function pickUp(player: Player, piece: Piece): Gain {
  const { account, now, role } = player;
  const unwanted = role.dismantle.includes(piece.rare) && holdsCard(account, BuffType.SVip, now);
  if (!unwanted && !bagIsFull(player)) return takePiece(player, piece);
  addCount(role.daily, 'sell');
  return pieceGain(player, piece, 0, grant(player, remains(piece)));
}

function gainGem(player: Player, gem: Gem): Gain {
  player.role.gems.push(gem);
  if (gemRarity(player.tables, gem) >= LEGENDARY) announceFoundGem(player, gem);
  return { Type: 'gem', Id: `${gem.config}`, Amount: 1n, Data: encode(GemSchema, gemMessage(gem)) };
}

const each = (amount: number, gain: () => Gain): Gain[] => Array.from({ length: amount }, gain);

/** `take` is what becomes of pieces: `takePiece` or `pickUp`. */
type Giver = (player: Player, reward: Reward, take: typeof takePiece) => Gain[];

const givers: Readonly<Record<string, Giver | null>> = {
  resource(player, reward) {
    gainResource(player, Number(reward.id), reward.amount);
    return [stack(reward)];
  },
  item(player, reward) {
    gainItem(player.role, reward.id, reward.amount);
    return [stack(reward)];
  },
  buff(player, reward) {
    extendCard(player.account, CARD_IDS[reward.id] ?? 0, reward.amount, player.now);
    return [stack(reward)];
  },
  gem: (player, { id, amount }) => each(amount, () => gainGem(player, newGem(player, Number(id)))),
  sp_gem(player, { id, amount }) {
    const [config = 0, affix] = id.split('_').map(Number);
    return each(amount, () => gainGem(player, newGem(player, config, affix)));
  },
  randomGem: (player, { id, amount }) => each(amount, () => gainGem(player, dropGem(player, Number(id)))),
  spequip(player, { id, amount }, take) {
    const [config = 0, level = 1, rare = 1] = id.split('_').map(Number);
    return each(amount, () => take(player, newPiece(player, config, level, rare)));
  },
  randomEquip: (player, { id, amount }, take) =>
    each(amount, () => take(player, dropPiece(player, player.role.level, Number(id)))),
  equip: null,
  affbook: null,
  randomAffbook: null,
  randomServitor: null,
} satisfies Record<RewardKind, Giver | null>;

/** Several rewards of one kind become one. */
export function merge(rewards: readonly Reward[]): Reward[] {
  const merged = new Map<string, Reward>();
  for (const reward of rewards) {
    const key = `${reward.kind}:${reward.id}`;
    merged.set(key, { ...reward, amount: reward.amount + (merged.get(key)?.amount ?? 0) });
  }
  return [...merged.values()];
}

/** Gives the rewards to the role in use, and lists them for the client. Pieces come as a fight drops them. */
export function grant(player: Player, rewards: readonly Reward[], take = pickUp): Gain[] {
  return merge(rewards).flatMap(reward => {
    if (reward.amount <= 0) return [];
    const give = givers[reward.kind];
    if (!give) console.error(`There is no way to give a reward of the kind "${reward.kind}"`);
    return give?.(player, reward, take) ?? [];
  });
}

/** Gives what the player has asked for, and answers with it. He gets all of its pieces, or keeps what he had. */
export const granted = (player: Player, rewards: readonly Reward[]) => ({
  Rewards: grant(player, rewards, takePiece),
});

/** Takes it without counting it as spent. */
export function charge(player: Player, kind: number, amount: number): void {
  const rest = owned(player, kind) - amount;
  need(rest >= 0);
  purse(player, kind)[kind] = rest;
}

function payResource(player: Player, kind: number, amount: number): void {
  charge(player, kind, amount);
  if (kind === Res.stamina) countStamina(player, amount);
  if (kind === Res.coupons) player.account.firstCoupons ||= reasons[player.request] ?? '其它';
}

/** Spent stamina makes the levels of the pass and the bounty of the camp. */
export function countStamina({ account, role }: Player, amount: number): void {
  addCount(role.daily, 'stamina', amount);
  account.pass.points += amount * POINTS_PER_STAMINA;
}

export function pay(player: Player, price: readonly Reward[]): void {
  for (const { kind, id, amount } of price) {
    if (kind === 'resource') {
      payResource(player, Number(id), amount);
      continue;
    }
    need(kind === 'item');
    const rest = countOf(player.role.items, id) - amount;
    need(rest >= 0);
    player.role.items[id] = rest;
  }
}
