// What the generated binding classes call.
import type { Component } from './component';
import { factory } from './factory';
import { packages } from './packages';

type Members = Record<string, unknown>;

function missing(url: string): Error {
  return new Error(`There is no item ${url}`);
}

export function build<T extends Component>(url: string, cls: new () => T): T {
  const object = factory.create(url, cls);
  if (!object) throw missing(url);
  return object;
}

export async function buildAsync<T extends Component>(url: string, cls: new () => T): Promise<T> {
  const object = await factory.createAsync(url, cls);
  if (!object) throw missing(url);
  return object;
}

const lists = new Map<string, readonly string[]>();

/** The names of a list parted by blanks; binding classes ask for the same few lists again and again. */
function namesIn(list: string): readonly string[] {
  let names = lists.get(list);
  if (!names) {
    names = list.split(' ').filter(name => name !== '');
    lists.set(list, names);
  }
  return names;
}

/** "ui://h0wjse80oyg8z (basic/btn_function1)" */
function describe(url: string): string {
  const entry = packages.find(url);
  return entry?.kind === 'item' ? `${url} (${entry.path})` : url;
}

/**
 * Sets the members of a binding class: `ctr_`, `tra_` and `m_` with the names of controllers, transitions and
 * children. Code relies on the children, so a missing one is an error here and not where it is first used.
 */
export function bind(object: Component, controllers: string, transitions: string, children: string): void {
  const members = object as unknown as Members;
  for (const name of namesIn(controllers)) members[`ctr_${name}`] = object.controller(name) ?? undefined;
  for (const name of namesIn(transitions)) members[`tra_${name}`] = object.transition(name) ?? undefined;
  for (const name of namesIn(children)) {
    const child = object.child(name);
    if (!child) throw new Error(`${describe(object.itemUrl)}: no child "${name}"`);
    members[`m_${name}`] = child;
  }
}
