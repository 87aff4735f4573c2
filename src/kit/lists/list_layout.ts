import type { KitObject } from '../objects/object';

export type ListLayout = 'column' | 'row' | 'grid' | 'pages';

export interface Flow {
  readonly layout: ListLayout;
  readonly lineGap: number;
  readonly columnGap: number;
  /** Cells that are not shown leave no room. */
  readonly fold: boolean;
  /** Size of the list: a grid breaks its lines there, a page is as wide. */
  readonly width: number;
}

export function moveTo(cell: KitObject, left: number, top: number): void {
  cell.setPosition(cell.x - cell.left + left, cell.y - cell.top + top);
}

/** Places cells one after another and gives the size of them all. */
export function arrange(cells: readonly KitObject[], flow: Flow): { width: number; height: number } {
  const { layout, lineGap, columnGap, fold } = flow;
  let [x, y, lineHeight, width] = [0, 0, 0, 0];
  for (const cell of cells) {
    if (fold && !cell.present) continue;
    if (layout === 'pages') cell.width = flow.width;
    const breaks = layout === 'column' || (layout === 'grid' && x + cell.width > flow.width);
    if (breaks && x > 0) {
      x = 0;
      y += lineHeight + lineGap;
      lineHeight = 0;
    }
    moveTo(cell, x, y);
    lineHeight = Math.max(lineHeight, cell.height);
    width = Math.max(width, x + cell.width);
    // At least a little, so that an empty cell counts as one too.
    x += Math.max(cell.width, 1e-3) + (layout === 'pages' ? 0 : columnGap);
  }
  return { width, height: y + lineHeight };
}
