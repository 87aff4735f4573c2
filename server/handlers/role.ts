/*
 * Selects the role an account plays and sends the client its full state, gathered from the message
 * builders of the other handlers and rules. Selecting also sets the baseline, player.told, from
 * which later changes are told. The remaining handlers resend resources after a reconnect, show
 * another player's role, raise the career level and store the reported combat value. Worn pieces
 * and gems are formatted by helpers shared between a player's own view and that of a visitor.
 */
import type { MessageInitShape } from '@bufbuild/protobuf';
import { MessageID } from '../../src/messages/message_id_pb';
import type { RoleSchema } from '../../src/messages/role_pb';
import type { Handlers } from '../link/protocol';
import type { Player } from '../player';
import { found, need } from '../refusal';
import { adventureMessage } from '../rules/adventures';
import { briefMessage, resourcesMessage } from '../rules/briefs';
import { cardMessage } from '../rules/cards';
import { echoValue, gemMessage, slots } from '../rules/gems';
import { pieceMessage } from '../rules/pieces';
import { Res, roleResources, sharedResources } from '../rules/resources';
import { grant, pay, resource } from '../rules/rewards';
import { MAX_STAMINA, passTime } from '../rules/time';
import { careers, createRole } from '../store/new_records';
import type { Piece, Role } from '../store/records';
import { currentState, hintsMessage } from '../sync';
import { activitiesMessage } from './activity';
import { advertMessage } from './advert';
import { campMessage, extraTripsMessage, tripMessage } from './camp';
import { bagMessage, depotMessage, WEAR_SETS } from './equip';
import { riftMessage } from './rift';
import { shopMessage } from './shop';
import { LOADOUT, skillsMessage, treesMessage } from './skill';
import { stageDataMessage } from './stage';

/**
 * Position 0 means that a piece is not worn. Pieces of all wear sets are returned, each with its
 * set number; whoever wants one set filters before calling.
 */
const wornPieces = ({ tables }: Player, pieces: Piece[]) =>
  pieces
    .filter(piece => piece.pos > 0)
    .map(piece => ({ WearSet: piece.set, Pos: piece.pos, Eq: pieceMessage(tables, piece) }));

/**
 * Gems have a single wear set, so its number is fixed at 1, matching MaxGemWear and CurGemWear
 * below.
 */
const wornGems = (role: Role) =>
  role.gems
    .filter(gem => gem.pos > 0)
    .map(gem => ({ WearSet: 1, Pos: gem.pos, PosIdx: gem.slot, Gem: gemMessage(gem) }));

/** All that the client keeps of its role. */
function roleMessage(player: Player): MessageInitShape<typeof RoleSchema> {
  // Expects a selected role that is already brought up to the present, as many parts are computed
  // from it and from now. Cards and shared purchases come from the account, while pieces, items,
  // gems and floors come from the role.
  const { account, now, role, tables } = player;
  return {
    Brief: briefMessage(player, role),
    BuyInfo: extraTripsMessage(player),
    Resources: resourcesMessage(role.resources, roleResources),
    MaxRes: { MaxTL: MAX_STAMINA },
    Hints: hintsMessage(player),
    CombatVal: BigInt(role.combatValue),
    CombatId: role.battle?.id ?? 0,
    SkSet: skillsMessage(role),
    SpData: treesMessage(role),
    MaxSpWear: LOADOUT,
    CurSpWear: LOADOUT,
    Talent: {},
    Buffs: Object.entries(account.cards).map(([type, card]) => cardMessage(Number(type), card, now)),
    Equip: bagMessage(player),
    DepositEquip: depotMessage(player),
    PosEquip: wornPieces(player, role.pieces),
    MaxEqWear: WEAR_SETS,
    CurEqWear: role.wearSet,
    AutoTransEquip: { Rares: role.dismantle },
    EqRec: { GotEqTypes: role.found },
    EqBagInfo: { ExLevel: role.bagLevel, MaxLevel: tables.bag_level.keys.length },
    Items: Object.entries(role.items).map(([Id, Amount]) => ({ Id, Amount })),
    ItemUse: Object.entries(role.uses).map(([Id, UseCnt]) => ({
      Id,
      UseCnt,
      BonusCnt: Number(tables.item_config.get(Id)?.bonus_reward[0] ?? 0),
    })),
    SlotGem: slots.map(({ id, idx, pos }) => ({
      Id: id,
      Pos: pos,
      PosIdx: idx,
      Unlock: role.openSlots.includes(id),
    })),
    PosGem: wornGems(role),
    MaxGemWear: 1,
    CurGemWear: 1,
    GemMisc: { GemSlotLevel: role.slotLevel, EchoVal: echoValue(tables, role) },
    Stage: stageDataMessage(player),
    Adventure: adventureMessage(player),
    Dungeon: { MopInfo: {} },
    Realm: { BossData: {}, KeyData: {} },
    Rift: riftMessage(player),
    Camp: campMessage(player),
    Forge: { Level: role.artisan, MaxLevel: tables.artisan_level.keys.length + 1 },
    OffBonus: tripMessage(player),
    ShopGoods: shopMessage(player),
    ActBriefs: activitiesMessage(player),
    Adverts: tables.advert_config.keys.map(point => advertMessage(player, point)),
  };
}

