import type { Container } from 'pixi.js';
import { KitObject } from '../objects/object';
import type { Line } from '../packages/line';
import type { FillWay } from './fill_mesh';
import { PictureView } from './picture_view';

/** What images, clips and loaders have in common: one picture that can be coloured and partly shown. */
export abstract class Picture extends KitObject {
  protected readonly picture = new PictureView(this.node);

  /** What shaders are put on; it stays when the picture changes. */
  get view(): Container {
    return this.node;
  }

  /** Multiplies the picture's own colours; black gives a silhouette. */
  get color(): number {
    return this.node.tint;
  }
  set color(color: number) {
    if (!this.disposed) this.node.tint = color;
  }

  get fill(): FillWay {
    return this.picture.fill;
  }
  set fill(fill: FillWay) {
    if (!this.disposed) this.picture.setFill(fill, this.fillAmount);
  }

  /** The part that is shown, 0 to 1, when there is a fill direction. */
  get fillAmount(): number {
    return this.picture.amount;
  }
  set fillAmount(amount: number) {
    if (!this.disposed) this.picture.setFill(this.fill, amount);
  }

  protected override sized(): void {
    this.picture.place(0, 0, this.width, this.height);
  }

  override setup(line: Line): void {
    super.setup(line);
    if (line.color !== undefined) this.color = line.color;
    if (line.fill !== undefined) this.fill = line.fill;
  }
}
