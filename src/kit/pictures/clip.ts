import type { Line } from '../packages/line';
import { packages } from '../packages/packages';
import { movers } from '../update';
import { Picture } from './picture';
import type { ShownClip } from './pictures';
import { Playhead } from './playhead';

/** A picture that may be a clip. */
export abstract class ClipPicture extends Picture {
  #playhead: Playhead | null = null;
  #frames: ShownClip['frames'] = [];
  #playing = true;

  /** Made when it is first needed: most pictures stand still. */
  get #head(): Playhead {
    this.#playhead ??= new Playhead();
    return this.#playhead;
  }

  get playing(): boolean {
    return this.#playing;
  }
  set playing(playing: boolean) {
    if (this.disposed) return;
    this.#playing = playing;
    this.#enlist();
  }

  get frame(): number {
    return this.#playhead?.frame ?? 0;
  }
  set frame(frame: number) {
    if (this.disposed) return;
    this.#head.moveTo(frame);
    this.#showFrame();
  }

  get frameCount(): number {
    return this.#playhead?.count ?? 0;
  }

  /** Seconds of one play, at the plain speed. */
  get duration(): number {
    return this.#playhead?.duration ?? 0;
  }

  get timeScale(): number {
    return this.#playhead?.timeScale ?? 1;
  }
  set timeScale(scale: number) {
    this.#head.timeScale = scale;
  }

  rewind(): void {
    if (this.disposed) return;
    this.#playhead?.rewind();
    this.#showFrame();
  }

  /**
   * Plays the frames `start` to `end` (-1: the last one) `times` times (-1: without end) and then shows `rest`
   * (-1: the last one played). `done` gets true at the end, false when something else is played or shown.
   */
  setPlay(start = 0, end = -1, times = -1, rest = -1, done?: (finished: boolean) => void): void {
    if (this.disposed) {
      done?.(false);
      return;
    }
    this.#head.setPlay(start, end, times, rest, done);
    this.#showFrame();
    this.#enlist();
  }

  move(seconds: number): void {
    if (this.#playhead?.update(seconds)) this.#showFrame();
    if (!this.#playhead?.running) movers.clips.delete(this);
  }

  protected showClip(clip: ShownClip): void {
    clip.sheet.want();
    this.#frames = clip.frames;
    this.#head.load(clip.frames.length, clip.frameSeconds);
    this.#showFrame();
    this.#enlist();
  }

  protected dropClip(): void {
    this.#frames = [];
    movers.clips.delete(this);
    this.#playhead?.drop();
  }

  protected override cleanUp(): void {
    this.dropClip();
  }

  override setup(line: Line): void {
    super.setup(line);
    if (line.frame !== undefined) this.frame = line.frame;
  }

  #showFrame(): void {
    const texture = this.#frames[this.frame];
    if (texture && !this.disposed) this.picture.show(texture, 'simple');
  }

  #enlist(): void {
    if (this.#playing && this.#playhead?.running) movers.clips.add(this);
    else movers.clips.delete(this);
  }
}

/** A clip of a package. */
export class MovieClip extends ClipPicture {
  override setup(line: Line): void {
    const entry = line.icon === undefined ? null : packages.find(line.icon);
    if (entry?.kind === 'clip') this.showClip(entry);
    super.setup(line);
  }
}
