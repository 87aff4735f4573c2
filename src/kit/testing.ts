// Small packages written into tests.
import type { Component } from './objects/component';
import { factory } from './packages/factory';
import type { Child, Item } from './packages/format';
import { packages } from './packages/packages';

let count = 0;

/** Adds items as the package "test"; what is not given is an empty component of 100 x 100. */
export function addItems(items: Record<string, Partial<Item>>, name = 'test'): void {
  const id = `${name}--------`.slice(0, 8);
  const complete = Object.entries(items).map(([key, item]): [string, Item] => [
    key,
    { id: key, base: 'component', size: [100, 100], children: [], ...item },
  ]);
  packages.add({ package: name, id, items: Object.fromEntries(complete) });
}

/** Builds an item that only this test needs. */
export function buildItem<T extends Component>(item: Partial<Item>): T {
  const name = `once${++count}`;
  addItems({ item }, name);
  return factory.create(`ui://${name}/item`) as T;
}

/** Builds a component with these children. */
export function buildChildren<T extends Component = Component>(...children: Child[]): T {
  return buildItem<T>({ children });
}
