/*
 * Shows the battle pass and handles its rewards, purchases and resets. The gold and jade tracks
 * share one level and one reset count, while purchases and taken levels are kept for each track.
 * Pass state hangs on the account, and the handlers change it in place, except for a reset, which
 * puts a new pass there. The same message builders serve the fetch handler and other callers.
 */
import type { MessageInitShape } from '@bufbuild/protobuf';
import {
  type BattlePassDataSchema,
  type BattlePassItemsSchema,
  BattlePassType,
  type BpLevelDataSchema,
} from '../../src/messages/battlepass_pb';
import { BuffType } from '../../src/messages/buff_pb';
import { MessageID } from '../../src/messages/message_id_pb';
import type { Handlers } from '../link/protocol';
import type { Player } from '../player';
import { found, need } from '../refusal';
import { secondsToNextDay } from '../rules/calendar';
import { holdsCard } from '../rules/cards';
import {
  daysLeft,
  levelOf,
  newPass,
  openRewards,
  type TrackId,
  takeLevels,
  trackIds,
  trackOf,
} from '../rules/pass';
import { Res } from '../rules/resources';
import { granted, pay, readRewards, resource } from '../rules/rewards';
import { needUnlocked } from '../rules/unlocks';

const DAY = 86400;
const SEASON_OVER = 17001;

/**
 * Turns a type from the client into a track id, refusing a type that has no track.
 */
const needTrack = (type: BattlePassType): TrackId => found(trackIds.find(id => id === type));

const resetsAllowed = ({ account, now }: Player): number => (holdsCard(account, BuffType.Exp, now) ? 2 : 1);

export function levelMessage(player: Player, risen = false): MessageInitShape<typeof BpLevelDataSchema> {
  const { level, needed, points } = levelOf(player);
  return { Level: level, Exp: points, MaxExp: needed, IsLevelUp: risen };
}

export function trackMessage(player: Player, id: TrackId): MessageInitShape<typeof BattlePassItemsSchema> {
  const { bought, taken } = trackOf(player, id);
  return {
    Bt: id,
    PayType1: bought[0],
    PayType2: bought[1],
    ResetCnt: player.account.pass.resets,
    MaxResetCnt: resetsAllowed(player),
    FreeRewardedLevels: taken[0],
    PayRewardedLevels: taken[1],
    PayRewardedLevelsAdv: taken[2],
  };
}

/**
 * The rest time is what is left of today plus the full days after it: with 1000 seconds to the
 * next day and 3 days left, 1000 + 2 × 86400 = 173800.
 */
export function passMessage(player: Player): MessageInitShape<typeof BattlePassDataSchema> {
  const { account, now } = player;
  return {
    RefreshRestTime: BigInt(secondsToNextDay(now) + (daysLeft(account.day) - 1) * DAY),
    LevelInfo: levelMessage(player),
    GoldItems: trackMessage(player, BattlePassType.GOLD),
    JadeItems: trackMessage(player, BattlePassType.JADE),
    Season: account.pass.season,
  };
}

export const battlepass = {
  [MessageID.C2S_FETCH_BATTLE_PASS]: passMessage,

  [MessageID.C2S_GET_BP_REWARD](player, { Bt, Level }) {
    needUnlocked(player, 'shop');
    const id = needTrack(Bt);
    const rewards = takeLevels(player, id, Level);
    // An empty list means that there was nothing to take, and that is refused rather than answered
    // with no reward.
    need(rewards.length > 0);
    return granted(player, readRewards(rewards));
  },

  [MessageID.C2S_BUY_BATTLE_PASS](player, { Bt, BuyType, Season }) {
    needUnlocked(player, 'shop');
    need(Season === undefined || Season === player.account.pass.season, SEASON_OVER);
    const { bought } = trackOf(player, needTrack(Bt));
    const { price } = found(player.tables.battlepass_pay.get(BuyType));
    // Comparing with false also refuses a BuyType outside the pair, where the entry is undefined.
    need(bought[BuyType - 1] === false);
    pay(player, [resource(Res.coupons, price)]);
    // Writes into the array that trackOf handed out, so trackOf must return the stored one and not
    // a copy.
    bought[BuyType - 1] = true;
    return {};
  },

  [MessageID.C2S_RESET_BATTLE_PASS](player) {
    const { account, tables } = player;
    const { pass } = account;
    need(levelOf(player).level === tables.battlepass_config.keys.length);
    // One reset is allowed, or two while the Exp card is held, and the jade track must have
    // nothing open.
    need(openRewards(player, BattlePassType.JADE) === 0 && pass.resets < resetsAllowed(player));
    // Has to come before the pass is replaced, because the new one no longer knows which rewards
    // were still waiting.
    const waiting = trackIds.flatMap(id => takeLevels(player, id));
    // The season, the purchases and the raised reset count carry over; the rest is as newPass
    // makes it.
    const fresh = newPass(pass.season);
    fresh.resets = pass.resets + 1;
    fresh.gold.bought = pass.gold.bought;
    fresh.jade.bought = pass.jade.bought;
    account.pass = fresh;
    return granted(player, readRewards(waiting));
  },
} satisfies Partial<Handlers>;
