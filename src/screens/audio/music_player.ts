import { AudioService } from '../../engine/audio';
import { ResourceLoader } from '../../engine/loader';
import { Logger } from '../../framework/logger';
import { TimerService } from '../../framework/timers';
import { type Tweening, tweenValue } from '../../framework/tweens';
import type { ClipPool, PooledClip } from './clip_pool';

/** For so long a track lets other files come first. */
const MAX_WAIT_MS = 10_000;

/** Plays the one background track. */
export class MusicPlayer {
  /** The track that plays or is being loaded. */
  private name = '';
  /** Null while it is being loaded. */
  private clip: PooledClip | null = null;
  private volume = 1;
  private factor = 1;
  private fade: Tweening | null = null;
  /** A track that arrives after a newer request, or after a stop, does not start. */
  private request = 0;

  constructor(private readonly clips: ClipPool) {}

  setFactor(factor: number): void {
    this.factor = factor;
    this.applyVolume();
  }

  /** Changes the track. The one that plays goes on when it is asked for again, at the new volume. */
  async play(name: string, volume: number): Promise<void> {
    if (name === this.name) {
      this.volume = volume;
      this.applyVolume();
      return;
    }
    this.stop();
    this.name = name;
    this.volume = volume;
    const request = this.request;
    // Tracks are large, and nobody waits for them. But a file that hangs must not silence them.
    await Promise.race([ResourceLoader.inst.waitIdle(), TimerService.inst.waitTime(MAX_WAIT_MS)]);
    const clip = request === this.request ? await this.clips.take(name) : null;
    if (request === this.request) this.start(clip);
    else if (clip) this.clips.giveBack(clip);
  }

  stop(fadeMs = 0): void {
    this.request++;
    const { clip } = this;
    this.name = '';
    this.clip = null;
    if (clip) this.clips.giveBack(clip);
    if (fadeMs === 0) this.silence();
    else if (clip) this.fadeOut(fadeMs);
  }

  private start(clip: PooledClip | null): void {
    if (!clip) {
      Logger.error(`[AudioManager] Failed to load music: ${this.name}`);
      this.name = '';
      return;
    }
    clip.kept = true;
    this.clip = clip;
    AudioService.inst.playMusic(clip.clip);
    this.applyVolume();
  }

  private applyVolume(): void {
    if (this.clip) AudioService.inst.setMusicVolume(this.volume * this.factor);
  }

  private silence(): void {
    this.fade?.stop();
    AudioService.inst.stopMusic();
  }

  private fadeOut(ms: number): void {
    const from = this.volume * this.factor;
    const fade = tweenValue(from, 0, ms, 'linear', volume => AudioService.inst.setMusicVolume(volume));
    this.fade = fade;
    void fade.done.then(ended => {
      if (ended) AudioService.inst.stopMusic();
    });
  }
}
