/*
 * Handles what a player does with pieces of equipment: wearing, selling, crafting and storing
 * them. A piece belongs either to the role, where place 0 means it lies loose, or to the depot of
 * the account, and moves between the two as the same record. Crafting handlers look the piece up,
 * check the rules, pay at the price of its present state and then change it. Most of them answer
 * with the new state, and `craftedPiece` keeps the sync for that piece from being sent as well.
 * Re-rolls and refinements take two requests, with the open result stored on the piece in between.
 */
import type { MessageInitShape } from '@bufbuild/protobuf';
import { BuffType } from '../../src/messages/buff_pb';
import type { EquipOpCntSchema, EquipSchema } from '../../src/messages/equip_pb';
import { MessageID } from '../../src/messages/message_id_pb';
import type { Handlers } from '../link/protocol';
import type { Player } from '../player';
import { found, need, refuse } from '../refusal';
import { holdsCard } from '../rules/cards';
import { pickSome } from '../rules/chance';
import { addCount } from '../rules/counts';
import {
  addAffix,
  affixMessage,
  affixPool,
  fits,
  MAIN_HAND,
  MAX_REROLLS,
  OFF_HAND,
  pieceMessage,
  rollAffix,
  rollAffixes,
} from '../rules/pieces';
import { Res } from '../rules/resources';
import {
  BAG_FULL,
  bagIsFull,
  bagSize,
  grant,
  granted,
  inBag,
  pay,
  type Reward,
  readParts,
  remains,
  resource,
} from '../rules/rewards';
import { needUnlocked } from '../rules/unlocks';
import type { Affix, Piece } from '../store/records';

const DEPOT_FULL = 10002;
const RESET_PRICE = [resource(Res.jade, 100)];
const REFINE_CHOICES = 2;
/** From this rarity on pieces cannot be hardened. */
const HARDEST = 4;
/**
 * Sets are numbered from 1, as 0 marks a piece that is in no set.
 */
export const WEAR_SETS = 2;

type PieceMessage = MessageInitShape<typeof EquipSchema>;

export const bagMessage = (player: Player) => ({
  CurEquipCnt: inBag(player.role).length,
  MaxEquipCnt: bagSize(player),
});

const depotSize = ({ account, tables }: Player): number =>
  found(tables.depot_level.get(account.depotLevel)).size;

export const depotMessage = (player: Player) => ({
  CurEquipCnt: player.account.depot.length,
  MaxEquipCnt: depotSize(player),
});

export const craftedMessage = ({ account }: Player): MessageInitShape<typeof EquipOpCntSchema> => ({
  LevelUpCnt: account.crafted.upgrades,
  HardenCnt: account.crafted.hardenings,
  ForgeCnt: account.crafted.forgings,
});

/**
 * The row of a level holds the cost of reaching it: a piece without upgrades pays row 1 first, and
 * one with three has paid rows 1, 2 and 3.
 */
const upgradeCost = ({ tables }: Player, level: number): Reward[] =>
  readParts(found(tables.equip_upgrade.get(level)).cost);

/** What all upgrades of the piece have cost. */
const upgradeCosts = (player: Player, { upgrades }: Piece): Reward[] =>
  Array.from({ length: upgrades }, (_, done) => upgradeCost(player, done + 1)).flat();

/**
 * Searches worn and loose pieces of the role, but not the depot.
 */
const pieceOf = ({ role }: Player, id: number): Piece => found(role.pieces.find(piece => piece.id === id));

/** A piece that lies in the bag. */
function loosePiece(player: Player, id: number): Piece {
  const piece = pieceOf(player, id);
  need(piece.pos === 0);
  return piece;
}

/** A piece whose new state the reply carries. */
function craftedPiece(player: Player, id: number): Piece {
  player.answers(MessageID.S2C_SYNC_EQUIP, id);
  return pieceOf(player, id);
}

