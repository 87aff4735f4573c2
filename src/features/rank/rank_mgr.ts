import { fetchReply } from '../../core/network/request';
import { Logger } from '../../framework/logger';
import { singleton } from '../../framework/singleton';
import { MessageID } from '../../messages/message_id_pb';
import { FetchRankArg_RankingType as Board, type RankItem as RankRecord } from '../../messages/rank_pb';
import { CombatValRankItem, DungeonRankItem, RealmRankItem, RiftRankItem, StageRankItem } from './rank_item';

/** The last rank of a slice that reaches to the end of the board. */
export const WHOLE_BOARD = -1;

export interface Slice {
  readonly from?: number;
  readonly to?: number;
  readonly ascending?: boolean;
  /** 0: all careers. */
  readonly career?: number;
}

/** Empty when the server refuses. */
export interface Ranking<T> {
  readonly items: readonly T[];
  readonly myItem?: T;
}

async function fetchRank<T>(
  board: Board,
  careerBase: Board,
  Entry: new (record: RankRecord) => T,
  { from = 1, to = WHOLE_BOARD, ascending = false, career = 0 }: Slice = {},
): Promise<Ranking<T>> {
  const request = {
    Type: career > 0 ? careerBase + career : board,
    FromRank: from,
    ToRank: to,
    Asc: ascending,
  };
  const reply = await fetchReply('fetchRank', MessageID.C2S_FETCH_RANK, request);
  if (!reply) return { items: [] };
  /** One that cannot be read is left out: the others are worth reading. */
  const read = (record: RankRecord): T[] => {
    try {
      return [new Entry(record)];
    } catch (error) {
      Logger.warn('[fetchRank] unreadable entry', record.Uid, error);
      return [];
    }
  };
  return { items: reply.Items.flatMap(read), myItem: reply.MyRank && read(reply.MyRank)[0] };
}

/** Fetches slices of the server's boards; keeps nothing. */
export class RankMgr {
  @singleton static accessor inst: RankMgr;

  fetchCombatValRank(slice?: Slice): Promise<Ranking<CombatValRankItem>> {
    return fetchRank(Board.COMBATVAL, Board.COMBATVAL_CAREER_BASE, CombatValRankItem, slice);
  }

  fetchStageRank(slice?: Slice): Promise<Ranking<StageRankItem>> {
    return fetchRank(Board.STAGE, Board.STAGE_CAREER_BASE, StageRankItem, slice);
  }

  fetchDungeonRank(slice?: Slice): Promise<Ranking<DungeonRankItem>> {
    return fetchRank(Board.DUNGEON, Board.DUNGEON_CAREER_BASE, DungeonRankItem, slice);
  }

  fetchRealmRank(slice?: Slice): Promise<Ranking<RealmRankItem>> {
    return fetchRank(Board.REALM, Board.REALM_CAREER_BASE, RealmRankItem, slice);
  }

  fetchRiftRank(slice?: Slice): Promise<Ranking<RiftRankItem>> {
    return fetchRank(Board.RIFT, Board.RIFT_CAREER_BASE, RiftRankItem, slice);
  }
}
