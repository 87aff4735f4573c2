import { AudioService } from '../../engine/audio';
import { lifecycle } from '../../engine/lifecycle';
import { clock } from '../../framework/clock';
import { DeviceInfo } from '../../framework/device';
import { Logger } from '../../framework/logger';
import { singleton } from '../../framework/singleton';
import { TimerService } from '../../framework/timers';
import { AudioHealth } from './audio_health';
import { ClipPool, type PooledClip } from './clip_pool';
import { MusicPlayer } from './music_player';
import { outside } from './outside';

export interface SoundRequest {
  readonly name: string;
  /** 0 to 1, before the player's own level. */
  readonly volume: number;
  /** For so long, in ms, the same sound is not begun again. */
  readonly throttle: number;
}

const HEALTH_CHECK_MS = 2000;
/** Android needs this long to give up and to bring back its sound when the game is put aside or taken up. */
const ANDROID_DELAY_MS = 1000;
const ANDROID_INSTANCES = 24;
/** Until a sound that could not be loaded is tried again. */
const RELOAD_MS = 30_000;
const WARM_UP_SOUND = 'click';
const WARM_UP_MS = 10;
/** Sounds that were asked for while the game was put aside: how many of them are made up for, and until when. */
const MAX_LATE = 8;
const MAX_LATE_MS = 2000;

/** Plays sounds and music through the host, and brings its sound back when that has stopped working. */
export class AudioManager {
  @singleton static accessor instance: AudioManager;

  private readonly health = new AudioHealth();
  private readonly clips = new ClipPool();
  private readonly music = new MusicPlayer(this.clips);
  private soundFactor = 1;
  /** By the host's instance. */
  private readonly playing = new Map<number, { readonly clip: PooledClip; readonly volume: number }>();
  private readonly throttleTimes = new Map<string, number>();
  /** Sounds that are being loaded or begun. */
  private readonly starting = new Set<string>();
  private readonly missing = new Set<string>();
  private late: { readonly request: SoundRequest; readonly time: number }[] = [];

  constructor() {
    TimerService.inst.add(HEALTH_CHECK_MS, -1, this.checkHealth, this);
    lifecycle.onHide(this.onHide, this);
    lifecycle.onShow(this.onShow, this);
    if (lifecycle.hidden) this.pauseAllSounds();
    if (!DeviceInfo.isAndroid) return;
    AudioService.inst.maxInstances = ANDROID_INSTANCES;
    void this.warmUp();
  }

  /** Factors from 0 to 1, for what plays and what will. */
  setVolumeControl({ sound, music }: { sound?: number; music?: number }): void {
    if (music !== undefined) this.music.setFactor(music);
    if (sound === undefined) return;
    this.soundFactor = sound;
    for (const [id, { volume }] of this.playing) AudioService.inst.setVolume(id, volume * sound);
  }

  /** Never rejects; a sound that cannot be played is logged. */
  async playSound(request: SoundRequest): Promise<void> {
    const { name } = request;
    if (!this.exists(name) || this.isThrottled(request) || this.starting.has(name)) return;
    this.starting.add(name);
    try {
      await this.play(request);
    } catch (error) {
      Logger.error(`[AudioManager] Error playing sound: ${name}`, error);
      this.health.recordPlayFailure();
    } finally {
      this.starting.delete(name);
    }
  }

  playMusic(name: string, volume: number): Promise<void> {
    return this.music.play(name, volume);
  }

  stopMusic(fadeMs = 0): void {
    this.music.stop(fadeMs);
  }

  pauseAllSounds(): void {
    AudioService.inst.pauseAll();
  }

  resumeAllSounds(): void {
    AudioService.inst.resumeAll();
  }

  /** Tables may name sounds that there are not: no reason to doubt the host. */
  private exists(name: string): boolean {
    if (outside.files.has(name)) return true;
    if (!this.missing.has(name)) Logger.warn(`[AudioManager] There is no sound "${name}"`);
    this.missing.add(name);
    return false;
  }

  private isThrottled({ name, throttle }: SoundRequest): boolean {
    const now = clock.now();
    const last = this.throttleTimes.get(name);
    if (last !== undefined && now - last < throttle) return true;
    this.throttleTimes.set(name, now);
    return false;
  }

  private async play(request: SoundRequest): Promise<void> {
    const { name, volume } = request;
    if (lifecycle.hidden) {
      this.late = [...this.late, { request, time: clock.now() }].slice(-MAX_LATE);
      return;
    }
    if (!this.health.isEngineHealthy) throw new Error('the audio engine is unhealthy');
    const clip = await this.clips.take(name);
    if (clip) this.start(clip, volume);
    // A file that does not come is no fault of the host's sound.
    else this.throttleTimes.set(name, clock.now() + RELOAD_MS);
  }

  private start(clip: PooledClip, volume: number): void {
    const service = AudioService.inst;
    const id = service.playEffect(clip.clip);
    if (id < 0) {
      this.clips.giveBack(clip);
      // The host may simply have enough to play.
      if (this.playing.size >= service.maxInstances) return;
      throw new Error('the host refuses it');
    }
    service.setVolume(id, volume * this.soundFactor);
    service.onFinish(id, () => this.forget(id));
    this.playing.set(id, { clip, volume });
    this.health.recordPlaySuccess();
  }

  private forget(id: number): void {
    const sound = this.playing.get(id);
    if (!sound) return;
    this.playing.delete(id);
    this.clips.giveBack(sound.clip);
  }

  private checkHealth(): void {
    if (!this.health.check()) this.recover();
  }

  /** Begins anew with everything but the music. While the game is put aside nothing can be told or heard. */
  private recover(): void {
    if (lifecycle.hidden) return;
    Logger.log('[AudioManager] Starting audio engine recovery');
    AudioService.inst.stopEffects();
    AudioService.inst.uncacheAll();
    for (const id of [...this.playing.keys()]) this.forget(id);
    this.clips.clear();
    this.throttleTimes.clear();
    this.health.reset();
    void this.warmUp();
    this.playLate();
  }

  /** Lets the host play something unheard, so that the first sound of a button comes in time. */
  private async warmUp(): Promise<void> {
    const clip = await this.clips.take(WARM_UP_SOUND);
    if (!clip) return;
    clip.kept = true;
    const id = AudioService.inst.playEffect(clip.clip);
    AudioService.inst.setVolume(id, 0);
    setTimeout(() => {
      AudioService.inst.stop(id);
      this.clips.giveBack(clip);
    }, WARM_UP_MS);
  }

  private playLate(): void {
    const { late } = this;
    this.late = [];
    for (const { request, time } of late) {
      if (clock.now() - time <= MAX_LATE_MS) void this.playSound(request);
    }
  }

  private onHide(): void {
    this.pauseAllSounds();
    if (DeviceInfo.isAndroid) TimerService.inst.add(ANDROID_DELAY_MS, 1, this.freeMemory, this);
  }

  private onShow(): void {
    this.resumeAllSounds();
    if (DeviceInfo.isAndroid) TimerService.inst.add(ANDROID_DELAY_MS, 1, this.recover, this);
  }

  private freeMemory(): void {
    AudioService.inst.uncacheAll();
  }
}
