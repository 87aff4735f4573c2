/*
 * Shows a note's text and follows its `expired` mark, which the manager sets; the line then plays
 * its exit and removes itself from the list.
 */
import { playTrans } from '../../core/misc/animations';
import { ModelBinding, observes } from '../../framework/binding';
import { ColorMarkup } from '../../framework/markup';
import { UI_notice_item } from '../../screen_bindings/common';
import { HintNote } from './notice_mgr';

/** Shows one line until that has had its time. */
export class HintNoticeItemCom extends UI_notice_item {
  bind(note: HintNote): void {
    this.m_title.parser = ColorMarkup.parse;
    this.m_title.text = note.text;
    ModelBinding.bind(this, note);
  }

  @observes(() => HintNote, 'expired')
  protected async leaveWhenExpired(expired: boolean): Promise<void> {
    // The binding reports the current value too, which is false for a fresh note.
    if (!expired) return;
    await playTrans(this.tra_leave);
    this.dispose();
  }
}
