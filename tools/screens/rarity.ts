// The colours of the rarities on all screens: a child names one of these rows as its `rarity`.
import type { Child, ChildSource, HexColor, Item, ItemSource } from '../../src/kit/packages/format';

const [magic, rare] = ['#5c9df2', '#c47af0'] as const;
const epicAndAbove = ['#fad458', '#ff9640', '#f2577a', '#00cccc'] as const;
const plain = '#e0e0dc';

/** By page of the controller `rare`, from 0 (none) and 1 (ordinary); the last holds for all further pages. */
const rows: Record<NonNullable<ChildSource['rarity']>, readonly HexColor[]> = {
  frame: ['#5a5470', '#aab0c4', magic, rare, ...epicAndAbove],
  name: [plain, plain, magic, rare, ...epicAndAbove],
  /** For names that stand on the ground of a battle. */
  light: [plain, plain, '#8ccaff', '#dfa6ff', ...epicAndAbove],
};

function colored({ rarity, ...child }: ChildSource, pageCount: number): Child {
  if (!rarity) return child;
  const row = rows[rarity];
  const pages = Array.from({ length: pageCount }, (_, page) => [
    `rare=${page}`,
    { color: row[Math.min(page, row.length - 1)] },
  ]);
  return { color: row[0], ...child, on: { ...Object.fromEntries(pages), ...child.on } };
}

export function withRarityColors(item: ItemSource): Item {
  const pages = item.controllers?.rare ?? 0;
  const pageCount = Array.isArray(pages) ? pages.length : pages;
  return { ...item, children: item.children.map(child => colored(child, pageCount)) };
}
