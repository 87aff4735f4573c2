/*
 * Rolls a title from one text to another with two labels. The first holds the old text and the
 * second the new; when the transition ends, `setText` puts the new text back into the first label.
 */
import { playTrans, stopTrans } from '../../core/misc/animations';
import type { Transition } from '../../kit/transitions/transition';
import { UI_btn_level_txt_com } from '../../screen_bindings/common';

/** The name of a stage, which rolls on to that of another. */
export class MapBtnTextCom extends UI_btn_level_txt_com {
  /** Only the newest change may end. */
  private changes = 0;

  setText(text: string): void {
    this.changes++;
    stopTrans(this.tra_up);
    stopTrans(this.tra_down);
    this.m_title1.text = text;
    this.m_title1.y = 0;
    this.m_title2.text = '';
    this.m_title2.y = this.m_title1.height;
  }

  pageUp(text: string, oldText: string): Promise<void> {
    return this.roll(this.tra_up, text, oldText);
  }

  pageDown(text: string, oldText: string): Promise<void> {
    return this.roll(this.tra_down, text, oldText);
  }

  private async roll(transition: Transition, text: string, oldText: string): Promise<void> {
    this.setText(oldText);
    // Read after `setText`, which has just raised it. If a second roll raises it from 1 to 2, the
    // first one ends with 1 and leaves the labels alone.
    const change = this.changes;
    this.m_title2.text = text;
    await playTrans(transition);
    if (change === this.changes) this.setText(text);
  }
}
