import { Logger } from '../../framework/logger';
import { Button } from '../controls/button';
import type { Finger, PressEvent } from '../input/press';
import { type ChildChange, Component } from '../objects/component';
import type { KitObject } from '../objects/object';
import type { Line } from '../packages/line';
import { followPages } from '../pages/conditions';
import type { Controller, PageFollower } from '../pages/controller';
import { type CellPool, CellStore } from './cell_store';
import { arrange, type Flow, type ListLayout } from './list_layout';
import type { ScrollFollower } from './scroll_pane';
import { type ViewPart, VirtualRows } from './virtual_rows';

export type { CellPool } from './cell_store';

/** How often rows of unexpected length may move the view on to others. */
const maxRounds = 20;

/**
 * Cells of one kind, one after another. A plain list has a cell for each entry; a virtual one only for those in
 * view, and fills them anew while it scrolls. Emits "clickItem" with the cell.
 */
export class List extends Component implements PageFollower, ScrollFollower {
  /** The item of which cells are made. */
  defaultItem = '';
  /** Another item for some rows. */
  itemProvider: ((index: number) => string) | null = null;
  // biome-ignore lint/suspicious/noExplicitAny: each list has cells of a class of its own
  renderItem: ((index: number, cell: any) => void) | null = null;

  readonly store = new CellStore(index => this.itemProvider?.(index) || this.defaultItem);
  #layout: ListLayout = 'column';
  #lineGap = 0;
  #columnGap = 0;
  #fold = false;
  #rows: VirtualRows | null = null;
  #pick: 'none' | 'one' | 'many' = 'none';
  #picked = new Set<number>();
  #link: Controller | null = null;
  /** Above 0 while the list itself changes its cells. */
  #busy = 0;
  #content = { width: 0, height: 0 };
  /** Where a long way leads whose length was not fully known when it began. */
  #goal: { readonly index: number; readonly first: boolean } | null = null;

  constructor() {
    super();
    this.solid = true;
  }

  get layout(): ListLayout {
    return this.#layout;
  }
  set layout(layout: ListLayout) {
    this.#layout = layout;
    if (this.scroll) this.scroll.paged = layout === 'pages';
    this.#arrangeAnew();
  }

  /** Between lines, from top to bottom. */
  get lineGap(): number {
    return this.#lineGap;
  }
  set lineGap(gap: number) {
    this.#lineGap = gap;
    this.#arrangeAnew();
  }

  /** Between cells side by side. */
  get columnGap(): number {
    return this.#columnGap;
  }
  set columnGap(gap: number) {
    this.#columnGap = gap;
    this.#arrangeAnew();
  }

  /** Cells that are not shown leave no room. */
  get fold(): boolean {
    return this.#fold;
  }
  set fold(fold: boolean) {
    this.#fold = fold;
    this.#arrangeAnew();
  }

  get flow(): Flow {
    return {
      layout: this.#layout,
      lineGap: this.#lineGap,
      columnGap: this.#columnGap,
      fold: this.#fold,
      width: this.width,
    };
  }

  // Cells

  get pool(): CellPool | ((index: number) => CellPool) | null {
    return this.store.pool;
  }
  set pool(pool: CellPool | ((index: number) => CellPool) | null) {
    this.store.pool = pool;
  }

  get virtual(): boolean {
    return this.#rows !== null;
  }
  set virtual(virtual: boolean) {
    if (this.disposed || virtual === this.virtual) return;
    this.#takeAllOff(true);
    this.#rows = virtual ? new VirtualRows(this) : null;
  }

  get itemCount(): number {
    return this.#rows?.count ?? this.children.length;
  }
  /** Renders every cell that there is, also when the number stays the same. */
  set itemCount(count: number) {
    if (this.disposed) return;
    const before = this.itemCount;
    for (const index of this.#picked) if (index >= count) this.#picked.delete(index);
    if (this.#link && this.#layout !== 'pages' && count > 0) this.#picked = this.#linkedRow(this.#link);
    if (this.#rows) {
      const rows = this.#rows;
      this.#change(() => rows.setCount(count));
      this.#showRows(true);
    } else {
      this.#change(() => this.#fillPlain(count));
      this.#arrange();
    }
    // A page that is there now may have been chosen before.
    const link = this.#layout === 'pages' ? this.#link : null;
    if (link && link.selectedIndex >= before) this.pageChanged(link);
  }

  #fillPlain(count: number): void {
    for (let index = this.children.length - 1; index >= count; index--) this.#takeOff(index, true);
    for (let index = 0; index < count; index++) {
      const cell = this.childAt(index);
      const fits = cell !== null && this.store.fits(cell, index);
      if (!fits) this.#takeOff(index, true);
      this.render(index, fits ? cell : this.addChildAt(this.store.take(index), index));
    }
  }

  /** Called by the rows as well. */
  render(index: number, cell: KitObject): void {
    if (this.#pick !== 'none' || this.#rows) this.#mark(cell, index);
    this.renderItem?.(index, cell);
  }

  addItem(url = this.defaultItem): KitObject {
    return this.addChild(this.store.build(url));
  }

  addItemFromPool(): KitObject {
    return this.addChild(this.store.take(this.children.length));
  }

  removeItemToPool(cell: KitObject): void {
    const index = this.indexOf(cell);
    if (index < 0) return;
    this.removeChild(cell);
    this.store.giveBack(cell, index);
  }

  override removeChildren(dispose = false): void {
    this.#change(() => {
      super.removeChildren(dispose);
      this.#rows?.cells.clear();
      this.#rows?.setCount(0);
    });
    this.#arrange();
  }

