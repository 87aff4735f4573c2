import { Graphics, Sprite, Texture } from 'pixi.js';
import type { Line } from '../packages/line';
import { KitObject } from './object';

export type Shape = 'rect' | 'circle' | 'round';

/** A plain filled shape, with an outline when `line` is above 0. */
export class Graph extends KitObject {
  /** A plain rectangle is a stretched white dot, which costs less than a drawing. */
  #content: Sprite | Graphics | null = null;
  #shape: Shape = 'rect';
  #corner = 0;
  #line = 0;
  #lineColor = 0;
  #color = 0xffffff;

  get color(): number {
    return this.#color;
  }
  set color(color: number) {
    if (this.disposed || color === this.#color) return;
    this.#color = color;
    this.#redraw();
  }

  draw(shape: Shape, corner = 0, line = 0, lineColor = 0): void {
    if (this.disposed) return;
    this.#shape = shape;
    this.#corner = corner;
    this.#line = line;
    this.#lineColor = lineColor;
    this.#redraw();
  }

  protected override sized(): void {
    this.#redraw();
  }

  /** Destroyed together with its parent, a drawing would keep its geometry for another minute. */
  protected override cleanUp(): void {
    if (this.#content instanceof Graphics) this.#content.destroy();
  }

  /** The ground of a panel keeps touches from what lies behind the panel. */
  protected override takes(x: number, y: number): KitObject | null {
    return super.takes(x, y) ?? this.parent;
  }

  override setup(line: Line): void {
    const reshaped = line.shape !== undefined || line.line !== undefined;
    this.#color = line.color ?? this.#color;
    if (reshaped) {
      this.#shape = line.shape ?? this.#shape;
      this.#corner = line.corner ?? 0;
      this.#line = line.line ?? 0;
      this.#lineColor = line.lineColor ?? 0;
    }
    const { width, height } = this;
    super.setup(line);
    // A new size has drawn everything already.
    const resized = width !== this.width || height !== this.height;
    if (!resized && (reshaped || line.color !== undefined)) this.#redraw();
  }

  #redraw(): void {
    const plain = this.#shape === 'rect' && this.#line === 0;
    if (this.#content instanceof Sprite !== plain) this.#clear();
    if (this.width <= this.#line || this.height <= this.#line) this.#clear();
    else if (plain) this.#stretchDot();
    else this.#draw();
  }

  #clear(): void {
    this.#content?.destroy();
    this.#content = null;
  }

  #show<T extends Sprite | Graphics>(content: T): T {
    this.#content = content;
    this.node.addChildAt(content, 0);
    return content;
  }

  #stretchDot(): void {
    const dot = this.#content instanceof Sprite ? this.#content : this.#show(new Sprite(Texture.WHITE));
    dot.setSize(this.width, this.height);
    dot.tint = this.#color;
  }

  #draw(): void {
    const { width, height } = this;
    const line = this.#line;
    const graphics = this.#content instanceof Graphics ? this.#content.clear() : this.#show(new Graphics());
    // The outline lies inside the rectangle.
    const box = [line / 2, line / 2, width - line, height - line] as const;
    const corner = this.#shape === 'circle' ? Math.min(width, height) / 2 : this.#corner;
    if (this.#shape === 'rect') graphics.rect(...box);
    else graphics.roundRect(...box, Math.max(0, corner - line / 2));
    graphics.fill(this.#color);
    if (line > 0) graphics.stroke({ width: line, color: this.#lineColor });
  }
}
