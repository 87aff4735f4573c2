import { playTrans } from '../../core/misc/animations';
import { ColorMarkup } from '../../framework/markup';
import type { Tip } from '../../framework/tips';
import { build } from '../../kit/binding';
import { Root } from '../../kit/root';
import { UI_tips } from '../../screen_bindings/basic';

/** A short text that floats away by itself. */
export class TipsCom extends UI_tips implements Tip {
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
    this.setPosition((Root.inst.width - this.width) / 2, Root.inst.height / 3);
    await playTrans(this.tra_float);
  }
}
