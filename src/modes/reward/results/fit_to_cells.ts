import type { List } from '../../../kit/lists/list';

const CELL = 60;

/** Makes a grid of small cells just as large as they need, so that a few of them can stand in the middle. */
export function fitToCells(
  list: List,
  maxColumns = Math.floor(list.maxWidth / (CELL + list.columnGap)),
): void {
  const columns = Math.max(1, Math.min(list.itemCount, maxColumns));
  const rows = Math.max(1, Math.ceil(list.itemCount / columns));
  list.setSize(
    columns * (CELL + list.columnGap) - list.columnGap,
    rows * (CELL + list.lineGap) - list.lineGap,
  );
}
