/*
 * Joins a button to a drop-down list that is built once and then put into and taken out of the
 * layer around the box. A click fills the list from the entries, adds it to the layer and places
 * it. Choosing a cell sets the index, which writes the entry into the title; then the list is
 * closed and "change" is emitted. The setters here emit nothing themselves, so code can select
 * without setting off its own listeners.
 */
import type { Finger, PressEvent } from '../input/press';
import type { List } from '../lists/list';
import type { Component } from '../objects/component';
import { Layer } from '../objects/layer';
import type { KitObject } from '../objects/object';
import { factory } from '../packages/factory';
import type { Line } from '../packages/line';
import type { TextField } from '../text/text';
import { Button } from './button';

export type DropDown = Component & { list: List };

/** A box that shows one of several entries and opens a list of them. Emits "open", and "change" for the player. */
export class ComboBox extends Button {
  /** What belongs to each entry, for code. */
  values: string[] = [];

  #items: string[] = [];
  #index = -1;
  #drop = '';
  #dropdown: DropDown | null = null;
  /** The press that is under way has closed the list. */
  #closing = false;

  get items(): string[] {
    return this.#items;
  }
  /**
   * Index and title stay as they are until an index is set again. An open list is refilled at
   * once, a closed one when it next opens.
   */
  set items(items: string[]) {
    this.#items = items;
    if (this.#dropdown?.parent) this.#fill(this.#dropdown);
  }

  get selectedIndex(): number {
    return this.#index;
  }
  /**
   * With 3 entries, 2 is kept, while 5 and -4 both become -1, which empties the text. The entries
   * have to be there first: an index set before them ends as -1.
   */
  set selectedIndex(index: number) {
    this.#index = index < this.#items.length ? Math.max(-1, index) : -1;
    this.text = this.#items[this.#index] ?? '';
  }

  get value(): string {
    return this.values[this.#index] ?? '';
  }
  /**
   * A value that is not found gives -1 and clears the selection; of equal values the first is
   * taken.
   */
  set value(value: string) {
    this.selectedIndex = this.values.indexOf(value);
  }

  get text(): string {
    return this.title;
  }
  set text(text: string) {
    this.title = text;
  }

  /** Built when it is first needed. */
  get dropdown(): DropDown {
    this.#dropdown ??= this.#buildDropdown();
    return this.#dropdown;
  }

  #buildDropdown(): DropDown {
    const dropdown = factory.create<Component>(this.#drop);
    const list = dropdown?.child<List>('list');
    if (!dropdown || !list) throw new Error(`A combo box has no drop-down list at "${this.#drop}"`);
    dropdown.popup = true;
    dropdown.on('outside', this.#closeByPress, this);
    // Reads the entries when a cell is drawn, so a new array needs no new callback.
    list.renderItem = (index, cell) => {
      cell.title = this.#items[index] ?? '';
    };
    list.on('clickItem', cell => this.#choose(list.indexOf(cell)), this);
    return Object.assign(dropdown, { list });
  }

  closeDropdown(): void {
    const dropdown = this.#dropdown;
    if (dropdown) dropdown.parent?.removeChild(dropdown);
  }

  #closeByPress(): void {
    this.#closing = true;
    this.closeDropdown();
  }

  #choose(index: number): void {
    this.selectedIndex = index;
    this.closeDropdown();
    this.emit('change');
  }

  override respond(event: PressEvent, press: Finger): void {
    super.respond(event, press);
    if (event !== 'click') return;
    // A press on the box while the list is open first closes it through "outside", and its click
    // would open it again at once. The flag alone is not enough: it stays set when that press
    // ended elsewhere, and a later click has to open the list.
    const closed = this.#closing && press.outside;
    this.#closing = false;
    if (!closed && !this.#isTyping(press)) this.#open();
  }

  #isTyping(press: Finger): boolean {
    return (press.target as Partial<TextField>).input === true;
  }

  #open(): void {
    const layer = this.#layer;
    if (!layer || this.#items.length === 0) return;
    const { dropdown } = this;
    // Filled before it is placed, because #place reads the height, which may depend on the number
    // of entries.
    this.#fill(dropdown);
    layer.addChild(dropdown);
    this.#place(dropdown, layer);
    this.emit('open');
  }

  #fill(dropdown: DropDown): void {
    dropdown.list.itemCount = this.#items.length;
    dropdown.list.selectedIndex = this.#index;
    dropdown.list.resizeToFit();
  }

  get #layer(): Layer | null {
    let object: KitObject | null = this;
    while (object && !(object instanceof Layer)) object = object.carrier;
    return object;
  }

  /** Below the box, or above it where there is no room. */
  #place(dropdown: DropDown, layer: Layer): void {
    // Both corners are turned into the layer's units. In a layer 800 high, a box from 660 to 700
    // with a list of 150 would reach 850, so the list goes to 660 - 150 = 510.
    const top = layer.node.toLocal({ x: 0, y: 0 }, this.node);
    const bottom = layer.node.toLocal({ x: 0, y: this.height }, this.node);
    const fitsBelow = bottom.y + dropdown.height <= layer.height;
    dropdown.setPosition(top.x, fitsBelow ? bottom.y : top.y - dropdown.height);
  }

  override setup(line: Line): void {
    super.setup(line);
    if (line.drop) this.#drop = `ui://${line.drop}`;
  }

  protected override shownChanged(): void {
    super.shownChanged();
    if (!this.shown) this.closeDropdown();
  }

  protected override cleanUp(): void {
    // A closed list has no parent to dispose of it. The field is read, not the getter, which would
    // build a list only to throw it away.
    this.#dropdown?.dispose();
    super.cleanUp();
  }
}