const typeOf = ({ tables }: Player, piece: Piece) => {
  const id = found(tables.equip_config.get(piece.config)).type;
  return { id, ...found(tables.equip_type.get(id)) };
};

/** Whether the main-hand piece leaves room for the other one in the off hand. */
function bothHands(player: Player, main: Piece, off: Piece): boolean {
  // Bans are read from the main-hand type alone, so the order of the arguments matters. A
  // two-handed main piece excludes everything in the off hand.
  const type = typeOf(player, main);
  return !type.twohand && !type.ban.includes(typeOf(player, off).id);
}

function takeOff(piece: Piece): void {
  // Both fields have to be cleared together: place 0 is what makes a piece loose, and the set must
  // not count it any longer.
  piece.set = 0;
  piece.pos = 0;
}

function putOn(player: Player, piece: Piece, pos: number): void {
  const { role, tables } = player;
  need(fits(tables, piece.config, role.career, pos) && piece.level <= role.level);
  // Looks at the current set only. A piece worn in the other set is not loose, so it never gets
  // here through the change request.
  const worn = (place: number) =>
    role.pieces.find(other => other.set === role.wearSet && other.pos === place);
  const replaced = worn(pos);
  if (replaced) takeOff(replaced);
  // Places other than the two hands have no counterpart and displace just the piece in the same
  // place.
  const otherHand = pos === MAIN_HAND ? worn(OFF_HAND) : pos === OFF_HAND ? worn(MAIN_HAND) : undefined;
  if (otherHand) {
    // Puts the pair in the order main, off, whichever of them is new. The new piece always stays;
    // if the two do not go together, the one already worn comes off.
    const [main, off] = pos === MAIN_HAND ? [piece, otherHand] : [otherHand, piece];
    if (!bothHands(player, main, off)) takeOff(otherHand);
  }
  piece.set = role.wearSet;
  piece.pos = pos;
}

/**
 * At most one affix of a piece is ever refined, because the refine request below accepts no second
 * one.
 */
const refinedAffix = (piece: Piece): Affix | undefined => piece.affixes.find(affix => affix.refined > 0);

const listPieces = (player: Player, pieces: Piece[], inDepot: boolean): PieceMessage[] =>
  pieces.map(piece => pieceMessage(player.tables, piece, inDepot));

const rarityPrices = ({ tables }: Player, piece: Piece) => found(tables.equip_rare.get(piece.rare));

