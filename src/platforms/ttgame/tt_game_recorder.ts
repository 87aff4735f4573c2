import { miniGameHost, type RecorderAdapter } from '../../engine/host';
import { Deferred } from '../../framework/async';
import { logError } from '../../framework/callbacks';
import { clock } from '../../framework/clock';
import { singleton } from '../../framework/singleton';
import { TimerService } from '../../framework/timers';

/** The host shares no shorter recording. */
const SHORTEST_MS = 3500;
const LONGEST_SECONDS = 300;

/** Records the screen, and shares the recording as a video. */
export class TTGameRecorder implements RecorderAdapter {
  @singleton static accessor inst: TTGameRecorder;

  readonly isRealTimeRecord = false;
  private readonly recorder = miniGameHost().getGameRecorderManager?.();
  private recording = false;
  /** Null until the host has begun. */
  private startedAt: number | null = null;
  private stopped = new Deferred();
  private videoPath = '';

  constructor() {
    this.recorder?.onStart(() => {
      this.startedAt = clock.now();
    });
    this.recorder?.onStop(({ videoPath }) => {
      this.videoPath = videoPath;
      this.recording = false;
      this.startedAt = null;
      this.stopped.resolve();
    });
  }

  get hasRecordToShare(): boolean {
    return this.videoPath !== '';
  }

  async startRecord(): Promise<boolean> {
    this.videoPath = '';
    if (!this.recorder || this.recording) return false;
    this.recording = true;
    this.recorder.start({ duration: LONGEST_SECONDS });
    return true;
  }

  async stopRecord(): Promise<boolean> {
    if (!this.recording || this.startedAt === null) return false;
    this.recording = false;
    this.stopped = new Deferred();
    const rest = this.startedAt + SHORTEST_MS - clock.now();
    if (rest > 0) await TimerService.inst.waitTime(rest);
    this.recorder?.stop();
    await this.stopped.promise;
    return true;
  }

  /** Does not wait for what the player does. */
  async shareRecord(): Promise<boolean> {
    const { videoPath } = this;
    if (videoPath) miniGameHost().shareAppMessage({ channel: 'video', extra: { videoPath } }).catch(logError);
    return videoPath !== '';
  }
}
