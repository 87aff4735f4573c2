import { type Callback, callSafely, isGone, logError } from './callbacks';
import { clock, TOLERANCE_MS } from './clock';
import { singleton } from './singleton';

interface Timer {
  readonly callback: () => void;
  readonly owner: object | undefined;
  readonly interval: number;
  /** Order of adding, between timers that are due at the same time. */
  readonly order: number;
  due: number;
  /** Calls that are still to come; -1 without end. */
  left: number;
  removed: boolean;
}

/** Times are sums of fractions: two that are meant to be equal differ by less than this, whatever the clock shows. */
const SAME_TIME_MS = 1e-4;

function isBefore(a: Timer, b: Timer): boolean {
  return Math.abs(a.due - b.due) > SAME_TIME_MS ? a.due < b.due : a.order < b.order;
}

/** A binary heap with the next timer in front: a pass never looks at those that only wait. */
class TimerQueue {
  private heap: Timer[] = [];

  get size(): number {
    return this.heap.length;
  }

  add(timer: Timer): void {
    let at = this.heap.length;
    while (at > 0) {
      const parent = (at - 1) >> 1;
      if (isBefore(this.heap[parent], timer)) break;
      this.heap[at] = this.heap[parent];
      at = parent;
    }
    this.heap[at] = timer;
  }

  /** Takes out the next timer when it is due by then. */
  takeDue(time: number): Timer | null {
    const first = this.heap[0];
    if (!first || first.due > time) return null;
    const last = this.heap.pop();
    if (last && last !== first) this.sink(last);
    return first;
  }

  dropRemoved(): void {
    // A sorted list is a heap.
    this.heap = this.heap.filter(timer => !timer.removed).sort((a, b) => (isBefore(a, b) ? -1 : 1));
  }

  private sink(timer: Timer): void {
    const { heap } = this;
    let at = 0;
    for (;;) {
      let child = at * 2 + 1;
      if (child >= heap.length) break;
      if (child + 1 < heap.length && isBefore(heap[child + 1], heap[child])) child++;
      if (isBefore(timer, heap[child])) break;
      heap[at] = heap[child];
      at = child;
    }
    heap[at] = timer;
  }
}

/**
 * Timers on real time, run in passes, one in every frame. One callback of one owner has one timer: adding it
 * again starts the whole interval anew.
 */
export class TimerService {
  @singleton static accessor inst: TimerService;

  private readonly queue = new TimerQueue();
  private readonly byOwner = new Map<object | undefined, Map<Callback, Timer>>();
  private added = 0;
  private waiting = 0;

  /** How many timers wait. */
  get size(): number {
    return this.waiting;
  }

  /** `repeat`: -1 without end, n for n calls, 0 for none. The first call comes after one interval. */
  add(ms: number, repeat: number, callback: () => void, owner?: object): void {
    this.remove(callback, owner);
    if (repeat === 0) return;
    // A time that is not a number would disorder the queue.
    const interval = Math.max(ms, 0) || 0;
    const timer: Timer = {
      callback,
      owner,
      interval,
      order: this.added++,
      due: clock.now() + interval,
      left: repeat,
      removed: false,
    };
    const own = this.byOwner.get(owner) ?? new Map<Callback, Timer>();
    this.byOwner.set(owner, own.set(callback, timer));
    this.waiting++;
    this.queue.add(timer);
  }

  remove(callback: () => void, owner?: object): void {
    const timer = this.byOwner.get(owner)?.get(callback);
    if (timer) this.drop(timer);
    // Removed timers stay in the queue until they are due, but never outnumber the others.
    if (this.queue.size > 2 * this.waiting + 16) this.queue.dropRemoved();
  }

  removeOwner(owner: object): void {
    for (const callback of [...(this.byOwner.get(owner)?.keys() ?? [])]) this.remove(callback, owner);
  }

  /** Goes on after the pass that completes the time. */
  waitTime(ms: number): Promise<void> {
    return new Promise(resolve => this.add(ms, 1, () => resolve()));
  }

  /** Calls back in the next pass. */
  callLater(callback: () => void, owner?: object): void {
    this.add(0, 1, callback, owner);
  }

  /** One pass: runs what is due now. What is added meanwhile waits for a later one. */
  update(): void {
    const now = clock.now() + TOLERANCE_MS;
    const due: Timer[] = [];
    for (let timer = this.queue.takeDue(now); timer; timer = this.queue.takeDue(now)) due.push(timer);
    for (const timer of due) {
      if (!timer.removed) this.fire(timer, now);
    }
  }

  private fire(timer: Timer, now: number): void {
    if (isGone(timer.owner)) {
      this.drop(timer);
      return;
    }
    if (timer.left > 0) timer.left--;
    if (timer.left === 0) this.drop(timer);
    else this.requeue(timer, now);
    callSafely(logError, timer.callback, timer.owner);
  }

  /** Keeps the rhythm; periods that were missed are dropped. */
  private requeue(timer: Timer, now: number): void {
    const periods = timer.interval > 0 ? Math.floor((now - timer.due) / timer.interval) + 1 : 0;
    timer.due += periods * timer.interval;
    this.queue.add(timer);
  }

  private drop(timer: Timer): void {
    timer.removed = true;
    this.waiting--;
    const own = this.byOwner.get(timer.owner);
    own?.delete(timer.callback);
    if (own?.size === 0) this.byOwner.delete(timer.owner);
  }
}
