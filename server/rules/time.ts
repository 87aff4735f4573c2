// What time changes of an account. There are no timers: it is worked out whenever a request comes.

import type { Account, Role } from '../store/records';
import { dayOf, hourOf, weekOf } from './calendar';
import { gatherGifts } from './cards';
import { type Holder, newPass, seasonOf, takeLevels, trackIds } from './pass';
import { Res } from './resources';
import { merge, readRewards, writeReward } from './rewards';

export const MAX_STAMINA = 120;
/** A longer pause between two requests was no time in the game. */
const LONGEST_PAUSE = 60;
const SEASON_MAIL = { title: '战令奖励补发', content: '上一期战令已经结束，这是你尚未领取的奖励。' };

export function passTime(holder: Holder, now: number): void {
  const { account } = holder;
  const today = dayOf(now);
  if (today > account.day) beginDay(account, today);
  const season = seasonOf(today);
  if (season !== account.pass.season) beginSeason(holder, season, now);
  const role = account.roles[account.career];
  if (role) passRoleTime(role, now, today);
}

/** What was left waiting on the old pass comes by mail. */
function beginSeason(holder: Holder, season: number, now: number): void {
  const { account } = holder;
  const waiting = trackIds.flatMap(id => takeLevels(holder, id));
  if (waiting.length > 0) {
    account.nextId += 1;
    const rewards = merge(readRewards(waiting)).map(writeReward);
    const sent = { id: account.nextId, sentAt: now, career: 0, taken: false, read: false };
    account.mails.push({ ...SEASON_MAIL, ...sent, rewards });
  }
  account.pass = newPass(season);
}

function beginDay(account: Account, today: number): void {
  gatherGifts(account, today);
  account.day = today;
  account.daily = {};
  account.loginDays += 1;
  if (weekOf(today) !== account.week) {
    account.week = weekOf(today);
    account.weekly = {};
  }
}

/** For the role in use; the others catch up when they are chosen. */
function passRoleTime(role: Role, now: number, today: number): void {
  if (now <= role.seenAt) return;
  const pause = now - role.seenAt;
  if (pause <= LONGEST_PAUSE) role.played += pause;
  const stamina = role.resources[Res.stamina] ?? 0;
  const hours = hourOf(now) - hourOf(role.seenAt);
  if (stamina < MAX_STAMINA) role.resources[Res.stamina] = Math.min(stamina + hours, MAX_STAMINA);
  role.seenAt = now;
  if (today > role.day) {
    role.day = today;
    role.daily = {};
    role.resources[Res.riftTicket] = (role.resources[Res.riftTicket] ?? 0) + 1;
  }
  for (const [point, until] of Object.entries(role.adverts)) {
    if (until <= now) delete role.adverts[point];
  }
}
