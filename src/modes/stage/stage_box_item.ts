/*
 * Combines the reward and time of one star, read from the stage's row, with the server's word on
 * whether it is passed and taken. Both flags start false, so nothing can be claimed until a record
 * arrives.
 */
import type { WorldConfigRow } from '../../core/config/rows';
import { ObservableModel, observable } from '../../framework/model';
import type { StageRwdItem } from '../../messages/stage_pb';
import { RewardCenter } from '../reward/reward_center';
import type { RewardItem } from '../reward/reward_item';

/** The reward for passing a stage within a time. */
export class StageBoxItem extends ObservableModel {
  @observable accessor passed = false;
  @observable accessor rewarded = false;

  constructor(
    private readonly row: WorldConfigRow,
    readonly star: number,
  ) {
    super();
  }

  get stageId(): number {
    return this.row._id_;
  }

  get standardSec(): number {
    // Star 2 reads `time2`; a missing time counts as 0.
    return this.row[`time${this.star}`] ?? 0;
  }

  get rewardItems(): RewardItem[] {
    return RewardCenter.inst.rewardList2RewardItems(this.row[`rwd${this.star}`], false, false);
  }

  get claimable(): boolean {
    return this.passed && !this.rewarded;
  }

  updateWithProto({ Rwd, Passed }: StageRwdItem): void {
    // Set before `passed`: the other way round, a box already taken could look claimable between
    // the two lines.
    this.rewarded = Rwd;
    this.passed = Passed;
  }
}
