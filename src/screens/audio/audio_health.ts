import { Logger } from '../../framework/logger';

const MAX_CONSECUTIVE_FAILURES = 5;
const MAX_FAILURE_RATE = 0.3;
/** Before the rate says anything. */
const MIN_PLAYS = 10;

/** Judges by the plays that fail whether the host's sound still works. */
export class AudioHealth {
  isEngineHealthy = true;
  private consecutiveFailures = 0;
  private totalPlays = 0;
  private totalFailures = 0;

  recordPlaySuccess(): void {
    this.totalPlays++;
    this.consecutiveFailures = 0;
  }

  recordPlayFailure(): void {
    this.totalFailures++;
    this.consecutiveFailures++;
    if (this.consecutiveFailures >= MAX_CONSECUTIVE_FAILURES) this.isEngineHealthy = false;
  }

  /** The regular verdict. Few failures since the last one are forgiven. */
  check(): boolean {
    const rate = this.totalFailures / this.totalPlays;
    if (this.totalPlays > MIN_PLAYS && rate > MAX_FAILURE_RATE) {
      Logger.warn(`[AudioManager] High failure rate: ${(rate * 100).toFixed(1)}%`);
      this.isEngineHealthy = false;
    } else if (this.consecutiveFailures >= MAX_CONSECUTIVE_FAILURES) {
      Logger.warn(`[AudioManager] Too many consecutive failures: ${this.consecutiveFailures}`);
    } else {
      this.consecutiveFailures = 0;
    }
    return this.isEngineHealthy;
  }

  reset(): void {
    this.isEngineHealthy = true;
    this.consecutiveFailures = 0;
    this.totalPlays = 0;
    this.totalFailures = 0;
  }
}
