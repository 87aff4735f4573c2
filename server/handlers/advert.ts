/*
 * Lets a player watch adverts for prizes, up to a daily number at each point and with a pause
 * between plays. The end message does the work: it checks count and pause, records the play, and
 * hands the request bytes to the prize of that point, which reads them by its own schema where it
 * needs them and returns encoded bytes. The count sits in role.daily and the end of the pause in
 * role.adverts, and advertMessage reads the same two.
 */
import type { MessageInitShape } from '@bufbuild/protobuf';
import { RefreshDunOptRespSchema, StartAdventureCombatArgSchema } from '../../src/messages/adventure_pb';
import { type AdvertInfoSchema, AdvertInfo_AdvertPointType as Point } from '../../src/messages/advert_pb';
import { CombatDataSchema } from '../../src/messages/battle_pb';
import { MessageID } from '../../src/messages/message_id_pb';
import { RewardListSchema } from '../../src/messages/reward_pb';
import { ExchangeGoodsArgSchema } from '../../src/messages/shop_pb';
import { StageMopArgSchema, StageMopReplySchema } from '../../src/messages/stage_pb';
import { decode, encode, type Handlers } from '../link/protocol';
import type { Player } from '../player';
import { found, need } from '../refusal';
import { blessingMessage, drawOptions } from '../rules/adventures';
import { addCount, countOf } from '../rules/counts';
import { startAdventure } from './adventure';
import { exploreMore } from './camp';
import { exchangeByAdvert } from './shop';
import { mopStage } from './stage';

const PLAYS = 5;
/**
 * In seconds, like now.
 */
const PAUSE = 60;

/** What each point pays for. The shop's own points stand for its offers. */
const prizes: Readonly<Record<number, (player: Player, request: Uint8Array) => Uint8Array>> = {
  [Point.StageMop]: (player, request) =>
    encode(StageMopReplySchema, mopStage(player, decode(StageMopArgSchema, request).StageId)),

  [Point.GoldAdv](player, request) {
    const arg = decode(StartAdventureCombatArgSchema, request);
    // Difficulty 0 is the one a gold run takes. The advert stands in for the daily attempt, but
    // startAdventure still takes the stamina.
    need(arg.Difficulty === 0);
    return encode(CombatDataSchema, startAdventure(player, arg));
  },

  [Point.RefreshDunAdvOpt](player) {
    const battle = found(player.role.battle);
    // Before the last wave the options are empty, and then there is nothing to draw anew.
    need(battle.mode === 'dungeon' && battle.options.length > 0);
    battle.options = drawOptions(player, battle);
    player.answers(MessageID.S2C_SYNC_ADVENTURE_DATA);
    const Opts = battle.options.map(option => blessingMessage(player, option));
    return encode(RefreshDunOptRespSchema, { Opts });
  },

  [Point.OfflineBonus]: player => encode(RewardListSchema, exploreMore(player)),
};

function offerPrize(player: Player, point: number, request: Uint8Array): Uint8Array {
  const { ShopItemId } = decode(ExchangeGoodsArgSchema, request);
  return encode(RewardListSchema, exchangeByAdvert(player, ShopItemId, point));
}

export const advertMessage = (
  { now, role }: Player,
  point: number,
): MessageInitShape<typeof AdvertInfoSchema> => ({
  Type: point,
  RestCnt: PLAYS - countOf(role.daily, `advert${point}`),
  MaxCnt: PLAYS,
  Cd: Math.max(countOf(role.adverts, point) - now, 0),
});

/**
 * A play at 1000 sets role.adverts to 1060. At 1045 the point is refused and advertMessage shows
 * 15 seconds left; at 1060 it is open again.
 */
function needPlay({ now, role, tables }: Player, point: number): void {
  need(tables.advert_config.get(point));
  need(countOf(role.daily, `advert${point}`) < PLAYS && countOf(role.adverts, point) <= now);
}

export const advert = {
  [MessageID.C2S_WATCH_ADS_BEGIN](player, { Type }) {
    needPlay(player, Type);
  },

  // Players who skip adverts send no begin, so none is asked for.
  [MessageID.C2S_WATCH_ADS_END](player, { Type, Data }) {
    needPlay(player, Type);
    const { now, role } = player;
    addCount(role.daily, `advert${Type}`);
    role.adverts[Type] = now + PAUSE;
    const prize = prizes[Type];
    // A point without an entry in prizes is passed on to the shop, which gets the point along with
    // the item id.
    return { Data: prize ? prize(player, Data) : offerPrize(player, Type, Data) };
  },
} satisfies Partial<Handlers>;
