import { resizeListToContent } from '../../core/misc/animations';
import type { List } from '../../kit/lists/list';

/** Gives each offer a cell, and makes the list as long as they need. */
export function fillOfferList<Cell, Offer>(
  list: List,
  offers: readonly Offer[],
  fill: (cell: Cell, offer: Offer) => void,
): void {
  list.renderItem = (index, cell) => fill(cell, offers[index]);
  list.itemCount = offers.length;
  resizeListToContent(list);
}
