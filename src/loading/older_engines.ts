// Functions of the language that the game uses and the oldest engines lack. `lib` in tsconfig.json names the same ones,
// so that TypeScript refuses all others.

type List = unknown[];
type Test = (value: unknown, index: number, list: List) => unknown;

function lastIndexWhere(list: List, test: Test, owner?: unknown): number {
  let index = list.length - 1;
  while (index >= 0 && !test.call(owner, list[index], index, list)) index--;
  return index;
}

/** A negative one counts from the end. */
const placeIn = (list: ArrayLike<unknown>, index: number) => (index < 0 ? index + list.length : index);

const ofLists = {
  at(this: ArrayLike<unknown>, index: number) {
    return this[placeIn(this, index)];
  },
  findLast(this: List, test: Test, owner?: unknown) {
    return this[lastIndexWhere(this, test, owner)];
  },
  findLastIndex(this: List, test: Test, owner?: unknown) {
    return lastIndexWhere(this, test, owner);
  },
  toReversed(this: List) {
    return this.slice().reverse();
  },
  toSorted(this: List, compare?: (one: unknown, other: unknown) => number) {
    return this.slice().sort(compare);
  },
  with(this: List, index: number, value: unknown) {
    const copy = this.slice();
    copy[placeIn(this, index)] = value;
    return copy;
  },
};

const ofArrays = {
  ...ofLists,
  toSpliced(this: List, ...change: [start: number, count: number, ...values: List]) {
    const copy = this.slice();
    copy.splice(...change);
    return copy;
  },
};

const ofObjects = {
  // Written so that neither the linter nor the minifier can make a call of this very function of it.
  hasOwn: (holder: object, name: PropertyKey) => Reflect.getOwnPropertyDescriptor(holder, name) !== undefined,
};

export const standIns: readonly [holder: object, functions: object][] = [
  [Array.prototype, ofArrays],
  [Object.getPrototypeOf(Uint8Array.prototype), ofLists],
  [String.prototype, { at: ofLists.at }],
  [Object, ofObjects],
];

for (const [holder, functions] of standIns) {
  for (const [name, value] of Object.entries(functions)) {
    // No loop over the holder's members may find them.
    if (!(name in holder)) Object.defineProperty(holder, name, { value, writable: true, configurable: true });
  }
}
