// What accounts and roles begin with.

import type { Player } from '../player';
import { found } from '../refusal';
import { dayOf, weekOf } from '../rules/calendar';
import { firstSlots } from '../rules/gems';
import { newPass, seasonOf } from '../rules/pass';
import { newPiece, positions } from '../rules/pieces';
import { Res } from '../rules/resources';
import { MAX_STAMINA } from '../rules/time';
import type { Account, Role } from './records';

/**
 * Spread into the first mail of each new account. The spread is shallow, so accounts made in one
 * run share this rewards array; replace it in a mail rather than change it in place.
 */
const welcome = {
  title: '欢迎来到碧落回廊',
  content: '旅人，欢迎来到碧落回廊！\n这份薄礼助你踏上征途，愿你满载而归。',
  rewards: ['resource:2:200', 'item:BX0001:1'],
};

/**
 * Also the model by which readAccount checks stored accounts, with 0 for now. A top-level field
 * added here is filled into older files, while a stored value of another kind makes the file count
 * as damaged. Nested objects are not filled in.
 */
export function newAccount(uid: number, login: Account['login'], now: number): Account {
  const day = dayOf(now);
  return {
    uid,
    login,
    name: `name${uid}`,
    unnamed: true,
    avatar: '',
    createdAt: now,
    seat: { address: '', at: 0 },
    paid: 0,
    day,
    week: weekOf(day),
    loginDays: 1,
    nextId: 1,
    resources: {},
    daily: {},
    weekly: {},
    ever: {},
    firstCoupons: '',
    cards: {},
    crafted: { upgrades: 0, hardenings: 0, forgings: 0 },
    depot: [],
    depotLevel: 1,
    mails: [{ id: 1, ...welcome, sentAt: now, career: 0, taken: false, read: false }],
    pass: newPass(seasonOf(day)),
    seenActivities: [],
    career: 0,
    roles: {},
  };
}

/** Pieces that a new role wears, and the basic skill that stands in its first slot. */
const outfits: Readonly<Record<number, { pieces: number[]; skill: number }>> = {
  2: { pieces: [10701, 5301, 5501], skill: 21000 },
  3: { pieces: [10401, 5301, 5501], skill: 31000 },
};

export const careers = Object.keys(outfits).map(Number);

/**
 * The model for stored roles too, so the same holds for its fields. A null battle passes as an
 * object, which lets a stored open battle through.
 */
export function emptyRole(career: number, now: number): Role {
  return {
    career,
    level: 1,
    peakLevel: 0,
    careerLevel: 1,
    createdAt: now,
    played: 1,
    seenAt: now,
    day: dayOf(now),
    resources: { [Res.gold]: 1000, [Res.stamina]: MAX_STAMINA, [Res.riftTicket]: 1 },
    items: {},
    uses: {},
    daily: {},
    combatValue: 0,
    skills: {},
    points: {},
    pieces: [],
    wearSet: 1,
    bagLevel: 0,
    dismantle: [],
    found: [],
    gems: [],
    openSlots: [...firstSlots],
    slotLevel: 0,
    stage: 1,
    stages: {},
    goldPassed: false,
    difficulties: [],
    difficulty: 1,
    floor: 1,
    floors: {},
    battle: null,
    battles: 0,
    artisan: 1,
    party: 1,
    exploredFrom: now,
    giftAt: now,
    adverts: {},
  };
}

/** Makes the account's role of that career, dressed for the first stage. */
export function createRole(player: Player, career: number): Role {
  const { account, now, tables } = player;
  const outfit = found(outfits[career]);
  const role = emptyRole(career, now);
  // Replaces any role that the account already has under this career.
  account.roles[career] = role;
  account.career = career;
  role.skills[3] = outfit.skill;
  for (const config of outfit.pieces) {
    const type = found(tables.equip_type.get(found(tables.equip_config.get(config)).type));
    // The order of positions decides: a type that fits several gets the earliest. Two pieces of
    // one type would thus land on the same position.
    const pos = found(positions.find(place => type.pos.includes(place)));
    // Set and position come after the spread to override those of newPiece; set 1 matches the
    // wearSet of emptyRole.
    role.pieces.push({ ...newPiece(player, config, 1, 1), set: 1, pos, isNew: false });
    role.found.push(config);
  }
  return role;
}
