import type { KitObject } from '../objects/object';
import type { CellStore } from './cell_store';
import { type Flow, moveTo } from './list_layout';
import { RowOffsets } from './row_offsets';

/** The part of the content that is in view, along the direction in which the list scrolls. */
export interface ViewPart {
  readonly start: number;
  readonly length: number;
}

export interface RowOwner {
  readonly flow: Flow;
  readonly store: CellStore;
  addChild(cell: KitObject): KitObject;
  removeChild(cell: KitObject): void;
  /** Lets the cell show the row. */
  render(index: number, cell: KitObject): void;
}

/**
 * The rows of a long list, of which only those in view have cells. Cells side by side in a grid share a line.
 * How long a line is gets known when its cells have been rendered.
 */
export class VirtualRows {
  readonly cells = new Map<number, KitObject>();
  #count = 0;
  #perLine = 1;
  #cellWidth = 0;
  #lines = new RowOffsets(0, 1);

  constructor(private readonly owner: RowOwner) {}

  get count(): number {
    return this.#count;
  }

  get vertical(): boolean {
    const { layout } = this.owner.flow;
    return layout === 'column' || layout === 'grid';
  }

  get #gap(): number {
    const { layout, lineGap, columnGap } = this.owner.flow;
    return layout === 'pages' ? 0 : this.vertical ? lineGap : columnGap;
  }

  /** Length of all rows, without a gap at the end. */
  get length(): number {
    return this.#count === 0 ? 0 : this.#lines.start(this.#lines.count) - this.#gap;
  }

  startOf(index: number): number {
    return this.#lines.start(this.#lineOf(index));
  }

  lengthOf(index: number): number {
    return this.#lines.sizeOf(this.#lineOf(index)) - this.#gap;
  }

  #lineOf(index: number): number {
    return Math.floor(index / this.#perLine);
  }

  setCount(count: number): void {
    for (const [index, cell] of [...this.cells]) if (index >= count) this.#release(index, cell);
    const before = this.#count;
    this.#count = count;
    if (before === 0) this.measureAnew();
    else if (count !== before) this.#lines = this.#lines.withCount(Math.ceil(count / this.#perLine));
  }

  /** Forgets all lengths, since the list has another width or other gaps. */
  measureAnew(): void {
    if (this.#count === 0) return;
    const known: KitObject | undefined = this.cells.values().next().value;
    const first = known ?? this.#newCell(0, []);
    const { layout, width, columnGap } = this.owner.flow;
    const fitting = Math.floor((width + columnGap) / (first.width + columnGap));
    this.#perLine = layout === 'grid' ? Math.max(1, fitting) : 1;
    this.#cellWidth = first.width;
    const length = this.vertical ? first.height : first.width;
    this.#lines = new RowOffsets(Math.ceil(this.#count / this.#perLine), length + this.#gap);
    if (!known) this.#release(0, first);
  }

  /** The first row that has a cell in this part of the content. */
  firstIn({ start, length }: ViewPart): number | null {
    const shown = [...this.cells.keys()].filter(index => {
      const from = this.startOf(index);
      return from < start + length && from + this.lengthOf(index) > start;
    });
    return shown.length > 0 ? Math.min(...shown) : null;
  }

  /**
   * Gives cells to the rows in view and takes them from all others. Rows that have a cell are rendered again only
   * when asked. Lines may turn out to be of another length than they had before.
   */
  show({ start, length }: ViewPart, renderAll: boolean): void {
    if (this.#count === 0) return;
    const end = start + length;
    const first = this.#lines.rowAt(start);
    const idle = this.#leave(first, this.#lines.rowAt(end));
    let line = first;
    let at = this.#lines.start(first);
    try {
      for (; line < this.#lines.count && (at < end || line === first); line++) {
        const size = this.#showLine(line, at, idle, renderAll);
        this.#lines.setSize(line, size);
        at += size;
      }
    } finally {
      // Also when a row cannot be rendered: nothing else would ever take these cells away.
      for (const [index, cell] of this.cells) if (this.#lineOf(index) >= line) idle.push([index, cell]);
      for (const [index, cell] of idle) this.#release(index, cell);
    }
  }

  /** Cells of rows that have left the view; others may take them over. */
  #leave(firstLine: number, lastLine: number): [number, KitObject][] {
    const gone = [...this.cells].filter(([index]) => {
      const line = this.#lineOf(index);
      return line < firstLine || line > lastLine;
    });
    for (const [index] of gone) this.cells.delete(index);
    return gone;
  }

  #showLine(line: number, at: number, idle: [number, KitObject][], renderAll: boolean): number {
    const { columnGap } = this.owner.flow;
    const end = Math.min((line + 1) * this.#perLine, this.#count);
    let length = 0;
    for (let index = line * this.#perLine; index < end; index++) {
      const known = this.cells.get(index);
      const cell = known && this.owner.store.fits(known, index) ? known : this.#newCell(index, idle);
      if (cell !== known || renderAll) this.owner.render(index, cell);
      const across = (index - line * this.#perLine) * (this.#cellWidth + columnGap);
      if (this.vertical) moveTo(cell, across, at);
      else moveTo(cell, at, 0);
      length = Math.max(length, this.vertical ? cell.height : cell.width);
    }
    return length + this.#gap;
  }

  #newCell(index: number, idle: [number, KitObject][]): KitObject {
    const old = this.cells.get(index);
    if (old) this.#release(index, old);
    const reused = idle.findIndex(([, cell]) => this.owner.store.fits(cell, index));
    const cell = reused < 0 ? this.owner.store.take(index) : idle.splice(reused, 1)[0]?.[1];
    if (!cell) throw new Error('A row has no cell');
    if (reused < 0) this.owner.addChild(cell);
    if (this.owner.flow.layout === 'pages') cell.width = this.owner.flow.width;
    this.cells.set(index, cell);
    return cell;
  }

  #release(index: number, cell: KitObject): void {
    if (this.cells.get(index) === cell) this.cells.delete(index);
    this.owner.removeChild(cell);
    this.owner.store.giveBack(cell, index);
  }
}
