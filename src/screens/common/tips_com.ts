/*
 * Puts a tip in the middle of the root's width, a third of the way down, and plays its floating
 * animation, after moving the other tips of the same parent up by its own height and a gap.
 */
import { playTrans } from '../../core/misc/animations';
import { ColorMarkup } from '../../framework/markup';
import type { Tip } from '../../framework/tips';
import { stopTweens, tween } from '../../framework/tweens';
import { Root } from '../../kit/objects/root';
import { build } from '../../kit/packages/binding';
import { UI_tips } from '../../screen_bindings/basic';

const GAP = 6;
const RISE_MS = 150;

/** A short text that floats away by itself. Newer ones push it up, so that all can be read. */
export class TipsCom extends UI_tips implements Tip {
  private restingY = 0;

  static override create(): TipsCom {
    return build(TipsCom.URL, TipsCom);
  }

  override onConstruct(): void {
    super.onConstruct();
    this.touchable = false;
    this.m_text.parser = ColorMarkup.parse;
  }

  async show(text: string): Promise<void> {
    this.m_text.text = text;
    this.restingY = Root.inst.height / 3;
    this.setPosition((Root.inst.width - this.width) / 2, this.restingY);
    for (const other of this.parent?.children ?? []) {
      if (other instanceof TipsCom && other !== this) other.rise(this.height + GAP);
    }
    await playTrans(this.tra_float);
  }

  private rise(distance: number): void {
    // Counts from the place the tip is heading for, not from where it is: two pushes of 36 take
    // 300 to 228, even when the second interrupts the first.
    this.restingY -= distance;
    stopTweens(this);
    tween<TipsCom>(this, { y: this.restingY }, RISE_MS, 'quadOut');
  }
}
