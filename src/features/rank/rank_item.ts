// The entries of the boards. Each board packs what it knows of a player in a message of its own.
import { fromBinary } from '@bufbuild/protobuf';
import { DEFAULT_AVATAR_URL } from '../../core/define';
import { formatStr, longToNumber } from '../../core/misc/values';
import {
  CombatValRankDataSchema,
  DungeonRankDataSchema,
  type RankItem as RankRecord,
  RealmRankDataSchema,
  RiftRankDataSchema,
  StageRankDataSchema,
} from '../../messages/rank_pb';
import { realmName } from '../../modes/stage/dungeons/realm';

interface Hero {
  readonly Career: number;
  readonly Level: number;
  readonly PLevel: number;
}

export abstract class RankItem {
  readonly uid: bigint;
  readonly name: string;
  /** Of the player's picture. */
  readonly url: string;
  readonly rank: number;
  readonly total: number;
  readonly score: number;
  readonly career: number;
  readonly level: number;
  readonly plevel: number;

  /** `value` is what the board ranks by; with 0 the player has done nothing that counts there. */
  constructor(
    record: RankRecord,
    hero: Hero,
    readonly value: number,
  ) {
    this.uid = record.Uid;
    this.name = record.Name;
    this.url = record.HeadUrl.startsWith('http') ? record.HeadUrl : DEFAULT_AVATAR_URL + hero.Career;
    this.rank = record.Rank;
    this.total = record.Total;
    this.score = longToNumber(record.Score);
    this.career = hero.Career;
    this.level = hero.Level;
    this.plevel = hero.PLevel;
  }

  /** The value in words. */
  abstract get rankName(): string;
}

export class CombatValRankItem extends RankItem {
  constructor(record: RankRecord) {
    const data = fromBinary(CombatValRankDataSchema, record.Data);
    super(record, data, longToNumber(data.CombatVal));
  }

  get rankName(): string {
    return String(this.value);
  }
}

/** On a board of battles: how far the player has come, and how he fought there. */
export abstract class BattleRankItem extends RankItem {
  readonly dps: number;
  /** Seconds that the battle took. */
  readonly du: number;

  constructor(record: RankRecord, data: Hero & { Dps: bigint; PassDu: number }, reached: number) {
    super(record, data, reached);
    this.dps = longToNumber(data.Dps);
    this.du = data.PassDu;
  }
}

export class StageRankItem extends BattleRankItem {
  constructor(record: RankRecord) {
    const data = fromBinary(StageRankDataSchema, record.Data);
    super(record, data, data.MaxStage);
  }

  get rankName(): string {
    return formatStr('{0}关', this.value);
  }
}

export class DungeonRankItem extends BattleRankItem {
  constructor(record: RankRecord) {
    const data = fromBinary(DungeonRankDataSchema, record.Data);
    super(record, data, data.MaxStage);
  }

  get rankName(): string {
    return formatStr('{0}层', this.value);
  }
}

export class RealmRankItem extends BattleRankItem {
  constructor(record: RankRecord) {
    const data = fromBinary(RealmRankDataSchema, record.Data);
    super(record, data, data.MaxStage);
  }

  get rankName(): string {
    return realmName(this.value);
  }
}

export class RiftRankItem extends BattleRankItem {
  constructor(record: RankRecord) {
    const data = fromBinary(RiftRankDataSchema, record.Data);
    super(record, data, data.MaxRiftId);
  }

  get rankName(): string {
    return formatStr('{0}层', this.value);
  }
}
