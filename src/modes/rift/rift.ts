import type { RiftConfigRow } from '../../core/config/rows';
import { LadderStep } from '../battleground';

const DEFAULT_PROGRESS = 200;

/** One floor of the rift: monsters until the progress is full, then the boss. */
export class Rift extends LadderStep<RiftConfigRow> {
  readonly riftId = this.conf._id_;

  /** The progress that calls the boss. */
  get maxProgress(): number {
    return this.conf.pro || DEFAULT_PROGRESS;
  }

  /** Seconds. */
  get timeLimit(): number {
    return this.conf.time;
  }
}
