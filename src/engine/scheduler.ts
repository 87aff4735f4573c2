import { callSafely, isGone, logError } from '../framework/callbacks';
import { singleton } from '../framework/singleton';
import { TimerService } from '../framework/timers';
import { updateTweens } from '../framework/tweens';

type FrameCallback = (seconds: number) => void;

/** After a pause the game goes on where it stood instead of being thrown forward. */
const longestFrame = 0.1;

/** Runs the frames: callbacks, timers and tweens, what waits for the frame's end, then the screens. */
export class Scheduler {
  @singleton static accessor inst: Scheduler;

  /** Moves the screens, last of all before the drawing. */
  beforeDraw: FrameCallback = () => {};

  private frame = 0;
  private readonly callbacks = new Map<object, { callback: FrameCallback; since: number }>();
  private atEnd: (() => void)[] = [];

  /** Calls back in every frame from the next one on, in place of what the owner had scheduled before. */
  schedule(owner: object, callback: FrameCallback): void {
    this.callbacks.set(owner, { callback, since: this.frame });
  }

  unschedule(owner: object): void {
    this.callbacks.delete(owner);
  }

  /** Calls back once, in this frame when its end is still to come. */
  onceEndOfFrame(callback: () => void): void {
    this.atEnd.push(callback);
  }

  step(seconds: number): void {
    const time = Math.min(seconds, longestFrame);
    this.frame++;
    this.runCallbacks(time);
    TimerService.inst.update();
    updateTweens();
    const atEnd = this.atEnd;
    this.atEnd = [];
    for (const callback of atEnd) callSafely(logError, callback, undefined);
    callSafely(logError, this.beforeDraw, undefined, time);
  }

  private runCallbacks(seconds: number): void {
    // The walk leaves out what is unscheduled meanwhile, and visits what is scheduled.
    for (const [owner, { callback, since }] of this.callbacks) {
      if (isGone(owner)) this.callbacks.delete(owner);
      else if (since < this.frame) callSafely(logError, callback, owner, seconds);
    }
  }
}
