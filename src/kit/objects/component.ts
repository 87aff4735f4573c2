import { Container, Graphics } from 'pixi.js';
import { clamp } from '../../framework/geometry';
import type { Finger, PressEvent } from '../input/press';
import { ScrollPane } from '../lists/scroll_pane';
import type { Line } from '../packages/line';
import type { Controller } from '../pages/controller';
import type { Transition } from '../transitions/transition';
import { KitObject, ownerOf } from './object';

export type ChildChange = 'added' | 'removed' | 'order' | 'place' | 'size' | 'veil';

/** A component whose size follows one of its children. */
interface Growth {
  readonly child: KitObject;
  /** What the component is larger than the child. */
  marginX: number;
  marginY: number;
  state: 'rest' | 'resized' | 'growing';
}

/** What a component keeps; one object for the reason that its base class names. */
class Contents {
  children: KitObject[] = [];
  readonly controllers: Controller[] = [];
  readonly transitions: Transition[] = [];
  scroll: ScrollPane | null = null;
  mask: Graphics | null = null;
  growth: Growth | null = null;

  /** `inner`: where the children's nodes are: the node itself, or one inside it that scrolls. */
  constructor(public inner: Container) {}
}

export class Component extends KitObject {
  /** A press outside emits "outside", while the component lies on a layer. */
  declare popup: boolean;
  /** Takes the size of the layer on which it is placed. */
  declare full: boolean;

  readonly #contents = new Contents(this.node);

  get controllers(): Controller[] {
    return this.#contents.controllers;
  }

  get transitions(): Transition[] {
    return this.#contents.transitions;
  }

  get children(): readonly KitObject[] {
    return this.#contents.children;
  }

  get scroll(): ScrollPane | null {
    return this.#contents.scroll;
  }

