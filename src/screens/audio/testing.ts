// Sound without a device, for tests.
import { type AudioClip, AudioService } from '../../engine/audio';
import { outside } from './outside';

/** Shared by all hosts: a manager of an earlier test may still stop a sound of its own. */
let lastId = 0;

/** Counts what the host is asked to play. */
export class FakeHost {
  maxInstances = Number.POSITIVE_INFINITY;
  /** The host refuses every effect. */
  broken = false;
  /** Name and volume of the effects that sound, by instance. */
  readonly effects = new Map<number, { name: string; volume: number }>();
  music = '';
  musicVolume = 0;
  /** How often a track began. */
  tracks = 0;
  paused = false;
  readonly #finished = new Map<number, () => void>();

  playEffect(clip: AudioClip): number {
    if (this.broken || this.effects.size >= this.maxInstances) return -1;
    this.effects.set(++lastId, { name: (clip as unknown as FakeClip).name, volume: 1 });
    return lastId;
  }
  stop(id: number): void {
    this.effects.delete(id);
  }
  setVolume(id: number, volume: number): void {
    const effect = this.effects.get(id);
    if (effect) effect.volume = volume;
  }
  onFinish(id: number, callback: () => void): void {
    this.#finished.set(id, callback);
  }
  playMusic(clip: AudioClip): void {
    this.music = (clip as unknown as FakeClip).name;
    this.tracks++;
  }
  stopMusic(): void {
    this.music = '';
  }
  setMusicVolume(volume: number): void {
    this.musicVolume = volume;
  }
  pauseAll(): void {
    this.paused = true;
  }
  resumeAll(): void {
    this.paused = false;
  }
  stopEffects(): void {
    this.effects.clear();
  }
  uncacheAll(): void {}

  /** Lets every effect come to its end. */
  finishAll(): void {
    for (const id of this.effects.keys()) this.#finished.get(id)?.();
    this.effects.clear();
  }

  /** "name volume" of every effect that sounds. */
  get heard(): string[] {
    return [...this.effects.values()].map(({ name, volume }) => `${name} ${volume}`);
  }
}

interface FakeClip {
  name: string;
  duration: number;
  isValid: boolean;
}

/** Sounds of one second, but for "long"; those whose name begins with "no" are missing, with "bad" do not load. */
export class FakeFiles {
  /** How often each sound was loaded and not released. */
  readonly held = new Map<string, number>();
  readonly loads: string[] = [];

  has = (name: string) => !name.startsWith('no');

  load = async (name: string) => {
    this.loads.push(name);
    if (name.startsWith('bad')) return null;
    this.held.set(name, (this.held.get(name) ?? 0) + 1);
    return { name, duration: name === 'long' ? 70 : 1, isValid: true } as unknown as AudioClip;
  };

  release = (name: string) => {
    this.held.set(name, (this.held.get(name) ?? 0) - 1);
  };
}

/** Puts both in place of the real ones. */
export function fakeSound(): { host: FakeHost; files: FakeFiles } {
  const host = new FakeHost();
  const files = new FakeFiles();
  AudioService.inst = host as unknown as AudioService;
  outside.files = files;
  return { host, files };
}
