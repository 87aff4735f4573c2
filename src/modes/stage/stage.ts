/*
 * Joins a stage's config row with what the server records of it. The three star boxes are made
 * together with the stage, and later records update them in place, whether they come with the
 * whole stage or alone.
 */
import type { WorldConfigRow } from '../../core/config/rows';
import type { StageItem, StageRwdItem } from '../../messages/stage_pb';
import { LadderStep } from '../battleground';
import { StageBoxItem } from './stage_box_item';

/** One step of the road through the world. */
export class Stage extends LadderStep<WorldConfigRow> {
  readonly stageId = this.conf._id_;
  readonly boxes: readonly StageBoxItem[] = [1, 2, 3].map(star => new StageBoxItem(this.conf, star));
  /** How many players have passed it. */
  svrTotalPassCnt = 0;

  override get titleWithId(): string {
    return `${this.stageId}.${this.title}`;
  }

  override get tlCost(): number {
    // A row whose key is 0 or missing still costs 1.
    return this.conf.key || 1;
  }

  get hasClaimableBox(): boolean {
    return this.boxes.some(box => box.claimable);
  }

  getStarRwdItem(star: number): StageBoxItem | undefined {
    // Stars count from 1, so star 3 is at index 2; a star outside 1 to 3 gives undefined, and its
    // record is dropped.
    return this.boxes[star - 1];
  }

  override update(record: StageItem): void {
    super.update(record);
    for (const box of record.RwdItems) this.updateStarReward(box);
  }

  updateStarReward(record: StageRwdItem): void {
    this.getStarRwdItem(record.Star)?.updateWithProto(record);
  }
}
