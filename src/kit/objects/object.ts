// The base of everything on a screen. What a class of its own overrides, all of it optional:
//
// - `setup(line)` reads values of a package line: once those of the item (before `onConstruct`), once those of
//   the line that places the object, later those of pages. Only the keys that are there count. Call super first.
// - `findParts()` (components) looks up the children and controllers that the class works with; the children
//   exist, `onConstruct` comes next.
// - `join(parent, line)` runs for a placed child when all its siblings and the parent's controllers exist: for
//   groups, links and whatever else needs them.
// - `sized()` runs inside every change of size, before relations and "resize": lay out or redraw here.
// - `respond(event, press)` is the object's own answer to a press, before the listeners.
// - `takes(x, y)` says who gets a touch inside the object's rectangle; null lets it through.
// - `held` are the objects that live in this one. Presses, `shown` and disposal go by it. Take them in with
//   `hold` and out with `letGo`.
// - `cleanUp()` runs once, in disposal, while the node still exists.
//
// Time: whoever moves adds itself to a group of `movers` (update.ts) and takes itself out when it rests.
// Greyness is a filter on the node, so it reaches all that is drawn below; nobody has to hand it on.
// Setters of derived classes do nothing when `disposed`.
import { Container, type PointData } from 'pixi.js';
import { CallbackList, callSafely, logError } from '../../framework/callbacks';
import { chainOf, climb, Finger, type PressEvent } from '../input/press';
import type { Line } from '../packages/line';
import { greyFilter } from '../pictures/grey';
import type { Component } from './component';
import { Relations, type Shift, type Tie } from './relations';
import { scene } from './scene';

// biome-ignore lint/suspicious/noExplicitAny: each event has an argument of its own
type EventListener = (arg: any) => void;

/** Why an object is not drawn. All reasons must be gone. */
export const veils = { own: 1, page: 2, group: 4, hidden: 8 } as const;

const pressEvents = ['click', 'touchBegin', 'touchEnd', 'touchMove'];
const nothing: readonly KitObject[] = [];

/** A node of a screen object. */
type OwnedNode = Container & { screenObject?: KitObject };

/** The screen object that a node belongs to. */
export function ownerOf(node: Container): KitObject | null {
  return (node as OwnedNode).screenObject ?? null;
}

// Hundreds of classes derive from this one, and fields are slow to define in objects of so many classes: ten of
// them would double the time in which a screen is built. So the values behind the properties are an object of
// their own, and plain fields start from the prototype.

/** The values behind the properties. */
class State {
  carrier: KitObject | null = null;
  parent: Component | null = null;
  disposed = false;
  shown = false;
  veils = 0;
  x = 0;
  y = 0;
  width = 0;
  height = 0;
  scaleX = 1;
  scaleY = 1;
  rotation = 0;
  alpha = 1;
  pivotX = 0;
  pivotY = 0;
  pivotIsAnchor = false;
  grayed = false;
  relations: Relations | null = null;
  /** Relations of others to this object. */
  ties: Tie[] | null = null;
  listeners: Map<string, CallbackList> | null = null;
}

export class KitObject {
  readonly node = new Container();
  declare name: string;
  /** The custom text that a package gives the instance. */
  declare data: string;
  /** The item from which the object was built; written by the factory. */
  declare itemUrl: string;
  /** Takes touches in its whole rectangle. */
  declare solid: boolean;
  declare touchable: boolean;
  /** Limits of every assigned size; 0: none. */
  declare minWidth: number;
  declare minHeight: number;
  declare maxWidth: number;
  declare maxHeight: number;

  readonly #state = new State();

  constructor() {
    (this.node as OwnedNode).screenObject = this;
  }

  /** Called once, when all that the item contains exists. */
  onConstruct(): void {}

  /** Called for a child of an item when it has its values and its parent. */
  onPlaced(): void {}

  get disposed(): boolean {
    return this.#state.disposed;
  }

  get parent(): Component | null {
    return this.#state.parent;
  }

  /** The object in which this one lives: the parent, or the loader that shows it. */
  get carrier(): KitObject | null {
    return this.#state.carrier;
  }

  /** On a layer, and visible with all its parents. */
  get shown(): boolean {
    return this.#state.shown;
  }

  // Place and size

