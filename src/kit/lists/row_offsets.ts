/**
 * Where the rows of a long list begin. Rows count with a common size until their own one is known, so that nothing
 * is done for rows which nobody has seen. Sums of the differences stand in a binary indexed tree, which reaches as
 * far as rows are known; its size is a power of two, so its last node is the sum of all.
 */
export class RowOffsets {
  readonly count: number;
  readonly #usual: number;
  readonly #sizes = new Map<number, number>();
  #sums = new Float64Array(2);

  /** `usual` includes the gap behind a row. */
  constructor(count: number, usual: number) {
    this.count = count;
    this.#usual = Math.max(1, usual);
  }

  /** Another number of rows; what is known of the first ones stays known. */
  withCount(count: number): RowOffsets {
    const rows = new RowOffsets(count, this.#usual);
    for (const [row, size] of this.#sizes) if (row < count) rows.setSize(row, size);
    return rows;
  }

  sizeOf(row: number): number {
    return this.#sizes.get(row) ?? this.#usual;
  }

  /** True when this moves the rows behind it. */
  setSize(row: number, size: number): boolean {
    const change = size - this.sizeOf(row);
    if (change === 0) return false;
    this.#sizes.set(row, size);
    while (row >= this.#reach) this.#grow();
    for (let i = row + 1; i <= this.#reach; i += i & -i) this.#sums[i] = this.#sumAt(i) + change;
    return true;
  }

  /** How many rows the tree covers. */
  get #reach(): number {
    return this.#sums.length - 1;
  }

  #sumAt(node: number): number {
    return this.#sums[node] ?? 0;
  }

  #grow(): void {
    const grown = new Float64Array(this.#reach * 2 + 1);
    grown.set(this.#sums);
    grown[grown.length - 1] = this.#sumAt(this.#reach);
    this.#sums = grown;
  }

  /** Where `row` begins; for the number of rows, where the last one ends. */
  start(row: number): number {
    let sum = row * this.#usual;
    for (let i = Math.min(row, this.#reach); i > 0; i -= i & -i) sum += this.#sumAt(i);
    return sum;
  }

  /** The row that covers a position; the first or last one for positions outside. */
  rowAt(position: number): number {
    if (position <= 0 || this.count === 0) return 0;
    let row = 0;
    let rest = position;
    for (let step = 2 ** Math.floor(Math.log2(this.count)); step >= 1; step /= 2) {
      const next = row + step;
      if (next > this.count) continue;
      // Only a step from the very beginning can pass the end of the tree.
      const size = step * this.#usual + this.#sumAt(row === 0 ? Math.min(next, this.#reach) : next);
      if (size > rest) continue;
      row = next;
      rest -= size;
    }
    return Math.min(row, this.count - 1);
  }
}