export const role = {
  [MessageID.C2S_SET_AND_FETCH_ROLE_DATA](player, { Career }) {
    const { account, now } = player;
    // Checked before anything is stored, so that an unknown career can neither be selected nor get
    // a role.
    need(careers.includes(Career));
    // A client that asks again for the role that it holds is still owed what it has not heard.
    const isHeld = player.told !== null && account.career === Career;
    // Comes after isHeld, which compares the old career with the new; set earlier, it would make
    // the two equal for any request. The steps below work on the role this selects.
    account.career = Career;
    // A career chosen for the first time gets its role here, before passTime and roleMessage need
    // one.
    if (!account.roles[Career]) createRole(player, Career);
    passTime(player, now);
    // Taken after passTime, so the baseline matches the state that the reply below carries. For a
    // role already held the older baseline stays, and with it the differences not yet told.
    if (!isHeld) player.told = currentState(player);
    return roleMessage(player);
  },

  // Role and shared resources are kept apart on the server but go out as one list.
  [MessageID.C2S_FETCH_AFT_RELOGIN_INFO]: ({ account, role }) => ({
    RoleResources: [
      ...resourcesMessage(role.resources, roleResources),
      ...resourcesMessage(account.resources, sharedResources),
    ],
  }),

  [MessageID.C2S_FETCH_PLAYER_ROLE](player, { RoleCareer, Uid }) {
    // A connection has uid 0 until it logs in, and again once a newer login has taken its place.
    need(player.uid > 0);
    const account = found(player.game.accounts.get(Number(Uid)));
    // The viewed role, which need not be the one its owner is playing now.
    const role = found(account.roles[RoleCareer]);
    return {
      Uid,
      Name: account.name,
      Brief: briefMessage(player, role),
      // A viewer puts all pieces onto one figure.
      PosEquip: wornPieces(
        player,
        role.pieces.filter(({ set }) => set === role.wearSet),
      ),
      PosGem: wornGems(role),
      SpData: treesMessage(role),
      SkSet: skillsMessage(role),
    };
  },

  [MessageID.C2S_CAREER_LEVEL_UP](player) {
    const { role, tables } = player;
    const row = found(tables.career_level.get(role.careerLevel));
    // The row of the current level holds the conditions for leaving it: at career level 3, row 3
    // gives the hero level and the gold, and row 4 has to exist. At the highest level there is no
    // next row, so the request is refused.
    need(tables.career_level.get(role.careerLevel + 1) && role.level >= row.level);
    // Paid before the level rises and the specialization point is given.
    pay(player, [resource(Res.gold, row.gold)]);
    role.careerLevel += 1;
    grant(player, [resource(Res.specialization, 1)]);
  },

  [MessageID.C2S_REPORT_COMBAT_VAL]({ account }, { Career, CombatVal }) {
    // Any role of the account may be reported, not just the one being played.
    const role = found(account.roles[Career]);
    // Up to this bound the conversion from bigint to number is exact. The ranking board converts
    // the stored value back with BigInt, which needs a whole number.
    need(CombatVal >= 0n && CombatVal <= BigInt(Number.MAX_SAFE_INTEGER));
    role.combatValue = Number(CombatVal);
  },
} satisfies Partial<Handlers>;