  get x(): number {
    return this.#state.x;
  }
  set x(x: number) {
    this.setPosition(x, this.#state.y);
  }

  get y(): number {
    return this.#state.y;
  }
  set y(y: number) {
    this.setPosition(this.#state.x, y);
  }

  get width(): number {
    return this.#state.width;
  }
  set width(width: number) {
    this.setSize(width, this.#state.height);
  }

  get height(): number {
    return this.#state.height;
  }
  set height(height: number) {
    this.setSize(this.#state.width, height);
  }

  /** The unscaled box's corner, wherever the pivot is. */
  get left(): number {
    const { x, width, pivotX, pivotIsAnchor } = this.#state;
    return pivotIsAnchor ? x - pivotX * width : x;
  }
  get top(): number {
    const { y, height, pivotY, pivotIsAnchor } = this.#state;
    return pivotIsAnchor ? y - pivotY * height : y;
  }

  setPosition(x: number, y: number): void {
    const state = this.#state;
    if (state.disposed || (x === state.x && y === state.y)) return;
    const dx = x - state.x;
    const dy = y - state.y;
    state.x = x;
    state.y = y;
    this.placeNode();
    if (state.ties) pull(state.ties, { x: dx, y: dy, width: 0, height: 0 });
    state.parent?.childChanged(this, 'place');
  }

  setSize(width: number, height: number): void {
    const state = this.#state;
    if (state.disposed) return;
    const w = limited(width, this.minWidth, this.maxWidth);
    const h = limited(height, this.minHeight, this.maxHeight);
    if (w === state.width && h === state.height) return;
    const dw = w - state.width;
    const dh = h - state.height;
    state.width = w;
    state.height = h;
    const { pivotX, pivotY, pivotIsAnchor } = state;
    if (pivotX !== 0 || pivotY !== 0) this.placeNode();
    this.sized();
    if (state.ties) {
      const x = pivotIsAnchor ? -pivotX * dw : 0;
      const y = pivotIsAnchor ? -pivotY * dh : 0;
      pull(state.ties, { x, y, width: dw, height: dh });
    }
    state.parent?.childChanged(this, 'size');
    if (state.listeners) this.emit('resize');
  }

  protected sized(): void {}

  get scaleX(): number {
    return this.#state.scaleX;
  }
  set scaleX(x: number) {
    this.setScale(x, this.#state.scaleY);
  }

  get scaleY(): number {
    return this.#state.scaleY;
  }
  set scaleY(y: number) {
    this.setScale(this.#state.scaleX, y);
  }

  setScale(x: number, y = x): void {
    if (this.#state.disposed) return;
    this.#state.scaleX = x;
    this.#state.scaleY = y;
    this.node.scale.set(x, y);
  }

  /** Degrees, clockwise. */
  get rotation(): number {
    return this.#state.rotation;
  }
  set rotation(degrees: number) {
    if (this.#state.disposed) return;
    this.#state.rotation = degrees;
    this.node.angle = degrees;
  }

  get pivotX(): number {
    return this.#state.pivotX;
  }
  get pivotY(): number {
    return this.#state.pivotY;
  }
  get pivotIsAnchor(): boolean {
    return this.#state.pivotIsAnchor;
  }

  /** Where scale and rotation have their centre, in fractions of the size; as the anchor also where x, y are. */
  setPivot(px: number, py: number, asAnchor = false): void {
    if (this.#state.disposed) return;
    this.#state.pivotX = px;
    this.#state.pivotY = py;
    this.#state.pivotIsAnchor = asAnchor;
    this.placeNode();
  }

  protected placeNode(): void {
    const { x, y, width, height, pivotX, pivotY, pivotIsAnchor } = this.#state;
    const { node } = this;
    const px = pivotX * width;
    const py = pivotY * height;
    node.pivot.set(px, py);
    if (pivotIsAnchor) node.position.set(x, y);
    else node.position.set(x + px, y + py);
  }

  get relations(): Relations {
    this.#state.relations ??= new Relations(this);
    return this.#state.relations;
  }

  /** Takes on a relation of another object to this one. */
  tie(tie: Tie): void {
    this.#state.ties ??= [];
    this.#state.ties.push(tie);
  }

  untie(tie: Tie): void {
    const rest = this.#state.ties?.filter(other => other !== tie);
    this.#state.ties = rest?.length ? rest : null;
  }

  /** Lets the others follow as if the object had just changed from this size to the present one. */
  pullFrom(width: number, height: number): void {
    const { width: w, height: h, ties } = this.#state;
    if (!ties || (w === width && h === height)) return;
    pull(ties, { x: 0, y: 0, width: w - width, height: h - height });
  }

  // Look

  get alpha(): number {
    return this.#state.alpha;
  }
  set alpha(alpha: number) {
    if (this.#state.disposed) return;
    this.#state.alpha = alpha;
    this.node.alpha = alpha;
  }

  get visible(): boolean {
    return (this.#state.veils & veils.own) === 0;
  }
  set visible(visible: boolean) {
    this.veil('own', !visible);
  }

  /** Not drawn and not touched, but otherwise as if it were: nothing plays anew when it comes back. */
  get hidden(): boolean {
    return (this.#state.veils & veils.hidden) !== 0;
  }
  set hidden(hidden: boolean) {
    if (hidden === this.hidden) return;
    this.veil('hidden', hidden);
    if (!hidden) this.revealed();
  }

  /** Whether the object keeps its place in a list that folds: all but `hidden` counts. */
  get present(): boolean {
    return (this.#state.veils & ~veils.hidden) === 0;
  }

  /** Adds or takes away one reason for not being drawn. */
  veil(reason: keyof typeof veils, on: boolean): void {
    const bits = on ? this.#state.veils | veils[reason] : this.#state.veils & ~veils[reason];
    if (this.#state.disposed || bits === this.#state.veils) return;
    this.#state.veils = bits;
    this.node.visible = bits === 0;
    this.refreshShown();
    this.#state.parent?.childChanged(this, 'veil');
  }

  get grayed(): boolean {
    return this.#state.grayed;
  }
  set grayed(grayed: boolean) {
    if (this.#state.disposed || grayed === this.#state.grayed) return;
    this.#state.grayed = grayed;
    const others = (this.node.filters ?? []).filter(filter => filter !== greyFilter());
    this.node.filters = grayed ? [...others, greyFilter()] : others;
  }

  get enabled(): boolean {
    return this.touchable && !this.#state.grayed;
  }
  set enabled(enabled: boolean) {
    this.touchable = enabled;
    this.grayed = !enabled;
  }

  // Events

  on(event: string, fn: EventListener, owner?: object): void {
    if (this.#state.disposed) return;
    this.#state.listeners ??= new Map();
    let list = this.#state.listeners.get(event);
    if (!list) {
      list = new CallbackList();
      this.#state.listeners.set(event, list);
    }
    list.add(fn, owner);
  }

  /** Drops all listeners of the event that are the given function and have the given owner, if any is given. */
  off(event: string, fn?: EventListener, owner?: object): void {
    const list = this.#state.listeners?.get(event);
    for (const entry of list?.entries ?? []) {
      if (fn && entry.callback !== fn) continue;
      if (owner && entry.owner !== owner) continue;
      list?.remove(entry.callback, entry.owner);
    }
  }

  emit(event: string, arg?: unknown): void {
    const list = this.#state.listeners?.get(event);
    if (!list) return;
    for (const entry of list.entries) {
      if (this.#state.disposed) return;
      if (list.isLive(entry)) callSafely(logError, entry.callback, entry.owner, arg);
    }
  }

  /** Whether anybody listens. */
  listens(event: string): boolean {
    return (this.#state.listeners?.get(event)?.entries.length ?? 0) > 0;
  }

  // Touch

  /** Acts as a tap, without look and sound, whether or not the object can be touched. */
  click(): void {
    if (this.#state.disposed) return;
    const { x, y } = this.toRoot(this.#state.width / 2, this.#state.height / 2);
    climb(chainOf(this), 'click', new Finger(-1, this, x, y));
  }

  respond(_event: PressEvent, _press: Finger): void {}

  /** Taps on this object, and on all that it holds, count for nothing; nor do they reach what lies behind. */
  get ignoresTaps(): boolean {
    return false;
  }

  /** A press on this object has become a scroll movement and will be no click. */
  dropPress(): void {}

  /** What a touch at this point hits. The point is in the space of `from`, a node above this one's. */
  hitTest(point: PointData, from: Container | null): KitObject | null {
    if (this.#state.veils !== 0 || !this.touchable) return null;
    const here = pointIn(this.node, from, point);
    const inside = here.x >= 0 && here.y >= 0 && here.x < this.#state.width && here.y < this.#state.height;
    if (this.clips && !inside) return null;
    const held = this.held;
    for (let i = held.length - 1; i >= 0; i--) {
      const hit = held[i]?.hitTest(here, this.node);
      if (hit) return hit;
    }
    return inside ? this.takes(here.x, here.y) : null;
  }

  protected takes(_x: number, _y: number): KitObject | null {
    return this.solid || pressEvents.some(event => this.listens(event)) ? this : null;
  }

  /** Whether what lies outside the rectangle is cut off. */
  protected get clips(): boolean {
    return false;
  }

  /** A point of this object in the root's units. */
  toRoot(x = 0, y = 0): PointData {
    const root = scene.layers[0];
    if (this.#state.disposed) return { x, y };
    return root ? root.node.toLocal({ x, y }, this.node) : this.node.toGlobal({ x, y });
  }

  fromRoot(x: number, y: number): PointData {
    if (this.#state.disposed) return { x, y };
    return this.node.toLocal({ x, y }, scene.layers[0]?.node);
  }

  // Life

  /** The objects that live in this one, back to front. */
  protected get held(): readonly KitObject[] {
    return nothing;
  }

  /** Takes an object in and mounts its node; the caller then lists it among `held`. */
  protected hold(object: KitObject, into: Container, index: number, parent: Component | null): void {
    const state = object.#state;
    state.carrier = this;
    state.parent = parent;
    into.addChildAt(object.node, index);
  }

  protected letGo(object: KitObject): void {
    object.#state.carrier = null;
    object.#state.parent = null;
    object.node.parent?.removeChild(object.node);
    object.refreshShown();
  }

  /** To be called when `held` or a reason to be shown has changed. */
  refreshShown(): void {
    const state = this.#state;
    const shown = (state.veils & ~veils.hidden) === 0 && this.underShown;
    if (shown === state.shown) return;
    state.shown = shown;
    this.shownChanged();
    const held = this.held;
    for (let i = 0; i < held.length; i++) held[i]?.refreshShown();
  }

  protected get underShown(): boolean {
    return this.#state.carrier?.shown ?? false;
  }

  protected shownChanged(): void {}

  /** This object, or one around it, is no longer `hidden`. */
  protected revealed(): void {
    for (const object of this.held) object.revealed();
  }

  removeFromParent(): void {
    this.#state.parent?.removeChild(this);
  }

  dispose(): void {
    const state = this.#state;
    if (state.disposed) return;
    // From here on setters do nothing, so whatever is called back now cannot bring the object to life again.
    state.disposed = true;
    state.parent?.removeChild(this);
    this.#disposeHeld();
    this.cleanUp();
    state.shown = false;
    state.relations?.clear();
    for (const tie of state.ties ?? []) if (!tie.object.disposed) tie.object.relations.remove(this);
    state.listeners = null;
    this.node.destroy({ children: true });
  }

  #disposeHeld(): void {
    if (this.held.length === 0) return;
    for (const object of this.held.slice()) {
      const state = object.#state;
      state.carrier = null;
      state.parent = null;
      object.dispose();
    }
  }

  protected cleanUp(): void {}

  // Packages

  setup(line: Line): void {
    if (line.max) [this.maxWidth, this.maxHeight] = line.max;
    if (line.pivot) this.setPivot(line.pivot[0], line.pivot[1], line.anchor);
    if (line.at) {
      const { at } = line;
      if (at.length === 4) this.setSize(at[2], at[3]);
      this.setPosition(at[0], at[1]);
    }
    if (line.scale) this.setScale(line.scale[0], line.scale[1]);
    if (line.rotate !== undefined) this.rotation = line.rotate;
    if (line.alpha !== undefined) this.alpha = line.alpha;
    if (line.hide) this.visible = false;
    if (line.gray !== undefined) this.grayed = line.gray;
    if (line.touch !== undefined) this.touchable = line.touch;
    if (line.solid) this.solid = true;
    if (line.data !== undefined) this.data = line.data;
  }

  join(_parent: Component, _line: Line): void {}
}

Object.assign(KitObject.prototype, {
  name: '',
  data: '',
  itemUrl: '',
  solid: false,
  touchable: true,
  minWidth: 0,
  minHeight: 0,
  maxWidth: 0,
  maxHeight: 0,
});

/** Ties that are added meanwhile do not count; removing one makes a new array. */
function pull(ties: readonly Tie[], shift: Shift): void {
  const count = ties.length;
  for (let index = 0; index < count; index++) ties[index]?.follow(shift);
}

function limited(size: number, min: number, max: number): number {
  const low = Math.max(size, min, 0);
  return max > 0 ? Math.min(low, max) : low;
}

/** Takes a point from the space of a node further up into this node's own. */
function pointIn(node: Container, from: Container | null, point: PointData): PointData {
  if (node === from) return point;
  const outer = node.parent ? pointIn(node.parent, from, point) : point;
  node.updateLocalTransform();
  return node.localTransform.applyInverse(outer);
}
