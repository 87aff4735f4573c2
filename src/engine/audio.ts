import { callSafely, logError } from '../framework/callbacks';
import { Logger } from '../framework/logger';
import { singleton } from '../framework/singleton';

/** A sound as it was loaded. */
export class AudioClip {
  constructor(
    readonly bytes: ArrayBuffer,
    /** Seconds. */
    readonly duration: number,
  ) {}

  get isValid(): boolean {
    return this.duration > 0;
  }
}

interface Effect {
  readonly gain: GainNode;
  source: AudioBufferSourceNode | null;
  finished: (() => void)[];
}

/** Events by which a player allows a page to sound. */
const touches = ['pointerup', 'touchend', 'mousedown', 'keydown'];

function decode(context: AudioContext, bytes: ArrayBuffer): Promise<AudioBuffer> {
  return new Promise((resolve, reject) => {
    // Decoding takes the bytes away, so it gets a copy. Mini-game hosts know the callbacks only.
    const decoding = context.decodeAudioData(bytes.slice(0), resolve, reject) as
      | Promise<AudioBuffer>
      | undefined;
    decoding?.catch(() => {});
  });
}

/** Plays effects and one looped music track. */
export class AudioService {
  @singleton static accessor inst: AudioService;

  /** How many effects may sound at once. */
  maxInstances = Number.POSITIVE_INFINITY;

  readonly #createContext: () => AudioContext;
  #context: AudioContext | null = null;
  #paused = false;
  readonly #decoded = new Map<AudioClip, Promise<AudioBuffer>>();
  readonly #effects = new Map<number, Effect>();
  #lastId = 0;
  #music: { clip: AudioClip; source: AudioBufferSourceNode | null } | null = null;
  #musicGain: GainNode | null = null;

  constructor(createContext: () => AudioContext = () => new AudioContext()) {
    this.#createContext = createContext;
  }

  /** Makes a clip out of a sound file; rejects when it cannot be read. */
  async createClip(bytes: ArrayBuffer): Promise<AudioClip> {
    const buffer = await decode(this.#open(), bytes);
    const clip = new AudioClip(bytes, buffer.duration);
    this.#decoded.set(clip, Promise.resolve(buffer));
    return clip;
  }

  /** Gives the id of the instance, or -1 when nothing plays. */
  playEffect(clip: AudioClip, loop = false): number {
    if (!clip.isValid || this.#effects.size >= this.maxInstances) return -1;
    const context = this.#open();
    const gain = context.createGain();
    gain.connect(context.destination);
    const id = ++this.#lastId;
    this.#effects.set(id, { gain, source: null, finished: [] });
    if (context.state === 'running') this.#startEffect(id, clip, loop);
    // An effect is about its moment: it waits neither for the first touch nor for the end of a phone call, but ends
    // unheard.
    else queueMicrotask(() => this.#finish(id));
    return id;
  }

  stop(id: number): void {
    const effect = this.#effects.get(id);
    if (!effect) return;
    this.#effects.delete(id);
    this.#end(effect.source);
    effect.gain.disconnect();
  }

  setVolume(id: number, volume: number): void {
    const effect = this.#effects.get(id);
    if (effect) effect.gain.gain.value = volume;
  }

  /** Calls back once when the instance ends by itself. */
  onFinish(id: number, callback: () => void): void {
    this.#effects.get(id)?.finished.push(callback);
  }

  /** Plays the clip over and over, in place of the present music. */
  playMusic(clip: AudioClip): void {
    this.stopMusic();
    const music = { clip, source: null as AudioBufferSourceNode | null };
    this.#music = music;
    this.#buffer(clip).then(
      buffer => {
        // In an untouched page it stands at its beginning until the first touch.
        if (this.#music === music) music.source = this.#start(buffer, true, this.#musicOutput());
      },
      error => Logger.error('A music track cannot be played', error),
    );
  }

  stopMusic(): void {
    this.#end(this.#music?.source ?? null);
    this.#music = null;
  }

  setMusicVolume(volume: number): void {
    this.#musicOutput().gain.value = volume;
  }

  pauseAll(): void {
    this.#paused = true;
    this.#switch('suspend');
  }

  resumeAll(): void {
    this.#paused = false;
    this.#switch('resume');
  }

  stopEffects(): void {
    for (const id of [...this.#effects.keys()]) this.stop(id);
  }

  stopAll(): void {
    this.stopEffects();
    this.stopMusic();
  }

  /** Frees the decoded sound. What plays goes on; the next use decodes it again. */
  uncache(clip: AudioClip): void {
    this.#decoded.delete(clip);
  }

  uncacheAll(): void {
    this.#decoded.clear();
  }

  #open(): AudioContext {
    if (!this.#context) {
      this.#context = this.#createContext();
      if (this.#paused) this.#switch('suspend');
      // A phone call may silence the page again, so every touch counts, not only the first one.
      for (const touch of touches)
        globalThis.addEventListener?.(touch, () => this.#touched(), { passive: true });
    }
    return this.#context;
  }

  #touched(): void {
    if (!this.#paused && this.#context?.state !== 'running') this.#switch('resume');
  }

  #switch(action: 'suspend' | 'resume'): void {
    // Mini-game hosts answer without a promise.
    const switching = this.#context?.[action]() as Promise<void> | undefined;
    switching?.catch(error => Logger.warn(`The sound did not ${action}`, error));
  }

  #buffer(clip: AudioClip): Promise<AudioBuffer> {
    let buffer = this.#decoded.get(clip);
    if (!buffer) {
      buffer = decode(this.#open(), clip.bytes);
      this.#decoded.set(clip, buffer);
      buffer.catch(() => this.uncache(clip));
    }
    return buffer;
  }

  #startEffect(id: number, clip: AudioClip, loop: boolean): void {
    this.#buffer(clip).then(
      buffer => {
        const effect = this.#effects.get(id);
        if (!effect) return;
        effect.source = this.#start(buffer, loop, effect.gain);
        effect.source.onended = () => this.#finish(id);
      },
      error => {
        Logger.error('An effect cannot be played', error);
        this.#finish(id);
      },
    );
  }

  #start(buffer: AudioBuffer, loop: boolean, output: GainNode): AudioBufferSourceNode {
    const source = this.#open().createBufferSource();
    source.buffer = buffer;
    source.loop = loop;
    source.connect(output);
    source.start();
    return source;
  }

  #end(source: AudioBufferSourceNode | null): void {
    if (!source) return;
    source.onended = null;
    source.stop();
    source.disconnect();
  }

  #finish(id: number): void {
    const effect = this.#effects.get(id);
    if (!effect) return;
    this.stop(id);
    for (const callback of effect.finished) callSafely(logError, callback, undefined);
  }

  #musicOutput(): GainNode {
    if (!this.#musicGain) {
      this.#musicGain = this.#open().createGain();
      this.#musicGain.connect(this.#open().destination);
    }
    return this.#musicGain;
  }
}
