import { Data } from '../../core/config/data';
import type { AdventureConfigRow } from '../../core/config/rows';
import { observable } from '../../framework/model';
import { type AdvDunData, AdventureType, type AdvGoldData } from '../../messages/adventure_pb';
import { HintMgr } from '../../screens/hint/hint_mgr';
import { HintType } from '../../screens/hint/hint_type';
import { Battleground, type StrengthRow } from '../battleground';
import { DunBuff } from './dun_buff';

/** A side mode with so many attempts a day. */
export abstract class AdvBase extends Battleground<AdventureConfigRow> {
  abstract readonly type: AdventureType;
  @observable accessor restCnt = 0;
  maxCnt = 0;

  protected get strengthRow(): StrengthRow | undefined {
    return Data.difficulty_config.get(this.difficulty);
  }

  get wave(): number {
    return this.conf.eventCnt;
  }

  protected updateRun({ RestCnt, MaxCnt, MapData }: AdvGoldData | AdvDunData, hint: HintType): void {
    this.updateMap(MapData);
    this.maxCnt = MaxCnt;
    this.restCnt = RestCnt;
    HintMgr.inst.setHint(hint, RestCnt);
  }
}

/** Wave after wave of goblins that drop gold. */
export class AdvGold extends AdvBase {
  readonly type = AdventureType.Gold;
  /** Gathered in this run. */
  @observable accessor cumuGold = 0;
  /** Once cleared, it can be mopped up. */
  passed = false;

  update(record: AdvGoldData): void {
    this.cumuGold = record.CumuGold;
    this.passed = record.Passed;
    this.updateRun(record, HintType.HtAdvGoldCnt);
  }
}

/** A run for gem energy at a difficulty of the player's choice, with a buff to pick after each wave. */
export class AdvDun extends AdvBase {
  readonly type = AdventureType.Dungeon;
  /** Gathered in this run. */
  @observable accessor cumuEng = 0;
  buffs: readonly DunBuff[] = [];
  @observable accessor buffCnt = 0;
  /** What the next pick offers; none when there is no pick. */
  @observable accessor buffOpts: readonly DunBuff[] = [];
  private readonly passedDifficulties = new Set<number>();

  override get titleWithId(): string {
    return `${this.title}.${difficultyName(this.difficulty)}`;
  }

  /** Only then can it be mopped up. */
  isPassed(difficulty: number): boolean {
    return this.passedDifficulties.has(difficulty);
  }

  update(record: AdvDunData): void {
    this.difficulty = record.LastDifficulty;
    this.cumuEng = record.CumuEng;
    this.buffs = DunBuff.readAll(record.Rogue?.Buffs);
    this.buffOpts = DunBuff.readAll(record.Rogue?.NextOpts);
    this.buffCnt = this.buffs.length;
    for (const { Difficulty, Passed } of record.Difficulties) {
      if (Passed && Data.adventure_dungeon_diffculty.get(Difficulty)) this.passedDifficulties.add(Difficulty);
      else this.passedDifficulties.delete(Difficulty);
    }
    this.updateRun(record, HintType.HtAdvDunCnt);
  }
}

export function difficultyName(difficulty: number): string {
  return Data.difficulty_config.get(difficulty)?.name ?? String(difficulty);
}
