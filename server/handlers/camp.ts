/*
 * Pays out the camp's daily gift, bounties for spent stamina and tasks, the yield of exploring,
 * and runs the artisan's forge. Gift, bounty and task claims check the unlock and the state, write
 * the claim down and then grant, while the message builders read the same values. Counts sit in
 * role.daily, some under names made with an id, such as task3; giftAt and exploredFrom are times
 * in seconds. Exploring is paid by whole hours, and exploreMore serves both the jade purchase and
 * the advert.
 */
import type { MessageInitShape } from '@bufbuild/protobuf';
import type { CampDataSchema, CampTaskSchema, OfflineBonusSchema } from '../../src/messages/camp_pb';
import { MessageID } from '../../src/messages/message_id_pb';
import type { RewardListSchema } from '../../src/messages/reward_pb';
import type { RoleBuyInfoSchema } from '../../src/messages/role_pb';
import type { Handlers } from '../link/protocol';
import type { Player } from '../player';
import { found, need } from '../refusal';
import { secondsToNextDay } from '../rules/calendar';
import { addCount, countOf } from '../rules/counts';
import { LEGENDARY } from '../rules/gems';
import { announceForgedPiece } from '../rules/news';
import { newPiece } from '../rules/pieces';
import { Res } from '../rules/resources';
import { drawTable, granted, pay, readParts, readRewards, resource, takePiece } from '../rules/rewards';
import { needUnlocked } from '../rules/unlocks';

const HOUR = 3600;
const GIFT = [resource(Res.stamina, 10)];
const BOUNTY_STAMINA = 20;
const BOUNTIES = 3;
const BOUNTY_TASK = 1;
const LONGEST_TRIP = 8 * HOUR;
const EXTRA_TRIPS = 3;
const EXTRA_HOURS = 2;
const EXTRA_PRICE = [resource(Res.jade, 50)];

type Rewards = MessageInitShape<typeof RewardListSchema>;

/**
 * Cnt may run past Max. RwdCnt is 0 or 1, because the claim handler refuses a task whose count is
 * no longer 0.
 */
export function taskMessage({ role, tables }: Player, id: number): MessageInitShape<typeof CampTaskSchema> {
  const { event, cnt } = found(tables.tavern_quest.get(id));
  return {
    Id: id,
    Cnt: countOf(role.daily, event),
    Max: cnt,
    RwdCnt: countOf(role.daily, `task${id}`),
    RwdMax: 1,
  };
}

/** Spent stamina that no bounty has been paid for yet. */
const bountyProgress = ({ role }: Player): number =>
  Math.min(countOf(role.daily, 'stamina') - BOUNTY_STAMINA * countOf(role.daily, 'bounty'), BOUNTY_STAMINA);

/**
 * 2 means that the day's bounties are used up, 1 that one is ready and 0 that stamina is still
 * missing. With 50 spent and one paid, 50 - 20 = 30 is capped to 20, so the state is 1.
 */
const bountyState = (player: Player): number => {
  if (countOf(player.role.daily, 'bounty') >= BOUNTIES) return 2;
  return bountyProgress(player) >= BOUNTY_STAMINA ? 1 : 0;
};

export const giftWaits = ({ now, role }: Player): boolean => now >= role.giftAt;

export function campMessage(player: Player): MessageInitShape<typeof CampDataSchema> {
  const { now, role, tables } = player;
  return {
    TlSt: giftWaits(player) ? 1 : 2,
    TlCd: Math.max(role.giftAt - now, 0),
    XsSt: bountyState(player),
    XsCumuCnt: Math.max(bountyProgress(player), 0),
    XsCumuMax: BOUNTY_STAMINA,
    XsRwdCnt: countOf(role.daily, 'bounty'),
    XsRwdMaxCnt: BOUNTIES,
    Tasks: tables.tavern_quest.keys.map(id => taskMessage(player, id)),
  };
}

/**
 * Time beyond eight hours adds nothing, so ten hours away count as eight.
 */
const explored = ({ now, role }: Player): number => Math.min(now - role.exploredFrom, LONGEST_TRIP);

export const tripMessage = (player: Player): MessageInitShape<typeof OfflineBonusSchema> => ({
  Sec: explored(player),
  MaxSec: LONGEST_TRIP,
  Level: player.role.party,
});

export const extraTripsMessage = ({ role }: Player): MessageInitShape<typeof RoleBuyInfoSchema> => ({
  RestBuyOfflineBonusCnt: EXTRA_TRIPS - countOf(role.daily, 'trip'),
  MaxBuyOfflineBonusCnt: EXTRA_TRIPS,
  JadePrice: EXTRA_PRICE[0]?.amount,
});

