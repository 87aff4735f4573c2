import { TimerService } from '../../../framework/timers';
import type { ProgressBar } from '../../../kit/controls/progress_bar';

/** Changes that come within this time make one movement. */
const GATHER_MS = 50;
const LONG_SECONDS = 0.3;

/** Moves a bar after a value that changes many times a second. */
export class LaggingBar {
  private wanted = -1;
  private waiting = false;

  /** A change of more than `large` takes its time; any other `shortSeconds`. */
  constructor(
    private readonly bar: ProgressBar,
    private readonly large: number,
    private readonly shortSeconds: number,
  ) {}

  moveTo(value: number): void {
    if (value === this.wanted) return;
    this.wanted = value;
    // The wait does not begin anew, or the bar would stand still under a hail of blows.
    if (!this.waiting) TimerService.inst.add(GATHER_MS, 1, this.move, this.bar);
    this.waiting = true;
  }

  set(value: number, max: number): void {
    this.wanted = value;
    this.bar.max = max;
    this.bar.value = value;
  }

  private readonly move = (): void => {
    const { bar, wanted } = this;
    this.waiting = false;
    bar.tweenValue(wanted, Math.abs(bar.value - wanted) > this.large ? LONG_SECONDS : this.shortSeconds);
  };
}
