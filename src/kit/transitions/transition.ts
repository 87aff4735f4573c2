import { Deferred } from '../../framework/async';
import { callSafely, logError } from '../../framework/callbacks';
import type { Component } from '../objects/component';
import type { KitObject } from '../objects/object';
import { Root } from '../objects/root';
import { type Mover, movers } from '../update';
import type { Change, StepPlan, TransitionPlan, Way } from './transition_plan';

type Numbers = readonly number[];
type Done = (finished: boolean) => void;

/** How far transitions have carried a component from the place where it was put, and where it stood then. */
const carried = new WeakMap<KitObject, { dx: number; dy: number; x: number; y: number }>();

/** The place from which a component's own movements count. */
function restingPlace(object: KitObject): Numbers {
  const last = carried.get(object);
  const moved = last && last.x === object.x && last.y === object.y;
  return moved ? [object.x - last.dx, object.y - last.dy] : [object.x, object.y];
}

/** What classes with such values have. */
type Looks = KitObject & { color?: number; frame?: number };

const values: Record<Way, { read(o: Looks): Numbers; write(o: Looks, v: Numbers): void }> = {
  xy: { read: o => [o.x, o.y], write: (o, [x = 0, y = 0]) => o.setPosition(x, y) },
  size: { read: o => [o.width, o.height], write: (o, [w = 0, h = 0]) => o.setSize(w, h) },
  scale: { read: o => [o.scaleX, o.scaleY], write: (o, [x = 1, y = 1]) => o.setScale(x, y) },
  alpha: {
    read: o => [o.alpha],
    write: (o, [alpha = 1]) => {
      o.alpha = alpha;
    },
  },
  rotate: {
    read: o => [o.rotation],
    write: (o, [degrees = 0]) => {
      o.rotation = degrees;
    },
  },
  color: {
    read: ({ color = 0xffffff }) => [color >> 16, (color >> 8) & 0xff, color & 0xff],
    write: (o, [r = 0, g = 0, b = 0]) => {
      o.color = (Math.round(r) << 16) | (Math.round(g) << 8) | Math.round(b);
    },
  },
  frame: {
    read: o => [o.frame ?? 0],
    write: (o, [frame = 0]) => {
      o.frame = Math.floor(frame);
    },
  },
};

/** One value of one step, in the numbers of this play. */
class Course {
  readonly #from: Numbers;
  readonly #to: Numbers;
  readonly #rest: Numbers | null;
  readonly #now: number[] = [];

  constructor(
    readonly object: KitObject,
    readonly change: Change,
    own: boolean,
    end: Numbers | undefined,
  ) {
    this.#rest = own && change.way === 'xy' ? restingPlace(object) : null;
    const shift = this.#rest ?? shiftOf(object, change.way);
    const shifted = (numbers: Numbers) => numbers.map((number, index) => number + (shift[index] ?? 0));
    this.#from = change.from ? shifted(change.from) : values[change.way].read(object);
    this.#to = (change.way === 'xy' && end) || shifted(change.to);
  }

