import { GlobalConfig } from '../../core/config/global_config';
import { ShareActId } from '../../core/define';
import {
  type GameRecorder,
  miniGameHost,
  type RecorderAdapter,
  type RecorderShareButton,
} from '../../engine/host';
import { clock } from '../../framework/clock';
import { Logger } from '../../framework/logger';
import { singleton } from '../../framework/singleton';
import { TimerService } from '../../framework/timers';
import { TipToaster } from '../../framework/tips';
import { MiniGameMgr, type Rectangle } from '../minigame/mini_game_mgr';

/** Milliseconds from the start of the recording. */
type Range = [start: number, end: number];

const STOP_PATIENCE_MS = 5000;
const FIRST_MINUTE: Range = [0, 60_000];
const BUTTON_PLACE: Rectangle = { x: 0, y: 0, width: 250, height: 100 };

/** The host takes whole seconds, and no ranges that touch. */
function timeRangesOf(clips: readonly Range[]): Range[] {
  const ranges: Range[] = [];
  for (const [from, to] of clips) {
    const start = Math.floor(from / 1000) * 1000;
    const end = Math.ceil(to / 1000) * 1000;
    const last = ranges.at(-1);
    if (last && start <= last[1]) last[1] = end;
    else ranges.push([start, end]);
  }
  return ranges.length > 0 ? ranges : [FIRST_MINUTE];
}

/** Records the screen. The player shares the recording, or its key moments, with a button of the host's own. */
export class WXRecorder implements RecorderAdapter {
  @singleton static accessor inst: WXRecorder;

  /** Whether key moments are marked. */
  isRealTimeRecord = false;
  hasRecordToShare = false;
  /** Held while it records. */
  private recorder: GameRecorder | null = null;
  private button: RecorderShareButton | null = null;
  private startedAt = -1;
  private clips: Range[] = [];
  private stamps: number[] = [];

  async startRecord(): Promise<boolean> {
    if (this.recorder) return false;
    try {
      this.recorder = miniGameHost().getGameRecorder?.() ?? null;
      if (!this.recorder) throw new Error('The host has no recorder');
      this.recorder.on('stop', this.onStopped);
      await this.recorder.start({ fps: GlobalConfig.inst.fps, duration: 600, bitrate: 1000, gop: 12 });
    } catch (error) {
      Logger.warn(error);
      this.recorder = null;
      TipToaster.inst.tip('当前微信版本暂不支持录制');
      return false;
    }
    this.hasRecordToShare = false;
    this.startedAt = clock.now();
    this.clips = [];
    return true;
  }

  private readonly onStopped = (): void => {
    this.hasRecordToShare = true;
  };

  /** Marks the beginning or the end of a key moment. */
  recordKeyTimeStamp(): void {
    if (this.recorder && this.isRealTimeRecord) this.stamps.push(clock.now() - this.startedAt);
  }

  /** Keeps the key moment, if it has exactly its two marks. */
  flushTimeRange(): void {
    if (!this.recorder || !this.isRealTimeRecord) return;
    const stamps = this.stamps.splice(0);
    if (stamps.length === 2) this.clips.push([stamps[0], stamps[1]]);
  }

  async stopRecord(): Promise<boolean> {
    const { recorder } = this;
    this.isRealTimeRecord = false;
    if (!recorder) return false;
    await Promise.race([recorder.stop().catch(Logger.warn), TimerService.inst.waitTime(STOP_PATIENCE_MS)]);
    this.recorder = null;
    this.hasRecordToShare = true;
    return true;
  }

  /** The button does the sharing. */
  async shareRecord(): Promise<boolean> {
    return true;
  }

  /** `callback` hears of a tap on the button, and of its hiding. */
  showShareButton(show: boolean, place?: Rectangle, callback?: (done: boolean) => void): void {
    if (!show) {
      this.button?.hide();
      callback?.(true);
      return;
    }
    const { x, y, width, height } = MiniGameMgr.inst.calcWechatDeviceRect(place ?? BUTTON_PLACE);
    const style = { left: x, top: y, width, height };
    const timeRange = timeRangesOf(this.clips.splice(0));
    if (this.button) {
      this.button.share.timeRange = timeRange;
      Object.assign(this.button.style, style);
    } else {
      this.button = createButton(style, timeRange);
      this.button?.onTap(() => callback?.(true));
    }
    this.button?.show();
    this.hasRecordToShare = false;
  }
}

function createButton(style: object, timeRange: Range[]): RecorderShareButton | null {
  const share = {
    query: `${MiniGameMgr.inst.getBaseWXShareQuery()}&act=${ShareActId.VIDEO}`,
    timeRange,
    title: { template: 'default.score', data: { score: 666 } },
    button: { template: 'enter' },
  };
  const options = { style, text: '分享', image: 'wx_res/shareBtn.png', share };
  return miniGameHost().createGameRecorderShareButton?.(options) ?? null;
}
