import type { KitObject } from './object';

/** How far the edges of a target have moved. */
export interface Shift {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

/** What the letters of a relation say. */
interface Bond {
  /** 1: the size grows with the target's. */
  readonly width: number;
  readonly height: number;
  /** Where the target is held: 0 at its near edge, 0.5 at its centre, 1 at its far edge; null: nowhere. */
  readonly x: number | null;
  readonly y: number | null;
}

const bonds = new Map<string, Bond>();

function bondOf(how: string): Bond {
  let bond = bonds.get(how);
  if (!bond) {
    const place = (letters: string) => {
      const index = [...letters].findIndex(letter => how.includes(letter));
      return index < 0 ? null : index / 2;
    };
    bond = {
      width: how.includes('w') ? 1 : 0,
      height: how.includes('h') ? 1 : 0,
      x: place('lcr'),
      y: place('tmb'),
    };
    bonds.set(how, bond);
  }
  return bond;
}

/** One object tied to another, its parent or a sibling. */
export class Tie {
  readonly #bond: Bond;

  constructor(
    readonly object: KitObject,
    readonly target: KitObject,
    readonly how: string,
  ) {
    this.#bond = bondOf(how);
  }

  /** Sizes first; positions then keep the distance that the edges had before the target changed. */
  follow(shift: Shift): void {
    const { object } = this;
    const { parent } = object;
    const bond = this.#bond;
    // Children move with their parent anyway.
    const movedX = parent === this.target ? 0 : shift.x;
    const movedY = parent === this.target ? 0 : shift.y;
    const across = (movedX !== 0 || shift.width !== 0) && (bond.width === 1 || bond.x !== null);
    const down = (movedY !== 0 || shift.height !== 0) && (bond.height === 1 || bond.y !== null);
    if (!(across || down) || object.disposed || parent?.growsWith(object, this.target)) return;

    const { width, height, left, top } = object;
    if (bond.width + bond.height > 0) {
      object.setSize(width + bond.width * shift.width, height + bond.height * shift.height);
    }
    const grownX = object.width - width;
    const grownY = object.height - height;
    let { x, y } = object;
    if (bond.x !== null) x += left - object.left + movedX + (shift.width - grownX) * bond.x;
    if (bond.y !== null) y += top - object.top + movedY + (shift.height - grownY) * bond.y;
    object.relations.note(x - object.x, y - object.y, grownX, grownY);
    object.setPosition(x, y);
  }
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
    for (const tie of this.#ties) if (!tie.target.disposed) tie.target.untie(tie);
    this.#ties = [];
  }

  note(x: number, y: number, width: number, height: number): void {
    this.x += x;
    this.y += y;
    this.width += width;
    this.height += height;
  }
}
