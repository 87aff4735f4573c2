// What time changes of an account. There are no timers: it is worked out whenever a request comes.

import type { Account, Role } from '../store/records';
import { dayOf, hourOf, weekOf } from './calendar';
import { gatherGifts } from './cards';
import { newPass, seasonOf } from './pass';
import { Res } from './resources';

export const MAX_STAMINA = 120;
/** A longer pause between two requests was no time in the game. */
const LONGEST_PAUSE = 60;

export function passTime(account: Account, now: number): void {
  const today = dayOf(now);
  if (today > account.day) beginDay(account, today);
  const season = seasonOf(today);
  if (season !== account.pass.season) account.pass = newPass(season);
  const role = account.roles[account.career];
  if (role) passRoleTime(role, now, today);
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
