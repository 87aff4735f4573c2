import { resizeListToContent } from '../../core/misc/animations';
import type { List } from '../../kit/lists/list';
import type { KitObject } from '../../kit/objects/object';

/** The filling of a list, one offer with each step. */
export type Stocking = Generator<void, void>;

/** Gives each offer a cell, and makes the list as long as they need. */
export function* stockOffers<Cell extends KitObject, Offer>(
  list: List,
  offers: readonly Offer[],
  fill: (cell: Cell, offer: Offer) => void,
): Stocking {
  list.itemCount = Math.min(list.itemCount, offers.length);
  for (const [index, offer] of offers.entries()) {
    fill((list.cellAt(index) ?? list.addItemFromPool()) as Cell, offer);
    resizeListToContent(list);
    yield;
  }
}

/** Takes all steps that are left, or as many as are `wanted`. */
export function stock(stocking: Stocking, wanted = () => true): void {
  while (wanted() && !stocking.next().done);
}