  #takeAllOff(keep: boolean): void {
    this.#change(() => {
      for (let index = this.children.length - 1; index >= 0; index--) this.#takeOff(index, keep);
      this.#rows?.setCount(0);
    });
  }

  #takeOff(place: number, keep: boolean): void {
    const cell = this.childAt(place);
    if (!cell) return;
    const index = this.indexOf(cell);
    this.#rows?.cells.delete(index);
    this.removeChild(cell);
    this.store.giveBack(cell, index, keep);
  }

  /** null for a row that is not in view of a virtual list. */
  cellAt(index: number): KitObject | null {
    return this.#rows ? (this.#rows.cells.get(index) ?? null) : this.childAt(index);
  }

  /** The row that the cell shows, -1 for none. */
  indexOf(cell: KitObject): number {
    if (!this.#rows) return this.childIndex(cell);
    for (const [index, shown] of this.#rows.cells) if (shown === cell) return index;
    return -1;
  }

  // Places

  #change(change: () => void): void {
    this.#busy++;
    try {
      change();
    } finally {
      this.#busy--;
    }
  }

  override childChanged(child: KitObject, change: ChildChange): void {
    if (this.#busy > 0 || change === 'place') return;
    super.childChanged(child, change);
    if (change === 'removed') this.#rows?.cells.delete(this.indexOf(child));
    if (change !== 'veil' || this.#fold) this.#arrange();
  }

  #arrangeAnew(): void {
    const rows = this.#rows;
    if (rows) this.#change(() => rows.measureAnew());
    this.#arrange();
  }

  #arrange(): void {
    if (this.disposed) return;
    if (this.#rows) {
      this.#showRows(false);
      return;
    }
    this.#change(() => {
      this.#content = arrange(this.children, this.flow);
    });
    this.scroll?.contentChanged();
    this.scroll?.settle();
  }

  /**
   * Gives the rows in view their cells. Those may turn out longer or shorter than expected, which moves the view
   * until it stands on rows that are known.
   */
  #showRows(renderAll: boolean): void {
    const rows = this.#rows;
    if (!rows || this.#busy > 0) return;
    this.#measureRows(rows);
    let view = this.inView;
    // What is in view stays where it is on the screen when rows before it change.
    const kept = renderAll ? null : rows.firstIn(view);
    const keptStart = () => (kept === null ? 0 : rows.startOf(kept));
    for (let round = 0; round < maxRounds; round++) {
      const before = keptStart();
      this.#change(() => rows.show(view, renderAll && round === 0));
      const shift = keptStart() - before;
      if (shift !== 0) this.scroll?.shift(rows.vertical ? 0 : shift, rows.vertical ? shift : 0);
      this.#measureRows(rows);
      const { start } = view;
      view = this.inView;
      if (view.start === start) return;
    }
  }

  #measureRows(rows: VirtualRows): void {
    this.#content = rows.vertical
      ? { width: this.width, height: rows.length }
      : { width: rows.length, height: this.height };
    this.scroll?.contentChanged();
  }

  /** What is in view; everything in a list that does not scroll. */
  get inView(): ViewPart {
    const { scroll } = this;
    if (!scroll) return { start: 0, length: Number.POSITIVE_INFINITY };
    return this.#rows?.vertical
      ? { start: scroll.y, length: scroll.viewHeight }
      : { start: scroll.x, length: scroll.viewWidth };
  }

  override contentSize(): { width: number; height: number } {
    return this.#content;
  }

  override updateBounds(): void {
    this.#arrange();
    super.updateBounds();
  }

  protected override sized(): void {
    super.sized();
    if (this.#layout === 'grid' || this.#layout === 'pages') this.#arrangeAnew();
    else if (this.#rows) this.#arrange();
  }

  /** Makes the list as long as its content. */
  resizeToFit(): void {
    const side = this.#layout === 'row' ? 'width' : 'height';
    // Rows that come into view with the new length may need more of it.
    for (let round = 0; round < maxRounds; round++) {
      const before = this[side];
      this[side] = this.#content[side];
      if (this[side] === before) return;
    }
  }

  /** Brings a row into view, with `first` to the beginning of the view. */
  scrollToItem(index: number, animated = false, first = false): void {
    const { scroll } = this;
    if (!scroll || index < 0 || index >= this.itemCount) return;
    // Rows that come into view for the first time may turn out longer than expected and push the row on.
    for (let round = 0; round < maxRounds; round++) {
      const { left, top, width, height } = this.#placeOf(index);
      const moved = scroll.showPart(left, top, width, height, animated, first);
      if (animated && moved && this.#rows) this.#goal = { index, first };
      if (animated || !moved) return;
    }
  }

  #placeOf(index: number): { left: number; top: number; width: number; height: number } {
    const rows = this.#rows;
    if (!rows) return this.childAt(index) ?? { left: 0, top: 0, width: 0, height: 0 };
    const [start, length] = [rows.startOf(index), rows.lengthOf(index)];
    return rows.vertical
      ? { left: 0, top: start, width: 0, height: length }
      : { left: start, top: 0, width: length, height: 0 };
  }

  /** Called by the scroll pane for each movement. */
  scrolled(): void {
    this.#showRows(false);
  }

  redirected(): void {
    this.#goal = null;
  }

  /** Called by the scroll pane when it comes to rest. */
  scrollRests(): void {
    const goal = this.#goal;
    this.#goal = null;
    if (goal) this.scrollToItem(goal.index, false, goal.first);
    if (this.#layout === 'pages' && this.#link) this.#link.selectedIndex = this.#pageInView;
  }

  get #pageInView(): number {
    return Math.round((this.scroll?.x ?? 0) / Math.max(1, this.width));
  }

  // The chosen cells

  /** -1: none. */
  get selectedIndex(): number {
    return this.selectedIndexes[0] ?? -1;
  }
  set selectedIndex(index: number) {
    this.#select(index < 0 ? [] : [index]);
  }

  get selectedIndexes(): readonly number[] {
    return [...this.#picked].sort((a, b) => a - b);
  }

  clearSelection(): void {
    this.#select([]);
  }

  #select(indexes: readonly number[]): void {
    if (this.disposed) return;
    this.#picked = new Set(indexes);
    const cells = this.#rows?.cells ?? this.children.entries();
    for (const [index, cell] of [...cells]) this.#mark(cell, index);
    if (this.#link && this.#layout !== 'pages') this.#link.selectedIndex = this.selectedIndex;
  }

  #mark(cell: KitObject, index: number): void {
    if (cell instanceof Button) cell.selected = this.#picked.has(index);
  }

  override respond(event: PressEvent, press: Finger): void {
    super.respond(event, press);
    if (event !== 'click') return;
    let cell: KitObject | null = press.target;
    while (cell && cell.parent !== this) cell = cell.carrier;
    const index = cell ? this.indexOf(cell) : -1;
    if (!cell || index < 0) return;
    if (this.#pick === 'one') this.#select([index]);
    else if (this.#pick === 'many') this.#toggle(index);
    this.emit('clickItem', cell);
  }

  #toggle(index: number): void {
    const others = this.selectedIndexes.filter(other => other !== index);
    this.#select(this.#picked.has(index) ? others : [...others, index]);
  }

  pageChanged(controller: Controller): void {
    if (this.#layout !== 'pages') this.#select([...this.#linkedRow(controller)]);
    else if (controller.selectedIndex !== this.#pageInView) {
      this.scrollToItem(controller.selectedIndex, this.shown, true);
    }
  }

  #linkedRow(controller: Controller): Set<number> {
    return new Set(controller.selectedIndex < 0 ? [] : [controller.selectedIndex]);
  }

  // Packages and end

  override setup(line: Line): void {
    super.setup(line.layout === 'pages' ? { scroll: 'h', ...line } : line);
    if (this.scroll) this.scroll.follower = this;
    if (line.gap) [this.#columnGap, this.#lineGap] = line.gap;
    if (line.fold) this.#fold = true;
    if (line.pick) this.#pick = line.pick;
    if (line.cells) this.defaultItem = `ui://${line.cells}`;
    if (line.layout) this.layout = line.layout;
    for (const own of line.fixed ?? []) this.addItem(own.is && `ui://${own.is}`).setup(own);
  }

  override join(parent: Component, line: Line): void {
    super.join(parent, line);
    line.fixed?.forEach((own, index) => {
      const cell = this.childAt(index);
      if (!cell) return;
      cell.join(parent, own);
      followPages(parent, cell, own);
    });
    const name = line.link?.[0]?.controller;
    if (name === undefined) return;
    this.#link = parent.controller(name);
    if (!this.#link) {
      Logger.warn(`A list is linked to "${name}", which does not exist`);
      return;
    }
    if (this.#pick === 'none' && this.#layout !== 'pages') this.#pick = 'one';
    this.#link.linked.push(this);
    this.pageChanged(this.#link);
  }

  /** Cells from outside pools go back to them and are not disposed with the list. */
  override dispose(): void {
    if (!this.disposed) this.#takeAllOff(false);
    super.dispose();
  }

  protected override cleanUp(): void {
    super.cleanUp();
    this.store.disposeSpare();
  }
}
