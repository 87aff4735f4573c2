// Pieces of equipment: where they fit, what is rolled onto them, and how the client sees them.
import type { MessageInitShape } from '@bufbuild/protobuf';
import type { Tables } from '../../src/core/config/data';
import type { EquipSchema } from '../../src/messages/equip_pb';
import type { Player } from '../player';
import { found } from '../refusal';
import type { Affix, Piece } from '../store/records';
import { pick, type Random } from './chance';

export const MAIN_HAND = 1;
export const OFF_HAND = 2;
export const positions: readonly number[] = [1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13];
export const MAX_REROLLS = 10;

type Rarity = 1 | 2 | 3 | 4 | 5;
const rarities: readonly Rarity[] = [1, 2, 3, 4, 5];

/** Who may use pieces of that kind; empty: everybody. */
function careersOf(tables: Tables, config: number): readonly number[] {
  const row = found(tables.equip_config.get(config));
  const type = found(tables.equip_type.get(row.type));
  if (row.class.length === 0) return type.clast;
  return type.clast.length === 0 ? row.class : type.clast.filter(career => row.class.includes(career));
}

const allows = (careers: readonly number[], career: number): boolean =>
  careers.length === 0 || careers.includes(career);

export function fits(tables: Tables, config: number, career: number, pos: number): boolean {
  const type = found(tables.equip_type.get(found(tables.equip_config.get(config)).type));
  if (!type.pos.includes(pos) || !allows(careersOf(tables, config), career)) return false;
  return pos !== OFF_HAND || allows(type.double, career);
}

/** The affixes that the row gives to its n-th place, for that career. */
function ownAffixes(tables: Tables, config: number, place: Rarity, career: number): number[] {
  return found(tables.equip_config.get(config))
    [`affix${place}`].map(entry => (typeof entry === 'number' ? ([entry, 0] as const) : entry))
    .filter(([, only]) => !only || only === career)
    .map(([id]) => id);
}

type Body = Pick<Piece, 'config' | 'level' | 'rare' | 'affixes'>;

/** Whether such a piece can have the affix at all. */
function takes(tables: Tables, piece: Body, id: number, career: number): boolean {
  const row = tables.equip_random_affix.get(id);
  if (!row?.refine || !allows(row.class, career) || row.equip_level > piece.level) return false;
  const { type } = found(tables.equip_config.get(piece.config));
  const types = row[`affix${piece.rare as Rarity}`];
  return allows(types, type) && allows(row.equip_type, type);
}

/** What can come onto the piece as a further affix, or in place of one that it has. */
export function affixPool(tables: Tables, piece: Body, career: number, replaced?: Affix): number[] {
  const group = (id: number): number => tables.equip_random_affix.get(id)?.group ?? 0;
  const others = piece.affixes.filter(affix => affix !== replaced);
  const barred = new Set(others.map(affix => group(affix.id)));
  const own = rarities
    .slice(0, piece.rare)
    .flatMap(place => ownAffixes(tables, piece.config, place, career))
    .filter(id => tables.equip_random_affix.get(id)?.refine);
  const common = tables.equip_random_affix.keys.filter(id => takes(tables, piece, id, career));
  return [...new Set([...own, ...common])].filter(id => !barred.has(group(id)));
}

export function rollAffix(tables: Tables, random: Random, id: number): Affix {
  return { id, roll: random() * (tables.equip_random_affix.get(id)?.delta ?? 0), refined: 0 };
}

/**
 * Adds the affix of the next place: one of the row's own, else any that refining could bring; none that an open refine
 * offers.
 */
export function addAffix(player: Player, piece: Body, offered: readonly Affix[] = []): void {
  const { tables, random } = player;
  const { career } = player.role;
  const group = (id: number) => tables.equip_random_affix.get(id)?.group;
  const barred = [...piece.affixes, ...offered].map(({ id }) => group(id));
  const isFree = (id: number) => !barred.includes(group(id));
  const own = ownAffixes(tables, piece.config, (piece.affixes.length + 1) as Rarity, career).filter(isFree);
  const id = pick(random, own.length > 0 ? own : affixPool(tables, piece, career).filter(isFree));
  if (id !== undefined) piece.affixes.push(rollAffix(tables, random, id));
}

export function rollAffixes(player: Player, piece: Omit<Body, 'affixes'>): Affix[] {
  const body: Body = { ...piece, affixes: [] };
  for (let place = 1; place <= piece.rare; place++) addAffix(player, body);
  return body.affixes;
}

export function newPiece(player: Player, config: number, level: number, rare: number): Piece {
  return {
    id: player.newId(),
    config,
    level,
    rare,
    affixes: rollAffixes(player, { config, level, rare }),
    set: 0,
    pos: 0,
    locked: false,
    isNew: true,
    upgrades: 0,
    rerolls: 0,
    rerolled: [],
    refines: [],
  };
}

/** What a piece is wanted for: a position, and there perhaps one type. */
export interface Wish {
  readonly pos?: number;
  readonly type?: number;
}

/**
 * A piece of any kind that the hero can use; the position is drawn first, so that all fill up alike. What is wished for
 * may not exist in that rarity: then it comes in the next lower one.
 */
export function dropPiece(player: Player, level: number, rare: number, wish: Wish = {}): Piece {
  const { tables, random, role } = player;
  const typeOf = (id: number) => tables.equip_config.get(id)?.type;
  const kinds = tables.equip_config.keys
    .filter(id => tables.equip_config.get(id)?.rare.includes(rare))
    .filter(id => !wish.type || typeOf(id) === wish.type);
  const choices = (wish.pos ? [wish.pos] : positions)
    .map(place => kinds.filter(id => fits(tables, id, role.career, place)))
    .filter(list => list.length > 0);
  if (choices.length === 0 && rare > 1) return dropPiece(player, level, rare - 1, wish);
  const list = found(pick(random, choices));
  const type = pick(random, [...new Set(list.map(typeOf))]);
  const config = found(
    pick(
      random,
      list.filter(id => typeOf(id) === type),
    ),
  );
  return newPiece(player, config, Math.min(level, role.level), rare);
}

type AffixMessage = NonNullable<MessageInitShape<typeof EquipSchema>['Affixs']>[number];

export function affixMessage(tables: Tables, affix: Affix, index: number, upgrades = 0): AffixMessage {
  const withSkill = (tables.equip_random_affix.get(affix.id)?.skill.length ?? 0) > 0;
  return {
    ConfigId: affix.id,
    Float: affix.roll,
    Idx: index,
    RefineCnt: affix.refined,
    UpgradeCnt: withSkill ? 0 : upgrades,
  };
}

export function pieceMessage(
  tables: Tables,
  piece: Piece,
  inDepot = false,
): MessageInitShape<typeof EquipSchema> {
  const affixes = (list: Affix[]) =>
    list.map((affix, index) => affixMessage(tables, affix, index, piece.upgrades));
  return {
    Id: piece.id,
    ConfigId: piece.config,
    Level: piece.level,
    Rare: piece.rare,
    WearPos: piece.pos,
    WearSet: piece.set,
    Affixs: affixes(piece.affixes),
    IsPublic: inDepot,
    IsLocked: piece.locked,
    IsNew: piece.isNew,
    LastRefineAffixs: affixes(piece.refines),
    MagicCnt: piece.rerolls,
    MaxMagicCnt: MAX_REROLLS,
    UpgradeCnt: piece.upgrades,
  };
}
