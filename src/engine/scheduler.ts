import { Logger } from '../framework/logger';
import { TimerService } from '../framework/timers';
import { updateTweens } from '../framework/tweens';

type FrameCallback = (seconds: number) => void;

/** After a pause the game goes on where it stood instead of being thrown forward. */
const longestFrame = 0.1;

function guarded(callback: FrameCallback, seconds: number): void {
  try {
    callback(seconds);
  } catch (error) {
    Logger.error('A frame callback failed', error);
  }
}

/** Runs the frames: callbacks, timers and tweens, what waits for the frame's end, then the screens. */
export class Scheduler {
  static #inst: Scheduler | null = null;
  static get inst(): Scheduler {
    Scheduler.#inst ??= new Scheduler();
    return Scheduler.#inst;
  }
  static set inst(scheduler: Scheduler) {
    Scheduler.#inst = scheduler;
  }

  /** Moves the screens, last of all before the drawing. */
  beforeDraw: FrameCallback = () => {};

  #frame = 0;
  readonly #callbacks = new Map<object, { callback: FrameCallback; since: number }>();
  #atEnd: (() => void)[] = [];

  /** Calls back in every frame from the next one on, in place of what the owner had scheduled before. */
  schedule(owner: object, callback: FrameCallback): void {
    this.#callbacks.set(owner, { callback, since: this.#frame });
  }

  unschedule(owner: object): void {
    this.#callbacks.delete(owner);
  }

  /** Calls back once, in this frame when its end is still to come. */
  onceEndOfFrame(callback: () => void): void {
    this.#atEnd.push(callback);
  }

  step(seconds: number): void {
    const time = Math.min(seconds, longestFrame);
    this.#frame++;
    // A Map's walk leaves out what is deleted meanwhile and visits what is added.
    for (const { callback, since } of this.#callbacks.values()) {
      if (since < this.#frame) guarded(callback, time);
    }
    guarded(() => TimerService.inst.update(), time);
    guarded(updateTweens, time);
    const atEnd = this.#atEnd;
    this.#atEnd = [];
    for (const callback of atEnd) guarded(callback, time);
    guarded(this.beforeDraw, time);
  }
}