export const equip = {
  [MessageID.C2S_FETCH_ROLE_EQUIP]: player => ({
    MaxEquipCnt: bagSize(player),
    Equips: listPieces(player, inBag(player.role), false),
  }),

  [MessageID.C2S_FETCH_PUBLIC_EQUIP]: player => ({
    MaxEquipCnt: depotSize(player),
    Equips: listPieces(player, player.account.depot, true),
  }),

  [MessageID.C2S_CHANGE_EQUIP](player, { Pos, EqId }) {
    const { role } = player;
    // An `EqId` of 0 asks to empty the place instead of filling it.
    if (EqId > 0) putOn(player, loosePiece(player, EqId), Pos);
    else
      takeOff(found(role.pieces.find(piece => piece.set === role.wearSet && piece.pos === Pos && Pos > 0)));
    // Counted after the change, since the outcome depends on what came off: a long weapon may
    // leave a full bag of 100 and send two pieces back, which makes 101. A refusal here also
    // undoes the change, as the test with the full bag relies on.
    need(inBag(role).length <= bagSize(player), BAG_FULL);
  },

  [MessageID.C2S_LOCK_EQUIP](player, { EqId, Lock }) {
    craftedPiece(player, EqId).locked = Lock;
  },

  [MessageID.C2S_SET_EQUIP_NOT_NEW](player, { EqId }) {
    // The piece may lie in the depot, which `craftedPiece` does not search, so the sync is
    // suppressed here separately.
    const piece = player.account.depot.find(({ id }) => id === EqId) ?? pieceOf(player, EqId);
    player.answers(MessageID.S2C_SYNC_EQUIP, EqId);
    piece.isNew = false;
  },

  [MessageID.C2S_SELL_EQUIP](player, { EqIds }) {
    const { role } = player;
    const ids = new Set(EqIds);
    // Locked, worn and unknown ids are passed over without a refusal. The set makes a repeated id
    // count once, and the daily count below takes what was really sold.
    const sold = inBag(role).filter(piece => ids.has(piece.id) && !piece.locked);
    role.pieces = role.pieces.filter(piece => !sold.includes(piece));
    addCount(role.daily, 'sell', sold.length);
    return granted(
      player,
      sold.flatMap(piece => [...remains(piece), ...upgradeCosts(player, piece)]),
    );
  },

  // Runes have no place where they could be kept.
  [MessageID.C2S_SPLIT_EQUIP]: () => refuse(),

  [MessageID.C2S_MAGIC_EQUIP](player, { EqId }) {
    needUnlocked(player, 'enchanter');
    const piece = craftedPiece(player, EqId);
    need(piece.rerolls < MAX_REROLLS);
    pay(player, readParts(rarityPrices(player, piece).magically_cost));
    // Counts towards the limit even if the result is dropped later. A new re-roll also replaces
    // one that is still open.
    piece.rerolls += 1;
    piece.rerolled = rollAffixes(player, piece);
    // A copy for the reply. The piece keeps its affixes until the client saves the new ones.
    const candidate: Piece = { ...piece, affixes: piece.rerolled, refines: [] };
    return {
      CurEqData: pieceMessage(player.tables, piece),
      EqData: pieceMessage(player.tables, candidate),
    };
  },

  [MessageID.C2S_SAVE_OR_DROP_MAGIC](player, { EqId, Save }) {
    const piece = craftedPiece(player, EqId);
    need(piece.rerolled.length > 0);
    if (Save) {
      piece.affixes = piece.rerolled;
      // Open refine choices were meant for an affix that has just been replaced.
      piece.refines = [];
    }
    piece.rerolled = [];
    return { EqData: pieceMessage(player.tables, piece) };
  },

  [MessageID.C2S_HARDEN_EQUIP](player, { EqId }) {
    needUnlocked(player, 'harden');
    const piece = craftedPiece(player, EqId);
    need(piece.rare < HARDEST);
    // The price is that of the rarity before hardening, so it has to be paid before the rarity
    // goes up: from 3 to 4 costs what row 3 says.
    pay(player, readParts(rarityPrices(player, piece).harden_cost));
    piece.rare += 1;
    addAffix(player, piece, piece.refines);
    // An open re-roll was made for the rarity before.
    piece.rerolled = [];
    player.account.crafted.hardenings += 1;
    return pieceMessage(player.tables, piece);
  },

  [MessageID.C2S_UPGRADE_EQUIP](player, { EqId }) {
    needUnlocked(player, 'enchanter');
    const piece = craftedPiece(player, EqId);
    // After the last row of the table `found` refuses, so the table sets the highest upgrade.
    pay(player, upgradeCost(player, piece.upgrades + 1));
    piece.upgrades += 1;
    player.account.crafted.upgrades += 1;
    addCount(player.role.daily, 'upgrade');
    return pieceMessage(player.tables, piece);
  },

  [MessageID.C2S_CLEAN_UPGRADE_EQUIP](player, { EqId }) {
    const piece = craftedPiece(player, EqId);
    need(piece.upgrades > 0);
    // Paid before the refund, so what comes back cannot cover the price. The refund in turn must
    // be worked out before `upgrades` is set to 0, or it would be empty.
    pay(player, RESET_PRICE);
    grant(player, upgradeCosts(player, piece));
    piece.upgrades = 0;
    return pieceMessage(player.tables, piece);
  },

  [MessageID.C2S_REFINE_EQUIP](player, { EqId, CurAffix }) {
    needUnlocked(player, 'refine');
    const { random, role, tables } = player;
    const piece = craftedPiece(player, EqId);
    // A request without an affix gives index -1, which finds nothing and is refused.
    const affix = found(piece.affixes[CurAffix?.Idx ?? -1]);
    // The id has to match as well as the index, which catches a client with an outdated list. If
    // an affix has been refined before, it must be this one; if none has, `?? affix` lets any
    // pass.
    need(affix.id === CurAffix?.ConfigId && affix === (refinedAffix(piece) ?? affix));
    need(tables.equip_random_affix.get(affix.id)?.refine);
    pay(player, readParts(rarityPrices(player, piece).refine_cost));
    // This mark binds the piece to the affix from now on, whether or not a choice is taken.
    // Refining again overwrites choices that are still open.
    affix.refined += 1;
    const pool = affixPool(tables, piece, role.career, affix);
    piece.refines = pickSome(random, pool, REFINE_CHOICES).map(id => rollAffix(tables, random, id));
    return {
      NewAffixs: piece.refines.map((choice, index) => affixMessage(tables, choice, index, piece.upgrades)),
    };
  },

  [MessageID.C2S_SUB_REFINE_AFFIX](player, { EqId, ChooseIdx }) {
    const piece = craftedPiece(player, EqId);
    const affix = found(refinedAffix(piece));
    // The choices are emptied once one is taken, so a second request finds none and is refused.
    const { id, roll } = found(piece.refines[ChooseIdx]);
    affix.id = id;
    affix.roll = roll;
    piece.refines = [];
    return { NewAffix: { ConfigId: id, Float: roll } };
  },

  [MessageID.C2S_DEL_REFINE_AFFIX](player, { EqId }) {
    craftedPiece(player, EqId).refines = [];
  },

  [MessageID.C2S_PUT_EQ_TO_POOL](player, { EqId }) {
    needUnlocked(player, 'depot');
    const { account, role } = player;
    const piece = loosePiece(player, EqId);
    need(account.depot.length < depotSize(player), DEPOT_FULL);
    // The record leaves one list and enters the other, so that it never has two owners.
    role.pieces = role.pieces.filter(other => other !== piece);
    account.depot.push(piece);
  },

  [MessageID.C2S_GET_EQ_FROM_POOL](player, { EqId }) {
    const { account, role } = player;
    const piece = found(account.depot.find(({ id }) => id === EqId));
    need(!bagIsFull(player));
    account.depot = account.depot.filter(other => other !== piece);
    role.pieces.push(piece);
    // The depot belongs to the account, so the piece may be new to this role. Each config is noted
    // once.
    if (!role.found.includes(piece.config)) role.found.push(piece.config);
  },

  [MessageID.C2S_UP_EQ_POOL_SIZE](player) {
    needUnlocked(player, 'depot');
    const { account, tables } = player;
    // The row of the next level carries its price, and without such a row the depot cannot grow
    // further.
    pay(player, readParts(found(tables.depot_level.get(account.depotLevel + 1)).cost));
    account.depotLevel += 1;
    return { MaxEquipCnt: depotSize(player) };
  },

  [MessageID.C2S_UP_EQ_BAG_SIZE](player) {
    const { role, tables } = player;
    pay(player, readParts(found(tables.bag_level.get(role.bagLevel + 1)).cost));
    role.bagLevel += 1;
    return { MaxEquipCnt: bagSize(player) };
  },

  [MessageID.C2S_SWITCH_EQUIP_WEAR](player, { WearId }) {
    need(WearId >= 1 && WearId <= WEAR_SETS);
    player.role.wearSet = WearId;
  },

  [MessageID.C2S_SET_AUTO_TRANS](player, { Rares }) {
    need(holdsCard(player.account, BuffType.SVip, player.now));
    // An empty list passes and switches the taking apart off. Repeated rarities are dropped below.
    need(Rares.every(rare => rare >= 1 && rare <= 5));
    player.role.dismantle = [...new Set(Rares)];
  },
} satisfies Partial<Handlers>;