  addChild<T extends KitObject>(object: T): T {
    return this.addChildAt(object, this.#contents.children.length);
  }

  addChildAt<T extends KitObject>(object: T, index: number): T {
    if (this.disposed || object.disposed) return object;
    if (object.parent === this) {
      this.setChildIndex(object, index);
      return object;
    }
    object.parent?.removeChild(object);
    const { children, inner } = this.#contents;
    const at = clamp(index, 0, children.length);
    this.hold(object, inner, this.#nodeIndex(at), this);
    if (at === children.length) children.push(object);
    else children.splice(at, 0, object);
    object.refreshShown();
    this.childChanged(object, 'added');
    return object;
  }

  removeChild(object: KitObject, dispose = false): void {
    const index = this.#contents.children.indexOf(object);
    if (index < 0) return;
    this.#contents.children.splice(index, 1);
    this.letGo(object);
    this.childChanged(object, 'removed');
    if (dispose) object.dispose();
  }

  removeChildren(dispose = false): void {
    for (const child of this.#contents.children.slice()) this.removeChild(child, dispose);
    if (dispose) this.#disposeMounted();
  }

  childIndex(object: KitObject): number {
    return this.#contents.children.indexOf(object);
  }

  setChildIndex(object: KitObject, index: number): void {
    const from = this.#contents.children.indexOf(object);
    const to = clamp(index, 0, this.#contents.children.length - 1);
    if (from < 0 || from === to) return;
    this.#contents.children.splice(from, 1);
    this.#contents.inner.removeChild(object.node);
    this.#contents.inner.addChildAt(object.node, this.#nodeIndex(to));
    this.#contents.children.splice(to, 0, object);
    this.childChanged(object, 'order');
  }

  childAt(index: number): KitObject | null {
    return this.#contents.children[index] ?? null;
  }

  child<T extends KitObject = KitObject>(name: string): T | null {
    return named(this.#contents.children, name) as T | null;
  }

  controller(name: string): Controller | null {
    return named(this.controllers, name);
  }

  transition(name: string): Transition | null {
    return named(this.transitions, name);
  }

  /** Takes the size of the scrolled content from the children. */
  updateBounds(): void {
    this.#contents.scroll?.followContent();
  }

  /** How far the children that are shown reach to the right and down. */
  contentSize(): { width: number; height: number } {
    let width = 0;
    let height = 0;
    for (const child of this.#contents.children) {
      if (!child.present) continue;
      width = Math.max(width, child.left + child.width * Math.abs(child.scaleX));
      height = Math.max(height, child.top + child.height * Math.abs(child.scaleY));
    }
    return { width, height };
  }

  /** Called for every change of a child that others may have to answer. */
  childChanged(child: KitObject, change: ChildChange): void {
    const { growth, scroll } = this.#contents;
    if (change === 'size' && growth?.child === child) this.#grow();
    scroll?.contentChanged();
  }

  /** From now on nothing is drawn outside the component's rectangle. */
  cutOff(): void {
    if (this.#contents.mask) return;
    const mask = new Graphics();
    this.#contents.mask = mask;
    this.node.addChild(mask);
    this.node.mask = mask;
    this.#drawMask();
  }

  /** Puts the children's nodes into a container that can be moved behind the component's rectangle. */
  loosen(): Container {
    const inner = new Container();
    for (const child of this.#contents.children) inner.addChild(child.node);
    this.node.addChild(inner);
    this.#contents.inner = inner;
    this.cutOff();
    return inner;
  }

  #drawMask(): void {
    this.#contents.mask?.clear().rect(0, 0, this.width, this.height).fill(0xffffff);
  }

  /** Where the node of a child belongs; engine nodes may stand between those of the children. */
  #nodeIndex(index: number): number {
    const { children, inner } = this.#contents;
    const next = children[index]?.node;
    return next?.parent === inner ? inner.getChildIndex(next) : inner.children.length;
  }

  // Size

  override setSize(width: number, height: number): void {
    const growth = this.#contents.growth;
    if (growth?.state !== 'rest') {
      super.setSize(width, height);
      return;
    }
    growth.state = 'resized';
    super.setSize(width, height);
    growth.state = 'rest';
    const ways = growth.child.relations.to(this);
    if (!ways.includes('w')) growth.marginX = this.width - growth.child.width;
    if (!ways.includes('h')) growth.marginY = this.height - growth.child.height;
    this.#grow();
  }

  protected override sized(): void {
    this.#drawMask();
    this.#contents.scroll?.contentChanged();
  }

  /** From now on the component is larger than this child by these margins, whatever size the child has. */
  growWith(child: KitObject, marginX: number, marginY: number): void {
    this.#contents.growth = { child, marginX, marginY, state: 'rest' };
    this.#grow();
  }

  /** Whether the target is just following the child, which then does not answer in turn. */
  growsWith(child: KitObject, target: KitObject): boolean {
    return (
      target === this && this.#contents.growth?.child === child && this.#contents.growth.state === 'growing'
    );
  }

  #grow(): void {
    const growth = this.#contents.growth;
    if (growth?.state !== 'rest') return;
    growth.state = 'growing';
    super.setSize(growth.child.width + growth.marginX, growth.child.height + growth.marginY);
    growth.state = 'rest';
  }

  // What the base class asks for

  protected override get held(): readonly KitObject[] {
    return this.#contents.children;
  }

  protected override get clips(): boolean {
    return this.#contents.mask !== null;
  }

  protected override shownChanged(): void {
    for (const transition of this.transitions) {
      if (transition.auto) transition.follow(this.shown);
    }
  }

  override respond(event: PressEvent, press: Finger): void {
    if (event === 'touchBegin') this.#contents.scroll?.pressed(press);
  }

  override setup(line: Line): void {
    super.setup(line);
    if (line.scroll && !this.#contents.scroll) {
      this.solid = true;
      this.#contents.scroll = new ScrollPane(this, line.scroll);
    }
    for (const name in line.pages) {
      const controller = this.controller(name);
      if (controller) controller.selectedIndex = line.pages[name] ?? 0;
    }
  }

  /** Finds the children and controllers that the class works with. */
  findParts(): void {}

  protected override cleanUp(): void {
    for (const transition of this.transitions) transition.stop();
    for (const controller of this.controllers) controller.off('change');
    const contents = this.#contents;
    contents.scroll?.end();
    contents.mask?.destroy();
    this.#disposeMounted();
    contents.children = [];
  }

  /** Screen objects whose node was added straight to this one's, without being children. */
  #disposeMounted(): void {
    for (const node of [...this.node.children]) {
      const object = ownerOf(node);
      if (object && object.parent !== this) object.dispose();
    }
  }
}

Object.assign(Component.prototype, { popup: false, full: false });

function named<T extends { readonly name: string }>(parts: readonly T[], name: string): T | null {
  for (const part of parts) if (part.name === name) return part;
  return null;
}
