import { type HostAnswer, miniGameHost, type RewardedVideo } from '../../../engine/host';
import { Deferred } from '../../../framework/async';
import { build } from '../../../framework/build';
import { Logger } from '../../../framework/logger';
import { DEFAULT_BG_MUSIC } from '../../../screens/audio/consts';
import { SoundMgr } from '../../../screens/audio/sound_mgr';

export const NOT_READY = '视频广告还未准备好，请稍后再试';

export type ErrorTexts = Readonly<Record<number, string | undefined>>;

/** By the codes that all hosts have. */
export const videoErrors: ErrorTexts = {
  1000: '后端接口调用失败',
  1001: '参数错误',
  1002: '广告单元无效',
  1003: '内部错误',
  1004: '无合适的广告',
  1005: '广告组件审核中',
  1006: '广告组件被驳回',
  1007: '广告组件被封禁',
  1008: '广告单元已关闭',
};

/** The one unit that serves every placement. */
export function adUnitId(): string {
  return build.adverts[build.miniGameType]?.adUnitId ?? '';
}

/** The music is silent while a video is shown, and comes back in every ending. */
export async function withoutMusic<T>(show: () => Promise<T>): Promise<T> {
  SoundMgr.inst.stopBgMusic(false);
  try {
    return await show();
  } finally {
    SoundMgr.inst.playBgMusic(DEFAULT_BG_MUSIC);
  }
}

/** The rewarded video of a mini-game host, and what is known of it. */
export class VideoUnit {
  private readonly video: RewardedVideo;
  private ready = false;
  private needsReload = false;
  private lastError = -1;
  private watch: Deferred<boolean> | null = null;

  /** Old hosts do not tell how a video has ended (`tellsEnding`): there every one counts as watched. */
  constructor(tellsEnding = true) {
    this.video = miniGameHost().createRewardedVideoAd({ adUnitId: adUnitId() });
    this.video.onLoad(() => {
      this.ready = true;
      this.needsReload = false;
    });
    this.video.onError(({ errCode }) => {
      Logger.warn('Rewarded video, error', errCode);
      this.lastError = errCode;
      this.ready = false;
      this.needsReload = true;
    });
    this.video.onClose(result => this.watch?.resolve(!tellsEnding || result?.isEnded === true));
  }

  /** False when the host has no video. */
  async load(): Promise<boolean> {
    this.ready = false;
    this.needsReload = false;
    try {
      await this.video.load();
      return true;
    } catch {
      this.needsReload = true;
      return false;
    }
  }

  /** Asks for a new video when the last one has failed. */
  readiness(texts: ErrorTexts): HostAnswer {
    if (this.needsReload) void this.load();
    return { success: this.ready, reason: this.ready ? '' : (texts[this.lastError] ?? NOT_READY) };
  }

  /** Ends when the video is closed: true when it was watched to its end. Null when the host cannot show it. */
  async show(): Promise<boolean | null> {
    const watch = new Deferred<boolean>();
    this.watch = watch;
    try {
      await this.video.show();
      return await watch.promise;
    } catch (error) {
      Logger.warn('The video is not shown', error);
      return null;
    } finally {
      this.watch = null;
    }
  }
}
