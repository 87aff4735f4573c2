import { settings } from '../settings';
import { type ChildChange, Component } from './component';
import { Graph } from './graph';
import type { KitObject } from './object';
import { Window } from './window';

/** One of the sheets, from back to front, on which screens and windows lie. */
export class Layer extends Component {
  /** Covers the screen directly below the topmost modal window; without one it has no parent. */
  readonly modalLayer = new Graph();

  constructor() {
    super();
    this.modalLayer.solid = true;
    this.modalLayer.draw('rect');
    this.modalLayer.color = settings.modalLayerColor;
    this.modalLayer.alpha = settings.modalLayerAlpha;
    this.refreshShown();
  }

  get hasModal(): boolean {
    return this.modalLayer.parent !== null;
  }

  showWindow(window: Window): void {
    this.addChild(window);
    window.hidden = false;
    window.centreWhenAsked();
    window.requestFocus();
  }

  hideWindow(window: Window, remove = true): void {
    window.hide(remove);
  }

  hideWindowImmediately(window: Window, remove = true): void {
    if (window.parent === this) {
      if (remove) this.removeChild(window);
      else window.hidden = true;
    }
    this.placeModal();
  }

  /** The modal layer is needed again. */
  override removeChild(object: KitObject, dispose = false): void {
    super.removeChild(object, dispose && object !== this.modalLayer);
  }

  placeModal(): void {
    const top = this.children.findLast(child => child instanceof Window && child.modal && !child.hidden);
    if (!top) {
      this.removeChild(this.modalLayer);
      return;
    }
    const index = this.childIndex(top);
    const below = this.childIndex(this.modalLayer);
    if (below < 0) this.addChildAt(this.modalLayer, index);
    else if (below !== index - 1) this.setChildIndex(this.modalLayer, below < index ? index - 1 : index);
  }

  override childChanged(child: KitObject, change: ChildChange): void {
    super.childChanged(child, change);
    if (child === this.modalLayer || change === 'place' || change === 'size') return;
    if (change === 'added' && child instanceof Component && child.full)
      child.setSize(this.width, this.height);
    if (!(child instanceof Window)) return;
    if (change === 'added') child.layer = this;
    if (change === 'removed') child.layer = null;
    this.placeModal();
  }

  protected override sized(): void {
    super.sized();
    for (const child of this.children) {
      if (child instanceof Component && child.full) child.setSize(this.width, this.height);
      if (child instanceof Window) child.stayCentred();
    }
  }

  protected override get underShown(): boolean {
    return true;
  }

  /** Gives the layer its place on the screen, and the modal layer the whole screen in the layer's units. */
  fitTo(fitting: Fitting): void {
    this.setSize(fitting.width, fitting.height);
    this.setScale(fitting.scale);
    this.node.position.set(fitting.x, 0);
    const { screenWidth, screenHeight } = fitting;
    this.modalLayer.setSize(screenWidth, screenHeight);
    this.modalLayer.setPosition((fitting.width - screenWidth) / 2, (fitting.height - screenHeight) / 2);
  }

  /** Only `fitTo` moves a layer; the place that others set is theirs to read. */
  protected override placeNode(): void {}
}

export interface Fitting {
  /** Size of the layers. */
  readonly width: number;
  readonly height: number;
  /** Screen units for one unit of the layers. */
  readonly scale: number;
  /** Where the layers begin on the screen. */
  readonly x: number;
  /** The visible screen in units of the layers. */
  readonly screenWidth: number;
  readonly screenHeight: number;
}
