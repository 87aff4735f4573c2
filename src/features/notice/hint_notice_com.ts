/*
 * Adds a line to the list each time the manager's signal changes, from `init` until `cleanUp` ends
 * the binding.
 */
import { ModelBinding, observes } from '../../framework/binding';
import { UI_notice_wnd } from '../../screen_bindings/common';
import type { HintNoticeItemCom } from './hint_notice_item_com';
import { NoticeMgr } from './notice_mgr';

/** The lines float in below each other, the newest one last. */
export class HintNoticeCom extends UI_notice_wnd {
  init(): void {
    ModelBinding.bind(this, NoticeMgr.inst);
  }

  @observes(() => NoticeMgr, 'newHintSignal')
  protected showLatest(): void {
    // Binding also calls this once, so a notice from before `init` appears at once; when there is
    // none, no line is added.
    const note = NoticeMgr.inst.getLatestHint();
    if (note) (this.m_list.addItem() as HintNoticeItemCom).bind(note);
  }

  protected override cleanUp(): void {
    ModelBinding.unbindAll(this);
    super.cleanUp();
  }
}
