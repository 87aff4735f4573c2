/*
 * Shows the end of a rift floor: this view sets the time and the unlock hint, and `presentRun`
 * does the rest, with the rift ticket as the price. Without a combat result the time reads 0 and
 * the hint stays hidden.
 */
import { formatStr } from '../../../core/misc/values';
import { ResType } from '../../../core/player/res_type';
import { UI_rift_reward_view } from '../../../screen_bindings/reward';
import { resultOf } from './result_flow';
import { presentRun, type RunOutcome } from './run_outcome';

/** The end of a rift floor. */
export class RiftRewardView extends resultOf(UI_rift_reward_view) {
  override async open(outcome: RunOutcome, done?: () => void): Promise<void> {
    await this.begin(done);
    this.m_record.text = formatStr('完成时间：{0}秒', outcome.result?.passTime ?? 0);
    this.m_unlock_hint.visible = outcome.result?.unlockNext === true;
    await presentRun(this, this.flow, outcome, ResType.T_RIFT_TICKET);
  }
}
