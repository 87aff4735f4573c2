import { TimerService } from '../../framework/timers';

const TICK_MS = 100;

/** Nobody tells how far a package has come: this percentage grows at a guess while it loads. */
export class FakeProgress {
  private percent = 0;

  constructor(private readonly show: (percent: number) => void) {}

  /** From 0, also when it runs already. */
  start(): void {
    this.percent = 0;
    TimerService.inst.add(TICK_MS, -1, this.grow, this);
  }

  stop(): void {
    TimerService.inst.remove(this.grow, this);
  }

  private grow(): void {
    this.percent = Math.min(100, this.percent + 1 + 5 * Math.random());
    this.show(this.percent);
  }
}
