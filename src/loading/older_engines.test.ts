import { expect, test } from 'vitest';
import { standIns } from './older_engines';

const isOdd = (value: number) => value % 2 === 1;

test.each<[holder: unknown, name: string, args: unknown[]]>([
  [[1, 2, 3, 4], 'at', [-1]],
  [[1, 2, 3, 4], 'at', [9]],
  ['abc', 'at', [-3]],
  [[1, 2, 3, 4], 'findLast', [isOdd]],
  [[2, 4], 'findLast', [isOdd]],
  [[2, 4], 'findLastIndex', [isOdd]],
  [[3, 10, 2], 'toSorted', []],
  [new Uint8Array([3, 10, 2]), 'toSorted', []],
  [[1, 2], 'toReversed', []],
  [[1, 2], 'with', [-1, 3]],
  [[1, 2, 3], 'toSpliced', [1, 1, 7, 8]],
  [Object, 'hasOwn', [{ a: 1 }, 'toString']],
])('%o.%s(%o) is what newer engines answer', (holder, name, args) => {
  // Object(holder) boxes 'abc', so that String.prototype is found in its chain; Object matches by
  // identity.
  const isFor = (one: object) => one === holder || Object.prototype.isPrototypeOf.call(one, Object(holder));
  const [, functions = {}] = standIns.find(([one]) => isFor(one)) ?? [];
  const answer = Reflect.apply(Reflect.get(functions, name), holder, args);
  expect(answer).toEqual(Reflect.apply(Reflect.get(Object(holder), name), holder, args));
});
