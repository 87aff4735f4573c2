import { Logger } from '../../framework/logger';
import { Component } from '../objects/component';
import type { KitObject } from '../objects/object';
import { factory } from '../packages/factory';

export interface CellPool {
  getObject(): KitObject | null;
  // biome-ignore lint/suspicious/noExplicitAny: pools hold cells of a class of their own
  returnObject(cell: any): void;
}

/** Where the cells of a list come from, and where each of them goes back to. */
export class CellStore {
  /** Outside pool for all rows, or for each row its own. */
  pool: CellPool | ((index: number) => CellPool) | null = null;

  /** The outside pool from which a cell came, or the address of the item that the list has built. */
  readonly #sources = new WeakMap<KitObject, CellPool | string>();
  readonly #spare = new Map<string, KitObject[]>();

  constructor(private readonly urlOf: (index: number) => string) {}

  #poolOf(index: number): CellPool | null {
    return typeof this.pool === 'function' ? this.pool(index) : this.pool;
  }

  take(index: number): KitObject {
    const pool = this.#poolOf(index);
    const cell = pool?.getObject();
    if (!cell || !pool) return this.build(this.urlOf(index));
    this.#sources.set(cell, pool);
    return cell;
  }

  build(url: string): KitObject {
    let cell = this.#spare.get(url)?.pop() ?? factory.create(url);
    if (!cell) {
      Logger.error(`There is no item "${url}" for the cells of a list`);
      cell = new Component();
    }
    this.#sources.set(cell, url);
    return cell;
  }

  /** Whether the cell may show this row. */
  fits(cell: KitObject, index: number): boolean {
    return this.#sources.get(cell) === (this.#poolOf(index) ?? this.urlOf(index));
  }

  /** Takes a cell that has left the list. What the list has built itself is kept for later, or disposed. */
  giveBack(cell: KitObject, index: number, keep = true): void {
    const source = this.#sources.get(cell) ?? this.#poolOf(index);
    this.#sources.delete(cell);
    if (cell.disposed) return;
    cell.relations.clear();
    if (source === null || (typeof source === 'string' && !keep)) cell.dispose();
    else if (typeof source !== 'string') source.returnObject(cell);
    else if (this.#spare.get(source)?.push(cell) === undefined) this.#spare.set(source, [cell]);
  }

  disposeSpare(): void {
    for (const cells of this.#spare.values()) for (const cell of cells) cell.dispose();
    this.#spare.clear();
  }
}
