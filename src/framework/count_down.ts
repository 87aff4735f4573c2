import { clock, TOLERANCE_MS } from './clock';
import { TimerService } from './timers';

/**
 * Whole seconds that run down to 0. They are read from the clock, so they are right also after a time without frames,
 * as when the page was hidden. No timer stays behind at 0, nor after the owner has been disposed.
 */
export class CountDown {
  private end = 0;

  /** `onTick` gets the seconds left: at the start, then every second, the last time 0. */
  constructor(
    private readonly onTick: (secondsLeft: number) => void,
    private readonly owner?: object,
  ) {}

  get left(): number {
    return Math.max(0, Math.ceil((this.end - clock.now() - TOLERANCE_MS) / 1000));
  }

  /** Takes the place of a count that runs. */
  start(seconds: number): void {
    this.end = clock.now() + 1000 * seconds;
    TimerService.inst.add(1000, -1, this.tick, this.owner);
    this.tick();
  }

  stop(): void {
    TimerService.inst.remove(this.tick, this.owner);
  }

  private readonly tick = (): void => {
    const { left } = this;
    if (left === 0) this.stop();
    this.onTick(left);
  };
}
