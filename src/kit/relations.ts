import type { KitObject } from './object';

/** How far the edges of a target have moved. */
export interface Shift {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

/** One object tied to another, its parent or a sibling. */
export class Tie {
  constructor(
    readonly object: KitObject,
    readonly target: KitObject,
    readonly how: string,
  ) {}

  /** Sizes first; positions then keep the distance that the edges had before the target changed. */
  follow(shift: Shift): void {
    const { object, how } = this;
    if (object.disposed || object.parent?.growsWith(object, this.target)) return;
    const { width, height, left, top } = object;
    if (how.includes('w') || how.includes('h')) {
      object.setSize(
        width + (how.includes('w') ? shift.width : 0),
        height + (how.includes('h') ? shift.height : 0),
      );
    }
    // Children move with their parent anyway.
    const moved = object.parent === this.target ? { x: 0, y: 0 } : shift;
    const dx = along(how, 'lcr', moved.x, shift.width, object.width - width);
    const dy = along(how, 'tmb', moved.y, shift.height, object.height - height);
    const x = dx === null ? object.x : object.x + left + dx - object.left;
    const y = dy === null ? object.y : object.y + top + dy - object.top;
    object.relations.note(x - object.x, y - object.y, object.width - width, object.height - height);
    object.setPosition(x, y);
  }
}

/** How far the near edge moves, or null when no letter ties this direction. */
function along(how: string, letters: string, start: number, size: number, grown: number): number | null {
  if (how.includes(letters.charAt(0))) return start;
  if (how.includes(letters.charAt(1))) return start + (size - grown) / 2;
  if (how.includes(letters.charAt(2))) return start + size - grown;
  return null;
}

/**
 * What an object keeps of its distance to others. Letters: "w", "h" the size grows with the target's; "l", "c",
 * "r" left edges, centres, right edges keep their distance; "t", "m", "b" the same vertically.
 */
export class Relations {
  /** All that relations have done so far to a place and size from the package, so that pages and transitions
   *  can add it to theirs. */
  x = 0;
  y = 0;
  width = 0;
  height = 0;

  #ties: Tie[] = [];

  constructor(private readonly object: KitObject) {}

  add(target: KitObject, how: string): void {
    if (this.object.disposed || target.disposed) return;
    const tie = new Tie(this.object, target, how);
    this.#ties.push(tie);
    target.tie(tie);
  }

  /** The letters that tie the object to this target. */
  to(target: KitObject): string {
    return this.#ties.map(tie => (tie.target === target ? tie.how : '')).join('');
  }

  remove(target: KitObject): void {
    for (const tie of this.#ties) if (tie.target === target) target.untie(tie);
    this.#ties = this.#ties.filter(tie => tie.target !== target);
  }

  clear(): void {
    for (const tie of this.#ties) tie.target.untie(tie);
    this.#ties = [];
  }

  note(x: number, y: number, width: number, height: number): void {
    this.x += x;
    this.y += y;
    this.width += width;
    this.height += height;
  }
}
