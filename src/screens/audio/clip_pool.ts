import type { AudioClip } from '../../engine/audio';
import { clock } from '../../framework/clock';
import { Logger } from '../../framework/logger';
import { outside } from './outside';

/** A clip is reckoned as 16-bit samples of one channel. */
const MEGABYTES_PER_SECOND = 88_200 / 1024 / 1024;
const MAX_CLIP_MB = 5;
const WARN_MB = 40;
const MAX_MB = 50;
const MAX_CLIPS = 50;
/** So few clips are left alone while sounds play. */
const FEW_CLIPS = 40;
const IDLE_MS = 30_000;

export class PooledClip {
  /** How many plays and tracks hold it. */
  users = 0;
  lastUsedTime = 0;
  /** It stays however long nobody uses it. */
  kept = false;

  constructor(
    readonly name: string,
    readonly clip: AudioClip,
  ) {}

  get megabytes(): number {
    return this.clip.duration * MEGABYTES_PER_SECOND;
  }
}

/** Keeps sounds that were used, so that they need not be loaded again. */
export class ClipPool {
  private readonly clips = new Map<string, PooledClip>();

  /** The clip, to be given back after use; null when it cannot be had. */
  async take(name: string): Promise<PooledClip | null> {
    const clip = this.clips.get(name) ?? (await this.load(name));
    if (!clip) return null;
    clip.users++;
    clip.lastUsedTime = clock.now();
    return clip;
  }

  giveBack(clip: PooledClip): void {
    clip.users--;
    this.releaseUnused(clip);
  }

  /** Lets go of clips that have been idle for long, but never of more than half of all. */
  cleanUp(): void {
    const size = this.clips.size;
    const passing = [...this.clips.values()].filter(clip => !clip.kept);
    if (size < FEW_CLIPS && passing.some(clip => clip.users > 0)) return;
    const idle = passing
      .filter(clip => clip.users === 0 && clock.now() - clip.lastUsedTime > IDLE_MS)
      .sort((a, b) => a.lastUsedTime - b.lastUsedTime)
      .slice(0, Math.ceil(size / 2));
    for (const clip of idle) this.drop(clip);
    if (idle.length > 0) {
      Logger.log(`[AudioManager] Smart cleanup: ${idle.length}/${size} sounds removed`);
    }
  }

  /** Forgets all clips. Those that are in use end with their last user. */
  clear(): void {
    for (const clip of [...this.clips.values()]) this.drop(clip);
  }

  private async load(name: string): Promise<PooledClip | null> {
    const loaded = await outside.files.load(name);
    if (!loaded) return null;
    // Two may have asked for it at the same time.
    const known = this.clips.get(name);
    if (known || !loaded.isValid) {
      outside.files.release(name);
      return known ?? null;
    }
    const clip = new PooledClip(name, loaded);
    if (clip.megabytes <= MAX_CLIP_MB) this.add(clip);
    else Logger.warn(`[AudioManager] ${name} is too large to be kept: ${clip.megabytes.toFixed(2)}MB`);
    return clip;
  }

  private add(clip: PooledClip): void {
    clip.lastUsedTime = clock.now();
    this.clips.set(clip.name, clip);
    const used = [...this.clips.values()].reduce((sum, { megabytes }) => sum + megabytes, 0);
    if (used > WARN_MB) {
      Logger.warn(`[AudioManager] Memory usage high: ${used.toFixed(2)}MB / ${MAX_MB}MB`);
    }
    if (used > MAX_MB || this.clips.size > MAX_CLIPS) this.cleanUp();
  }

  private drop(clip: PooledClip): void {
    this.clips.delete(clip.name);
    this.releaseUnused(clip);
  }

  private releaseUnused(clip: PooledClip): void {
    if (clip.users === 0 && this.clips.get(clip.name) !== clip) outside.files.release(clip.name);
  }
}
