import type { Component } from '../../../kit/objects/component';
import type { KitObject } from '../../../kit/objects/object';

/** The views of one kind of things in a battle, by the things' uuids. */
export class ViewTable<T extends { readonly uuid: number }, V extends KitObject> {
  private readonly views = new Map<number, V>();

  /** `bind` gets a view that lies in the layer already; it may drop it again. */
  constructor(
    private readonly layer: () => Component,
    private readonly create: (thing: T) => V | null,
    private readonly bind: (view: V, thing: T) => void,
  ) {}

  /** Gives each thing that has no view one, unless `create` answers that it is not to be seen. */
  fill(things: Iterable<T>): void {
    for (const thing of things) {
      const view = this.views.has(thing.uuid) ? null : this.create(thing);
      if (!view) continue;
      this.views.set(thing.uuid, view);
      this.bind(this.layer().addChild(view), thing);
    }
  }

  values(): Iterable<V> {
    return this.views.values();
  }

  drop(uuid: number): void {
    const view = this.views.get(uuid);
    this.views.delete(uuid);
    view?.dispose();
  }

  /** Drops the views of all things that are not among these. */
  keep(things: ReadonlyMap<number, T>): void {
    for (const uuid of this.views.keys()) if (!things.has(uuid)) this.drop(uuid);
  }
}
