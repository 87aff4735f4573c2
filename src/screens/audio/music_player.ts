import { AudioService } from '../../engine/audio';
import { Logger } from '../../framework/logger';
import { type Tweening, tweenValue } from '../../framework/tweens';
import type { ClipPool, PooledClip } from './clip_pool';

/** Plays the one background track. */
export class MusicPlayer {
  private track: { readonly clip: PooledClip; readonly volume: number } | null = null;
  private fade: Tweening | null = null;
  private factor = 1;
  /** A track that arrives after a newer request, or after a stop, does not start. */
  private request = 0;

  constructor(private readonly clips: ClipPool) {}

  setFactor(factor: number): void {
    this.factor = factor;
    if (this.track) AudioService.inst.setMusicVolume(this.track.volume * factor);
  }

  /** Changes the track. The one that plays goes on when it is asked for again. */
  async play(name: string, volume: number): Promise<void> {
    if (this.track?.clip.name === name) return;
    this.stop();
    const request = this.request;
    const clip = await this.clips.take(name);
    if (!clip) {
      Logger.error(`[AudioManager] Failed to load music: ${name}`);
    } else if (request !== this.request) {
      this.clips.giveBack(clip);
    } else {
      this.start(clip, volume);
    }
  }

  stop(fadeMs = 0): void {
    this.request++;
    const { track } = this;
    this.track = null;
    if (track) this.clips.giveBack(track.clip);
    if (fadeMs === 0) this.silence();
    else if (track) this.fadeOut(track.volume * this.factor, fadeMs);
  }

  private start(clip: PooledClip, volume: number): void {
    clip.kept = true;
    this.track = { clip, volume };
    AudioService.inst.playMusic(clip.clip);
    AudioService.inst.setMusicVolume(volume * this.factor);
  }

  private silence(): void {
    this.fade?.stop();
    AudioService.inst.stopMusic();
  }

  private fadeOut(from: number, ms: number): void {
    const fade = tweenValue(from, 0, ms, 'linear', volume => AudioService.inst.setMusicVolume(volume));
    this.fade = fade;
    void fade.done.then(ended => {
      if (ended) AudioService.inst.stopMusic();
    });
  }
}
