import { Easing } from '@tweenjs/tween.js';
import { callSafely, isGone, logError } from './callbacks';
import { clock, msSince, TOLERANCE_MS } from './clock';

export const eases = {
  linear: Easing.Linear.None,
  quadIn: Easing.Quadratic.In,
  quadOut: Easing.Quadratic.Out,
  quadInOut: Easing.Quadratic.InOut,
  quartIn: Easing.Quartic.In,
  quartOut: Easing.Quartic.Out,
  sineIn: Easing.Sinusoidal.In,
  sineOut: Easing.Sinusoidal.Out,
  backOut: Easing.Back.Out,
};

export type Ease = keyof typeof eases;

export interface Tweening {
  /** True at the end, false when it was stopped or its target has gone. */
  readonly done: Promise<boolean>;
  readonly running: boolean;
  /** Leaves the values where they stand. */
  stop(): void;
}

/** What runs, in the order of starting. */
const running = new Set<Run>();

class Run implements Tweening {
  readonly done: Promise<boolean>;
  private end: (completed: boolean) => void = () => {};
  private readonly start = clock.now();

  /** `write` gets the part of the time that has passed, 0 to 1. */
  constructor(
    readonly target: object,
    private readonly ms: number,
    private readonly write: (part: number) => void,
    private readonly endless = false,
  ) {
    this.done = new Promise(resolve => {
      this.end = resolve;
    });
    running.add(this);
  }

  get running(): boolean {
    return running.has(this);
  }

  stop(): void {
    this.finish(false);
  }

  update(now: number): void {
    const passed = msSince(this.start, now);
    const ended = !this.endless && !(passed < this.ms - TOLERANCE_MS);
    const written = !isGone(this.target) && this.tryWrite(ended ? 1 : (passed / this.ms) % 1);
    if (ended || !written) this.finish(written);
  }

  private tryWrite(part: number): boolean {
    try {
      this.write(part);
      return true;
    } catch (error) {
      logError(error);
      return false;
    }
  }

  private finish(completed: boolean): void {
    running.delete(this);
    this.end(completed);
  }
}

type Numbers<T> = { [K in keyof T as T[K] extends number ? K : never]?: number };

/** Moves properties of the target from where they stand to these values. */
export function tween<T extends object>(
  target: T,
  to: Numbers<T>,
  ms: number,
  ease: Ease = 'linear',
  onUpdate?: (target: T) => void,
): Tweening {
  const values = target as Record<string, number>;
  // A node that has been destroyed cannot even be read.
  const legs = isGone(target)
    ? []
    : Object.entries<number>(to as Record<string, number>).map(([name, end]) => ({
        name,
        from: values[name],
        end,
      }));
  return new Run(target, ms, part => {
    for (const { name, from, end } of legs) values[name] = between(from, end, part, ease);
    if (onUpdate) callSafely(logError, onUpdate, undefined, target);
  });
}

/** Exactly `end` at the end, which a sum of fractions may miss. */
function between(from: number, end: number, part: number, ease: Ease): number {
  return part === 1 ? end : from + (end - from) * eases[ease](part);
}

export function tweenValue(
  from: number,
  to: number,
  ms: number,
  ease: Ease = 'linear',
  onUpdate?: (value: number) => void,
): Tweening & { readonly value: number } {
  const state = { value: from };
  const run = tween(state, { value: to }, ms, ease, onUpdate && (() => onUpdate(state.value)));
  return {
    done: run.done,
    stop: () => run.stop(),
    get running() {
      return run.running;
    },
    get value() {
      return state.value;
    },
  };
}

export function stopTweens(target: object): void {
  for (const run of running) if (run.target === target) run.stop();
}

const rotations = new WeakMap<object, Run>();

/** Turns the target without end; begins anew when it turns already. */
export function startRotation(target: { rotation: number }, periodMs = 1500): void {
  stopRotation(target);
  const write = (part: number) => {
    target.rotation = part * 360;
  };
  rotations.set(target, new Run(target, periodMs, write, true));
}

/** Ends the turning and puts the target upright. */
export function stopRotation(target: { rotation: number }): void {
  rotations.get(target)?.stop();
  rotations.delete(target);
  if (!isGone(target)) target.rotation = 0;
}

/** Once a frame, after the timers. */
export function updateTweens(): void {
  const now = clock.now();
  for (const run of [...running]) if (run.running) run.update(now);
}