/**
 * The party level picks the row, and each table in it is drawn from with the number of hours.
 */
function explore(player: Player, hours: number): Rewards {
  const { reward } = found(player.tables.offline_explore_config.get(player.role.party));
  return granted(
    player,
    reward.flatMap(table => drawTable(player, table, hours)),
  );
}

/** An extra yield; whoever calls has taken the price. */
export function exploreMore(player: Player): Rewards {
  needUnlocked(player, 'explore');
  return explore(player, EXTRA_HOURS);
}

export const camp = {
  [MessageID.C2S_GET_CAMP_TL_RWD](player) {
    needUnlocked(player, 'camp');
    need(giftWaits(player));
    // Sets the next gift to the start of the next day, whatever the hour of the claim, so a late
    // claim does not push back tomorrow's gift.
    player.role.giftAt = player.now + secondsToNextDay(player.now);
    return granted(player, GIFT);
  },

  [MessageID.C2S_GET_CAMP_XS_RWD](player) {
    needUnlocked(player, 'camp');
    need(bountyState(player) === 1);
    // Paying a bounty uses up 20 of the spent stamina. What was spent beyond that counts towards
    // the next one, so 60 cover the three of a day.
    addCount(player.role.daily, 'bounty');
    const { reward } = found(player.tables.tavern_quest.get(BOUNTY_TASK));
    return granted(player, readRewards(reward));
  },

  [MessageID.C2S_GET_CAMP_TASK_RWD](player, { Id }) {
    needUnlocked(player, 'camp');
    const { role, tables } = player;
    const { cnt, event, reward } = found(tables.tavern_quest.get(Id));
    // Enough of the event must be counted, and the task not yet paid.
    need(countOf(role.daily, event) >= cnt && countOf(role.daily, `task${Id}`) === 0);
    addCount(role.daily, `task${Id}`);
    return granted(player, readRewards(reward));
  },

  [MessageID.C2S_FETCH_OFFLINE_BONUS]: tripMessage,

  [MessageID.C2S_GET_OFFLINE_RWD](player) {
    needUnlocked(player, 'explore');
    const hours = Math.floor(explored(player) / HOUR);
    need(hours >= 1);
    // Keeps the unfinished hour: after 2.5 hours, 2 are paid and the start moves to 1800 seconds
    // ago. After ten hours the cap leaves no rest, and the trip starts anew from now.
    player.role.exploredFrom = player.now - (explored(player) - hours * HOUR);
    return explore(player, hours);
  },

  [MessageID.C2S_BUY_OFFLINE_BONUS](player) {
    const { daily } = player.role;
    need(countOf(daily, 'trip') < EXTRA_TRIPS);
    addCount(daily, 'trip');
    pay(player, EXTRA_PRICE);
    // Adds two hours of yield without touching exploredFrom, so the running trip goes on.
    return exploreMore(player);
  },

  [MessageID.C2S_UPGRADE_OFFLINE_BONUS_LEVEL](player) {
    needUnlocked(player, 'explore');
    const { role, tables } = player;
    // There must be a next level to rise to, but the price stands in the row of the present one.
    need(tables.offline_explore_config.get(role.party + 1));
    pay(player, readParts(found(tables.offline_explore_config.get(role.party)).cost));
    role.party += 1;
  },

  [MessageID.C2S_UPLEVEL_ARTISAN](player) {
    needUnlocked(player, 'artisan');
    const { role, tables } = player;
    // The row of the present artisan level holds both the role level and the price for the step
    // up.
    const row = found(tables.artisan_level.get(role.artisan));
    need(role.level >= row.level);
    pay(player, readParts(row.cost));
    role.artisan += 1;
  },

  [MessageID.C2S_FORGE_EQUIP](player, { ForgeConfIdx }) {
    needUnlocked(player, 'artisan');
    const { account, role, tables } = player;
    const row = found(tables.forge_config.get(ForgeConfIdx));
    need(role.artisan >= row.artisan_level);
    pay(player, readParts(row.forge_cost));
    account.crafted.forgings += 1;
    const piece = newPiece(player, row.eqid, row.level, row.rare);
    // A legendary one is news already because it has been gained.
    if (piece.rare < LEGENDARY) announceForgedPiece(player, piece);
    // The piece is already made, so it goes to the player through takePiece instead of being drawn
    // or granted like other rewards.
    return { Rewards: [takePiece(player, piece)] };
  },
} satisfies Partial<Handlers>;
