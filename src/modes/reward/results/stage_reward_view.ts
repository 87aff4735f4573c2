import { ResType } from '../../../core/player/res_type';
import { UI_stage_reward_view } from '../../../screen_bindings/reward';
import { ResultFlow } from './result_flow';
import { presentRun, type RunOutcome } from './run_outcome';

/** The end of a stage's run, or its mop-up. */
export class StageRewardView extends UI_stage_reward_view {
  private readonly flow = new ResultFlow(this);

  override async open(outcome: RunOutcome, done?: () => void): Promise<void> {
    this.flow.begin(done);
    await super.open();
    await presentRun(this, this.flow, outcome, ResType.T_JL);
  }

  override async close(): Promise<void> {
    await this.flow.end();
    await super.close();
  }
}
