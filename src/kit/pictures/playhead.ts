import { clamp } from '../../framework/geometry';

/** Where a clip stands: it runs from `start` to `end`, a number of times, and then rests on one frame. */
export class Playhead {
  frame = 0;
  timeScale = 1;

  #count = 0;
  #frameSeconds = 0.05;
  #start = 0;
  #end = 0;
  #rest = 0;
  #timesLeft = -1;
  #elapsed = 0;
  #over = true;
  #done: ((finished: boolean) => void) | null = null;

  get count(): number {
    return this.#count;
  }

  /** Seconds for all frames, at the plain speed. */
  get duration(): number {
    return this.#count * this.#frameSeconds;
  }

  /** Whether time changes anything: false for a single picture and after the last play. */
  get running(): boolean {
    return !this.#over;
  }

  /** Takes a clip (or none, with count 0) and plays it without end from the present frame. */
  load(count: number, frameSeconds: number): void {
    const frame = this.frame;
    this.#count = count;
    this.#frameSeconds = frameSeconds;
    this.setPlay();
    this.moveTo(frame);
  }

  /** Numbers below 0: to the last frame; without end; rest on the last frame that is played. */
  setPlay(start = 0, end = -1, times = -1, rest = -1, done?: (finished: boolean) => void): void {
    this.#finish(false);
    if (this.#count === 0) {
      this.#over = true;
      done?.(false);
      return;
    }
    this.#start = this.#within(start);
    this.#end = Math.max(this.#start, end < 0 ? this.#count - 1 : this.#within(end));
    this.#rest = rest < 0 ? this.#end : this.#within(rest);
    this.#timesLeft = times;
    this.#done = done ?? null;
    this.#over = times < 0 && this.#start === this.#end;
    this.#elapsed = 0;
    this.frame = this.#start;
    if (times === 0) this.#stopAtRest();
  }

  moveTo(frame: number): void {
    this.frame = this.#within(frame);
    this.#elapsed = 0;
  }

  rewind(): void {
    this.moveTo(this.#start);
  }

  /** Moves on; true when another frame is to be shown. */
  update(seconds: number): boolean {
    if (this.#over) return false;
    const before = this.frame;
    this.#elapsed += seconds * this.timeScale;
    while (!this.#over && this.#elapsed >= this.#frameSeconds) {
      this.#elapsed -= this.#frameSeconds;
      this.#next();
    }
    return this.frame !== before;
  }

  /** Gives the clip up, a running play included. The next one begins at 0, or at a frame that is set before. */
  drop(): void {
    if (this.#count > 0) this.frame = 0;
    this.#count = 0;
    this.#over = true;
    this.#finish(false);
  }

  #next(): void {
    if (this.frame !== this.#end) {
      this.frame = this.frame >= this.#count - 1 ? this.#start : this.frame + 1;
      return;
    }
    if (this.#timesLeft > 0) this.#timesLeft--;
    if (this.#timesLeft === 0) this.#stopAtRest();
    else this.frame = this.#start;
  }

  #stopAtRest(): void {
    this.frame = this.#rest;
    this.#over = true;
    this.#finish(true);
  }

  #finish(finished: boolean): void {
    const done = this.#done;
    this.#done = null;
    done?.(finished);
  }

  #within(frame: number): number {
    const last = this.#count > 0 ? this.#count - 1 : Number.MAX_SAFE_INTEGER;
    return clamp(Math.trunc(frame), 0, last);
  }
}
