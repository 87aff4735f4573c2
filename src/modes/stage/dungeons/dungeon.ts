import type { DungeonConfigRow } from '../../../core/config/rows';
import { formatStr } from '../../../core/misc/values';
import { observable } from '../../../framework/model';
import { type DunBoss, Lair } from './lair';

/** One floor of the dungeon. */
export class Dungeon extends Lair<DungeonConfigRow> {
  @observable accessor unlock = false;
  /** It has opened since the login. */
  newUnlock = false;
  /** Seconds; 0: never finished. */
  @observable accessor bestPassTime = 0;
  @observable accessor lastPassTime = 0;
  bosses: readonly DunBoss[] = [];

  constructor(
    conf: DungeonConfigRow,
    private readonly floors: ReadonlyMap<number, Dungeon>,
  ) {
    super(conf);
  }

  get dunId(): number {
    return this.conf._id_;
  }

  get next(): Dungeon | undefined {
    return this.floors.get(this.dunId + 1);
  }

  get title(): string {
    return formatStr('第{0}层', this.dunId);
  }

  get levelName(): string {
    return formatStr('等级{0}', this.level);
  }

  /** Seconds. */
  get timeLimit(): number {
    return Math.round(this.conf.time / 1000);
  }

  get maxWave(): number {
    return this.conf.wave;
  }

  get map(): string {
    return `map/${this.mapId}`;
  }

  get npcAmount(): readonly number[] {
    return this.conf.npc_amount;
  }

  get bossRewardId(): readonly string[] {
    return this.conf.boss_reward;
  }

  /** Stamina for an entry or a mop-up. */
  get needTl(): number {
    return this.conf.cost;
  }

  /** Only then can it be mopped up. */
  hasPassBestTimeChal(): boolean {
    return this.bestPassTime > 0 && this.bestPassTime <= this.timeLimit;
  }
}
