/*
 * Passes its own visibility on to the siblings its line names, as their `group` veil, once at
 * `join` and again after each call of `veil`.
 */
import type { Line } from '../packages/line';
import type { Component } from './component';
import { KitObject, type veils } from './object';

/** Shows and hides some of its siblings together. */
export class Group extends KitObject {
  members: readonly KitObject[] = [];

  override veil(reason: keyof typeof veils, on: boolean): void {
    super.veil(reason, on);
    this.#spread();
  }

  override join(parent: Component, line: Line): void {
    super.join(parent, line);
    // A name without a matching child is dropped.
    this.members = (line.members ?? []).flatMap(name => parent.child(name) ?? []);
    this.#spread();
  }

  #spread(): void {
    for (const member of this.members) member.veil('group', !this.node.visible);
  }
}
