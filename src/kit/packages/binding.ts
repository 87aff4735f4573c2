// What the generated binding classes call.
import type { Component } from '../objects/component';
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

interface Member {
  /** As the package has it. */
  readonly name: string;
  /** In the binding class. */
  readonly key: string;
}

/** The members for names parted by blanks; binding classes ask for the same few lists again and again. */
function memberLists(prefix: string): (names: string) => readonly Member[] {
  const known = new Map<string, readonly Member[]>();
  return names => {
    let members = known.get(names);
    if (!members) {
      members = names.split(' ').flatMap(name => (name ? { name, key: prefix + name } : []));
      known.set(names, members);
    }
    return members;
  };
}

const controllerMembers = memberLists('ctr_');
const transitionMembers = memberLists('tra_');
const childMembers = memberLists('m_');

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
  for (const { name, key } of controllerMembers(controllers))
    members[key] = object.controller(name) ?? undefined;
  for (const { name, key } of transitionMembers(transitions))
    members[key] = object.transition(name) ?? undefined;
  for (const { name, key } of childMembers(children)) {
    const child = object.child(name);
    if (!child) throw new Error(`${describe(object.itemUrl)}: no child "${name}"`);
    members[key] = child;
  }
}
