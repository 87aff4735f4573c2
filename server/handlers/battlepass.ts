import type { MessageInitShape } from '@bufbuild/protobuf';
import type { Tables } from '../../src/core/config/data';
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
import { daysLeft, newPass, passLevel } from '../rules/pass';
import { Res } from '../rules/resources';
import { granted, pay, type Reward, readReward, resource } from '../rules/rewards';
import { needUnlocked } from '../rules/unlocks';

const DAY = 86400;
const ALL_LEVELS = 0;
const SEASON_OVER = 17001;
/** The free tier and the two that are bought. */
const tiers = [0, 1, 2] as const;
type Tier = (typeof tiers)[number];

const tracks = { [BattlePassType.GOLD]: 'gold', [BattlePassType.JADE]: 'jade' } as const;
export type TrackId = keyof typeof tracks;
export const trackIds: readonly TrackId[] = [BattlePassType.GOLD, BattlePassType.JADE];

const trackOf = (player: Player, id: TrackId) => player.account.pass[tracks[id]];

/** The rows of both tables are alike. */
const levelsOf = ({ tables }: Player, id: TrackId): Tables['battlepass_config'] =>
  id === BattlePassType.GOLD ? tables.battlepass_gold_config : tables.battlepass_config;

export const levelOf = ({ account, tables }: Player) =>
  passLevel(account.pass, tables.battlepass_config.keys.length);

const needTrack = (type: BattlePassType): TrackId => {
  need(type in tracks);
  return type as TrackId;
};

const holds = (player: Player, id: TrackId, tier: Tier): boolean =>
  tier === 0 || (trackOf(player, id).bought[tier - 1] ?? false);

/** Levels whose reward waits to be taken. */
function openLevels(player: Player, id: TrackId, tier: Tier): number[] {
  if (!holds(player, id, tier)) return [];
  const { level } = levelOf(player);
  const taken = trackOf(player, id).taken[tier];
  return levelsOf(player, id).keys.filter(key => key <= level && !taken.includes(key));
}

export const openRewards = (player: Player, id: TrackId): number =>
  tiers.flatMap(tier => openLevels(player, id, tier)).length;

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

/** Takes what waits of a level in all tiers. */
function takeLevels(player: Player, id: TrackId, wanted: number): Reward[] {
  return tiers.flatMap(tier => {
    const levels = openLevels(player, id, tier).filter(level => wanted === ALL_LEVELS || level === wanted);
    trackOf(player, id).taken[tier].push(...levels);
    return levels.map(level => {
      const row = found(levelsOf(player, id).get(level));
      return readReward([row.reward1, row.reward2, row.reward3][tier] ?? '');
    });
  });
}

export const battlepass = {
  [MessageID.C2S_FETCH_BATTLE_PASS]: passMessage,

  [MessageID.C2S_GET_BP_REWARD](player, { Bt, Level }) {
    needUnlocked(player, 'shop');
    const id = needTrack(Bt);
    const rewards = takeLevels(player, id, Level);
    need(rewards.length > 0);
    return granted(player, rewards);
  },

  [MessageID.C2S_BUY_BATTLE_PASS](player, { Bt, BuyType, Season }) {
    needUnlocked(player, 'shop');
    need(Season === undefined || Season === player.account.pass.season, SEASON_OVER);
    const { bought } = trackOf(player, needTrack(Bt));
    const { price } = found(player.tables.battlepass_pay.get(BuyType));
    need(bought[BuyType - 1] === false);
    pay(player, [resource(Res.coupons, price)]);
    bought[BuyType - 1] = true;
    return {};
  },

  [MessageID.C2S_RESET_BATTLE_PASS](player) {
    const { account, tables } = player;
    const { pass } = account;
    need(levelOf(player).level === tables.battlepass_config.keys.length);
    need(openRewards(player, BattlePassType.JADE) === 0 && pass.resets < resetsAllowed(player));
    const waiting = trackIds.flatMap(id => takeLevels(player, id, ALL_LEVELS));
    const fresh = newPass(pass.season);
    fresh.resets = pass.resets + 1;
    fresh.gold.bought = pass.gold.bought;
    fresh.jade.bought = pass.jade.bought;
    account.pass = fresh;
    return granted(player, waiting);
  },
} satisfies Partial<Handlers>;
