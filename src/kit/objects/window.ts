import { Component } from './component';
import type { Layer } from './layer';

/** A component that lies on a layer and may keep touches from what is behind it. */
export class Window extends Component {
  /** The layer on which the window lies; kept by the layer. */
  layer: Layer | null = null;

  #modal = false;
  /** Asked for before the window lies on a layer. */
  #centreNext = false;
  /** Where centring has put the window. It is kept there until somebody moves it. */
  #centre: { x: number; y: number } | null = null;

  constructor() {
    super();
    this.solid = true;
  }

  /** Nothing behind the window can be touched. */
  get modal(): boolean {
    return this.#modal;
  }

  set modal(modal: boolean) {
    if (modal === this.#modal) return;
    this.#modal = modal;
    this.layer?.placeModal();
  }

  /** Centres the window on its layer, now or when it is shown next, and keeps it there. */
  center(): void {
    if (this.layer) this.#moveToCentre(this.layer);
    else this.#centreNext = true;
  }

  #moveToCentre(layer: Layer): void {
    const x = this.x - this.left + (layer.width - this.width) / 2;
    const y = this.y - this.top + (layer.height - this.height) / 2;
    this.setPosition(x, y);
    this.#centre = { x, y };
  }

  /** Called by the layer when it shows the window. */
  centreWhenAsked(): void {
    if (this.#centreNext) this.center();
    else this.stayCentred();
    this.#centreNext = false;
  }

  /** To be called when the window or its layer has another size, or may have got one while the window was away. */
  stayCentred(): void {
    const centre = this.#centre;
    if (this.layer && centre?.x === this.x && centre.y === this.y) this.#moveToCentre(this.layer);
  }

  protected override sized(): void {
    super.sized();
    this.stayCentred();
  }

  /** Brings the window to the front of its layer. */
  requestFocus(): void {
    this.layer?.setChildIndex(this, this.layer.children.length - 1);
  }

  /** Takes the window off its layer; with `remove` false it only stops being drawn. */
  hide(remove = true): void {
    this.layer?.hideWindowImmediately(this, remove);
  }
}
