import { Data } from '../../core/config/data';
import { ObservableModel, observable } from '../../framework/model';
import type { StageData } from '../../messages/stage_pb';
import { Stage } from './stage';

/** How far the player's role has come on the road through the world. */
export class StageMgr extends ObservableModel {
  /** The stage of the last battle. */
  curStageId = 0;
  /** The stage that the home screen shows; the player may look at others than the present one. */
  @observable accessor showStageId = 0;
  /** Functions open with it. It is 1 already when nothing is passed. */
  @observable accessor maxPassedStageId = 1;
  @observable accessor maxUnlockStageId = 0;
  private readonly stages = new Map<number, Stage>();

  constructor() {
    super();
    for (const id of Data.world_config.keys) this.stages.set(id, new Stage(id, this.stages.get(id - 1)));
  }

  /** What the server tells of some stages, or of all. */
  update({ CurStageId, Stages, StStats }: StageData): void {
    for (const { StageId, Passed } of Stages) {
      const stage = this.stages.get(StageId);
      if (stage) stage.passed = Passed;
    }
    for (const { StId, TotalPassCnt } of StStats) {
      const stage = this.stages.get(StId);
      if (stage) stage.svrTotalPassCnt = TotalPassCnt;
    }
    this.curStageId = CurStageId;
    const unlocked = [...this.stages.values()].filter(stage => stage.isUnlock());
    const last = Math.max(0, ...unlocked.map(({ stageId }) => stageId));
    this.maxPassedStageId = Math.max(last - 1, 1);
    this.maxUnlockStageId = last;
    this.showStageId ||= CurStageId;
  }

  getStage(id: number): Stage | undefined {
    return this.stages.get(id);
  }
}
