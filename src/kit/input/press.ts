import type { KitObject } from '../objects/object';

export type PressEvent = 'touchBegin' | 'touchMove' | 'touchEnd' | 'click';

/** A finger on the screen. */
export interface Press {
  /** Where the finger is, in the root's units. */
  readonly x: number;
  readonly y: number;
  /** The finger; -1 when code clicks. */
  readonly id: number;
  readonly target: KitObject;
  /** The host has taken the finger away. */
  readonly canceled: boolean;
  /** The press began outside the topmost pop-up, which it closes. */
  readonly outside: boolean;
  /** The second half of a double tap on the same object. */
  readonly again: boolean;
  /** The parents do not get the present event any more. */
  stop(): void;
}

export class Finger implements Press {
  canceled = false;
  outside = false;
  again = false;
  stopped = false;
  /** An object drags by itself (a slider): nothing scrolls with this finger. */
  claimed = false;
  /** A button has played its sound; those around it are silent. */
  heard = false;
  /** Scrolling has begun or the target is gone: no click will come. */
  dropped = false;

  constructor(
    readonly id: number,
    readonly target: KitObject,
    public x: number,
    public y: number,
  ) {}

  stop(): void {
    this.stopped = true;
  }
}

/** The object and all that carry it. */
export function chainOf(object: KitObject): KitObject[] {
  const chain: KitObject[] = [];
  for (let o: KitObject | null = object; o; o = o.carrier) chain.push(o);
  return chain;
}

/** In each object the kit's own step comes before the listeners. */
export function climb(chain: readonly KitObject[], event: PressEvent, press: Finger): void {
  press.stopped = false;
  for (const object of chain) {
    if (object.disposed) continue;
    object.respond(event, press);
    object.emit(event, press);
    if (press.stopped) return;
  }
}
