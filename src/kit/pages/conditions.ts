// What pages do to an item's children.
import type { Component } from '../objects/component';
import type { KitObject } from '../objects/object';
import type { Line, PageRules, Term } from '../packages/line';
import type { PageFollower } from './controller';

function holds(terms: readonly Term[], owner: Component): boolean {
  for (const { controller, pages } of terms) {
    if (!pages.includes(owner.controller(controller)?.selectedIndex ?? -1)) return false;
  }
  return true;
}

/** Shows and hides a child. */
class ShownOnPages implements PageFollower {
  constructor(
    private readonly owner: Component,
    private readonly object: KitObject,
    private readonly terms: readonly Term[],
  ) {}

  pageChanged(): void {
    this.object.veil('page', !holds(this.terms, this.owner));
  }
}

/** What the child has where no case holds. */
function restOf(object: KitObject, { rest, kept }: PageRules): Line {
  if (kept.length === 0) return rest;
  const now = object as unknown as Record<string, unknown>;
  return { ...rest, ...Object.fromEntries(kept.map(key => [key, now[key] ?? ''])) };
}

/** Gives a child other values on some pages. */
class LooksOnPages implements PageFollower {
  readonly #rest: Line;

  constructor(
    private readonly owner: Component,
    private readonly object: KitObject,
    private readonly rules: PageRules,
  ) {
    this.#rest = restOf(object, rules);
  }

  pageChanged(): void {
    if (this.object.disposed) return;
    const values: Line = { ...this.#rest };
    for (const { when, values: own } of this.rules.cases) {
      if (holds(when, this.owner)) Object.assign(values, own);
    }
    if (values.at) values.at = this.#placeNow(values.at);
    this.object.setup(values);
  }

  /** Pages name places as the package has them; relations may have changed the child's since. */
  #placeNow([x, y, width, height]: NonNullable<Line['at']>): Line['at'] {
    const moved = this.object.relations;
    if (width === undefined || height === undefined) return [x + moved.x, y + moved.y];
    return [x + moved.x, y + moved.y, width + moved.width, height + moved.height];
  }
}

/** Lets an object follow the pages of the item, as its line says, from the present pages on. */
export function followPages(owner: Component, object: KitObject, line: Line): void {
  if (line.show) {
    const follower = new ShownOnPages(owner, object, line.show);
    for (const { controller } of line.show) owner.controller(controller)?.children.push(follower);
    follower.pageChanged();
  }
  if (line.on) {
    const follower = new LooksOnPages(owner, object, line.on);
    for (const controller of line.on.controllers) owner.controller(controller)?.children.push(follower);
    if (line.on.cases.some(({ when }) => holds(when, owner))) follower.pageChanged();
  }
}
