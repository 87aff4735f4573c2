/*
 * Turns the server's messages about one tavern task into observable progress and state, and keeps
 * the task's red dot in step. Texts and rewards come from the tavern_quest table by id.
 */
import { Data } from '../../../core/config/data';
import { formatStr } from '../../../core/misc/values';
import { ObservableModel, observable } from '../../../framework/model';
import type { CampTask } from '../../../messages/camp_pb';
import { HintMgr } from '../../../screens/hint/hint_mgr';
import { HintType } from '../../../screens/hint/hint_type';

/**
 * The numbers double as page indexes of the task cell's controller, so their order matters.
 */
export enum TaskSt {
  UNFINISHED = 0,
  /** Its reward waits. */
  FINISHED = 1,
  REWARDED = 2,
}

/** One task of the tavern. */
export class Task extends ObservableModel {
  /** Progress and target. */
  @observable accessor cnt = 0;
  max = 0;
  @observable accessor st = TaskSt.UNFINISHED;

  constructor(readonly id: number) {
    super();
  }

  update({ Cnt, Max, RwdCnt, RwdMax }: CampTask): void {
    // Set before cnt because it is not observable itself: whoever is told of a new cnt reads max
    // along with it.
    this.max = Max;
    this.cnt = Cnt;
    // Claimed rewards outrank progress: 5 of 5 with RwdCnt 1 of RwdMax 1 is REWARDED, with RwdCnt
    // 0 it is FINISHED.
    if (RwdCnt >= RwdMax) this.st = TaskSt.REWARDED;
    else this.st = Cnt >= Max ? TaskSt.FINISHED : TaskSt.UNFINISHED;
    HintMgr.inst.setHint(this.hintType, this.st === TaskSt.FINISHED ? 1 : 0);
  }

  get hintType(): number {
    return HintType.HtCampTaskBase + this.id;
  }

  get desc(): string {
    return formatStr(Data.tavern_quest.get(this.id)?.desc ?? '', this.max);
  }

  /** As reward strings. */
  get rewards(): readonly string[] {
    return Data.tavern_quest.get(this.id)?.reward ?? [];
  }
}
