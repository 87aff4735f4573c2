/*
 * Builds the ranking lists from the stored accounts on request, keeping no list between requests.
 * The requested type is split into a board and a career, the board's function turns roles into
 * standings, and the best standing of an account becomes its entry. The sorted entries are then
 * numbered and cut to the range asked for.
 */
import type { MessageInitShape } from '@bufbuild/protobuf';
import { MessageID } from '../../src/messages/message_id_pb';
import {
  FetchRankArg_RankingType as Board,
  CombatValRankDataSchema,
  type RankItemSchema,
  RiftRankDataSchema,
  StageRankDataSchema,
} from '../../src/messages/rank_pb';
import { encode, type Handlers } from '../link/protocol';
import { need } from '../refusal';
import { highestStage } from '../rules/unlocks';
import type { Account, Role } from '../store/records';

interface Entry {
  account: Account;
  score: number;
  /** Seconds; of equal scores the fastest comes first. */
  time: number;
  data: Uint8Array;
}

/**
 * What a role achieves by itself; ranking adds the account to make an Entry.
 */
type Standing = Omit<Entry, 'account'>;

const face = ({ career, level, peakLevel }: Role) => ({ Career: career, Level: level, PLevel: peakLevel });

/** How a role stands on each board. Dungeons and realms cannot be played. */
const standings: Partial<Record<Board, (role: Role) => Standing>> = {
  [Board.COMBATVAL](role) {
    const CombatVal = BigInt(role.combatValue);
    return {
      score: role.combatValue,
      time: 0,
      data: encode(CombatValRankDataSchema, { ...face(role), CombatVal }),
    };
  },

  [Board.STAGE](role) {
    // A role without a passed stage has no record to read, so the defaults give it time and dps 0.
    const score = highestStage(role);
    const { dps = 0, time = 0 } = role.stages[score] ?? {};
    const rest = { Dps: BigInt(dps), MaxStage: score, PassDu: time };
    return { score, time, data: encode(StageRankDataSchema, { ...face(role), ...rest }) };
  },

  [Board.RIFT](role) {
    // Floor numbers are object keys and thus strings, hence the conversion. The leading 0 keeps
    // Math.max from returning -Infinity for a role without floors.
    const score = Math.max(0, ...Object.keys(role.floors).map(Number));
    const { dps = 0, time = 0 } = role.floors[score] ?? {};
    const rest = { Dps: BigInt(dps), MaxRiftId: score, PassDu: time };
    return { score, time, data: encode(RiftRankDataSchema, { ...face(role), ...rest }) };
  },
};

/**
 * Stage 13 in 900 seconds stands before stage 12 in 300, which stands before stage 12 in 340.
 */
const better = (a: Standing, b: Standing): number => b.score - a.score || a.time - b.time;

/** The board, best first; an account stands there once, with its best role. */
function ranking(accounts: Account[], board: Board, career: number): Entry[] {
  // A valid board that has no entry in standings yields an empty list, not a refusal.
  const standing = standings[board];
  if (!standing) return [];
  return accounts
    .flatMap(account => {
      const roles = Object.values(account.roles).filter(role => career === 0 || role.career === career);
      const [best] = roles.map(standing).sort(better);
      // Accounts without a matching role, or whose best score is 0, do not appear and do not count
      // towards Total.
      return best && best.score > 0 ? [{ account, ...best }] : [];
    })
    .sort(better);
}

export const rank = {
  [MessageID.C2S_FETCH_RANK]({ account, game }, { Asc, FromRank, ToRank, Type }) {
    // Below 100 the type is a board across all careers; above, 203 means board 2 for career 3.
    const [board, career] = Type < 100 ? [Type, 0] : [Math.floor(Type / 100), Type % 100];
    need(board in Board && board !== Board.RANKING_NONE);
    const entries = ranking(game.accounts.all(), board, career);
    const items = entries.map(
      (entry, i): MessageInitShape<typeof RankItemSchema> => ({
        Uid: BigInt(entry.account.uid),
        Name: entry.account.name,
        HeadUrl: entry.account.avatar,
        Rank: i + 1,
        Total: entries.length,
        Score: BigInt(entry.score),
        Data: entry.data,
      }),
    );
    // Reversed before the cut, so in ascending order position 1 is the last place, while Rank
    // keeps the true place.
    const ordered = Asc ? [...items].reverse() : items;
    // Positions start at 1 and include both ends: 11 to 20 becomes slice(10, 20), ten items. A
    // negative ToRank runs to the end. An account that is not on the board gets index -1 and so an
    // undefined MyRank.
    return {
      Items: ordered.slice(Math.max(FromRank - 1, 0), ToRank < 0 ? undefined : ToRank),
      MyRank: items[entries.findIndex(entry => entry.account === account)],
    };
  },
} satisfies Partial<Handlers>;
