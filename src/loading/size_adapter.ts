import type { Sprite } from 'pixi.js';
import { NodeComponent } from '../engine/component';
import { view } from '../engine/stage';

/** Keeps a picture as large as the visible screen. */
export class SizeAdapter extends NodeComponent {
  declare readonly node: Sprite;
  /** Keeps the picture's shape, and lets it reach beyond the screen on one side. */
  adjScale = false;

  override onLoad(): void {
    this.fit();
    view.onResize(() => this.fit(), this.node);
  }

  private fit(): void {
    const { visibleWidth, visibleHeight } = view;
    const { width, height } = this.node.texture;
    if (this.adjScale) this.node.scale.set(Math.max(visibleWidth / width, visibleHeight / height));
    else this.node.setSize(visibleWidth, visibleHeight);
  }
}
