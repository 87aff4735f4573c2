import type { List } from '../../../kit/lists/list';

/** Makes a grid just as large as so many of its cells need, within its limits. */
export function fitToCells(list: List, count = list.itemCount, maxColumns = Number.POSITIVE_INFINITY): void {
  const cell = list.childAt(0);
  if (!cell) return;
  const { columnGap, lineGap, maxWidth } = list;
  const fitting = maxWidth ? Math.floor((maxWidth + columnGap) / (cell.width + columnGap)) : count;
  const columns = Math.min(count, fitting, maxColumns);
  list.setSize(
    columns * (cell.width + columnGap) - columnGap,
    Math.ceil(count / columns) * (cell.height + lineGap) - lineGap,
  );
}
