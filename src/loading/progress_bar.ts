/*
 * Draws a gold fill over a dark track, both centred on the container's origin. Setting value
 * redraws the fill; the bar starts with alpha 0, so it stays unseen until its user raises that.
 */
import { Container, FillGradient, Graphics } from 'pixi.js';

const width = 320;
const height = 8;

function gold(): FillGradient {
  return new FillGradient({
    end: { x: 1, y: 0 },
    colorStops: [
      { offset: 0, color: '#8a6a34' },
      { offset: 1, color: '#f4d594' },
    ],
  });
}

/** A bar around its own middle. */
export class ProgressBar extends Container {
  private readonly fill = new Graphics();
  private readonly color = gold();
  private shown = 0;

  constructor() {
    super({ label: 'bar', alpha: 0 });
    const track = new Graphics().roundRect(-width / 2, -height / 2, width, height, height / 2);
    track.fill({ color: 0x0b0a10, alpha: 0.75 }).stroke({ color: 0x8a7a5a, width: 1, alpha: 0.7 });
    this.addChild(track, this.fill);
  }

  /** 0 to 1. */
  get value(): number {
    return this.shown;
  }

  /**
   * At 0.5 the fill is 160 long; at 0.01 the computed 3.2 is raised to 8.
   */
  set value(value: number) {
    this.shown = value;
    // Never shorter than its round ends.
    const length = Math.max(height, width * value);
    this.fill.clear();
    // At 0 nothing is drawn, since the minimum length would show progress already.
    if (value > 0) this.fill.roundRect(-width / 2, -height / 2, length, height, height / 2).fill(this.color);
  }
}
