/*
 * Shows the end of a stage's run by handing the whole outcome to `presentRun`, with `T_JL` as the
 * price that a run without reward gives back.
 */
import { ResType } from '../../../core/player/res_type';
import { UI_stage_reward_view } from '../../../screen_bindings/reward';
import { resultOf } from './result_flow';
import { presentRun, type RunOutcome } from './run_outcome';

/** The end of a stage's run, or its mop-up. */
export class StageRewardView extends resultOf(UI_stage_reward_view) {
  override async open(outcome: RunOutcome, done?: () => void): Promise<void> {
    await this.begin(done);
    await presentRun(this, this.flow, outcome, ResType.T_JL);
  }
}
