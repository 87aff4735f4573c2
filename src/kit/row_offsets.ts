/**
 * Where the rows of a long list begin. Rows count with a common size until their own one is known, so that nothing
 * is done for rows which nobody has seen; sums of the differences stand in a binary indexed tree.
 */
export class RowOffsets {
  readonly count: number;
  readonly #usual: number;
  readonly #sizes = new Map<number, number>();
  #sums: Float64Array | null = null;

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
    this.#sums ??= new Float64Array(this.count + 1);
    for (let i = row + 1; i <= this.count; i += i & -i) this.#sums[i] = (this.#sums[i] ?? 0) + change;
    return true;
  }

  /** Where `row` begins; for the number of rows, where the last one ends. */
  start(row: number): number {
    let sum = row * this.#usual;
    if (this.#sums) for (let i = row; i > 0; i -= i & -i) sum += this.#sums[i] ?? 0;
    return sum;
  }

  /** The row that covers a position; the first or last one for positions outside. */
  rowAt(position: number): number {
    if (position <= 0 || this.count === 0) return 0;
    if (!this.#sums) return Math.min(Math.floor(position / this.#usual), this.count - 1);
    let row = 0;
    let rest = position;
    for (let step = 2 ** Math.floor(Math.log2(this.count)); step >= 1; step /= 2) {
      const next = row + step;
      if (next > this.count) continue;
      const size = step * this.#usual + (this.#sums[next] ?? 0);
      if (size > rest) continue;
      row = next;
      rest -= size;
    }
    return Math.min(row, this.count - 1);
  }
}
