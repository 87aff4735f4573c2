/*
 * Keeps a grip's length and place on its track in step with a pane: setting the target moves the
 * "scroll" listener over and lays the grip out at once, then each "scroll" event does so again.
 */
import { Component } from '../objects/component';
import type { KitObject } from '../objects/object';
import type { ScrollPane } from './scroll_pane';

/** Shows which part of a scrolled content is in view. */
export class ScrollBar extends Component {
  #target: ScrollPane | null = null;
  #track: KitObject | null = null;
  #grip: KitObject | null = null;

  get target(): ScrollPane | null {
    return this.#target;
  }
  set target(target: ScrollPane | null) {
    this.#target?.component.off('scroll', this.#follow, this);
    this.#target = target;
    target?.component.on('scroll', this.#follow, this);
    this.#follow();
  }

  #follow(): void {
    const [pane, track, grip] = [this.#target, this.#track, this.#grip];
    // Without a pane or before findParts has found both children, nothing is laid out.
    if (!pane || !track || !grip) return;
    if (track.height >= track.width) {
      // A view of 200 on content of 800 gives a track of 100 a grip of 25; at y 600 it starts at
      // 75 and ends with the track. Empty content divides by 1, not 0.
      const part = Math.min(1, pane.viewHeight / Math.max(1, pane.contentHeight));
      grip.height = track.height * part;
      grip.y = track.y + (track.height * pane.y) / Math.max(1, pane.contentHeight);
    } else {
      const part = Math.min(1, pane.viewWidth / Math.max(1, pane.contentWidth));
      grip.width = track.width * part;
      grip.x = track.x + (track.width * pane.x) / Math.max(1, pane.contentWidth);
    }
  }

  override findParts(): void {
    super.findParts();
    this.#track = this.child('bar');
    this.#grip = this.child('grip');
  }
}