  write(part: number): void {
    const from = this.#from;
    const to = this.#to;
    const now = this.#now;
    for (let at = 0; at < from.length; at++) now[at] = from[at] + ((to[at] ?? from[at]) - from[at]) * part;
    values[this.change.way].write(this.object, part === 1 ? to : now);
    if (!this.#rest) return;
    const { x, y } = this.object;
    carried.set(this.object, { dx: x - (this.#rest[0] ?? 0), dy: y - (this.#rest[1] ?? 0), x, y });
  }
}

/** Steps name places and sizes as the package has them; relations may have changed them since. */
function shiftOf(object: KitObject, way: Way): Numbers {
  if (way === 'xy') return [object.relations.x, object.relations.y];
  if (way === 'size') return [object.relations.width, object.relations.height];
  return [];
}

function backwards(plan: TransitionPlan, step: StepPlan): StepPlan {
  const changes = step.changes.map(({ way, from, to }) => ({ way, from: to, to: from ?? to }));
  const ease = (part: number) => 1 - step.ease(1 - part);
  return { ...step, at: plan.duration - step.at - step.length, ease, changes };
}

/** The steps of one round: which have begun, and what they move. */
class Round {
  readonly #courses = new Map<StepPlan, readonly Course[]>();
  readonly #over = new Set<StepPlan>();

  constructor(
    private readonly transition: Transition,
    private readonly steps: readonly StepPlan[],
  ) {
    // What moves later already stands at its start.
    const seen = new Set<string>();
    for (const step of [...steps].sort((a, b) => a.at - b.at)) {
      for (const change of step.changes) {
        const key = `${change.way} ${step.of}`;
        if (!seen.has(key) && change.from) this.#courseOf(step, change)?.write(0);
        seen.add(key);
      }
    }
  }

  #courseOf(step: StepPlan, change: Change): Course | null {
    const object = this.transition.target(step);
    return object && new Course(object, change, step.of === '', this.transition.endOf(step));
  }

  /** False when something that was called has ended the round. */
  moveTo(time: number): boolean {
    for (const step of this.steps) {
      if (time < step.at || this.#over.has(step)) continue;
      if (!this.#courses.has(step)) {
        this.#courses.set(
          step,
          step.changes.flatMap(change => this.#courseOf(step, change) ?? []),
        );
        this.transition.begin(step);
        if (!this.transition.isIn(this)) return false;
      }
      const part = step.length > 0 ? Math.min(1, (time - step.at) / step.length) : 1;
      if (part === 1) this.#over.add(step);
      for (const course of this.#courses.get(step) ?? []) course.write(part === 1 ? 1 : step.ease(part));
    }
    return this.transition.isIn(this);
  }
}

/** A timed play of changes on a component and its children. */
export class Transition implements Mover {
  /** Plays by itself whenever the component comes to be shown. */
  auto: boolean;
  timeScale = 1;

  #steps: readonly StepPlan[] = [];
  #round: Round | null = null;
  #time = 0;
  #timesLeft = 0;
  #done: Done | null = null;
  #ended: Deferred | null = null;
  #hooks: Map<string, () => void> | null = null;
  #ends: Map<string, Numbers> | null = null;

  constructor(
    private readonly owner: Component,
    private readonly plan: TransitionPlan,
  ) {
    this.auto = plan.auto;
  }

  get name(): string {
    return this.plan.name;
  }

  get duration(): number {
    return this.plan.duration;
  }

  get playing(): boolean {
    return this.#round !== null;
  }

  /** -1: without end. `done` is called once: true at the end, false when the play ends before. */
  play(times = 1, done?: Done): void {
    this.#start(this.plan.steps, times, done);
  }

  playReverse(times = 1, done?: Done): void {
    const steps = this.plan.steps.map(step => backwards(this.plan, step));
    this.#start(steps, times, done);
  }

  /** Waits for the end of the present play, whatever ends it; at once when none runs. */
  async ended(): Promise<void> {
    if (!this.playing) return;
    this.#ended ??= new Deferred();
    await this.#ended.promise;
  }

  /** Leaves everything where it stands. */
  stop(): void {
    this.#end(false);
  }

  /** Calls back whenever the step with this label begins, in place of what was called before. */
  hook(label: string, fn: (() => void) | null): void {
    this.#hooks ??= new Map();
    if (fn) this.#hooks.set(label, fn);
    else this.#hooks.delete(label);
  }

  /** Lets the movement of the step with this label end at this place. */
  setEnd(label: string, x: number, y: number): void {
    this.#ends ??= new Map();
    this.#ends.set(label, [x, y]);
  }

  /** Automatic play: it begins when the component comes to be shown, and ends with that. */
  follow(shown: boolean): void {
    if (shown) this.play(this.plan.times);
    else this.stop();
  }

  #start(steps: readonly StepPlan[], times: number, done: Done | undefined): void {
    const before = this.#done;
    if (this.owner.disposed) {
      if (done) callSafely(logError, done, undefined, false);
      return;
    }
    this.#steps = steps;
    this.#timesLeft = times;
    this.#done = done ?? null;
    // Moved after all others, so that of two plays that move the same thing the later one wins.
    movers.transitions.delete(this);
    movers.transitions.add(this);
    this.#release();
    this.#beginRound(0);
    if (before) callSafely(logError, before, undefined, false);
  }

  #beginRound(time: number): void {
    this.#time = time;
    this.#round = new Round(this, this.#steps);
    this.#round.moveTo(time);
  }

  move(seconds: number): void {
    this.#time += seconds * this.timeScale;
    if (!this.#round?.moveTo(this.#time) || this.#time < this.duration) return;
    this.#timesLeft--;
    if (this.#timesLeft === 0) this.#end(true);
    else this.#beginRound(this.duration > 0 ? this.#time % this.duration : 0);
  }

  #end(finished: boolean): void {
    const done = this.#done;
    this.#round = null;
    this.#done = null;
    movers.transitions.delete(this);
    this.#release();
    if (done) callSafely(logError, done, undefined, finished);
  }

  #release(): void {
    this.#ended?.resolve();
    this.#ended = null;
  }

  // For the round that is played

  isIn(round: Round): boolean {
    return this.#round === round;
  }

  target(step: StepPlan): KitObject | null {
    return step.of ? this.owner.child(step.of) : this.owner;
  }

  endOf(step: StepPlan): Numbers | undefined {
    return this.#ends?.get(step.label);
  }

  begin(step: StepPlan): void {
    const object = this.target(step);
    const { show, text, icon, play, sound } = step.acts;
    if (object && show !== undefined) object.visible = show;
    if (text !== undefined) object?.setup({ text, title: text });
    if (icon !== undefined) object?.setup({ icon });
    if (play) this.#playChild(play);
    if (sound) Root.inst.playSoundAsync(sound);
    const hook = this.#hooks?.get(step.label);
    if (hook && step.label) callSafely(logError, hook, undefined);
  }

  /** "child.transition", or the name of a clip. */
  #playChild(path: string): void {
    const [name = '', transition] = path.split('.');
    const child = this.owner.child(name);
    if (transition) {
      (child as Component | null)?.transition(transition)?.play();
    } else if (child) {
      const clip = child as KitObject & { rewind?(): void; playing?: boolean };
      clip.rewind?.();
      clip.playing = true;
    }
  }
}
