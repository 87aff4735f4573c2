/*
 * Shows a small text popup next to an anchor. `open` stores the content and `update` turns it into
 * text, once for most contents and every second for stamina. The back key and `close` lead to the
 * same end, where the timer is removed.
 */
import { TEXT } from '../../core/config/text';
import { makePopupAlignToObj } from '../../core/misc/animations';
import { ResType } from '../../core/player/res_type';
import { ResourceMgr } from '../../core/player/resource_mgr';
import { ColorMarkup } from '../../framework/markup';
import { ScreenManager } from '../../framework/screens';
import { isTextId } from '../../framework/text';
import { TimerService } from '../../framework/timers';
import type { KitObject } from '../../kit/objects/object';
import { UI_desc_tips } from '../../screen_bindings/common';

/** A kind of resource, the id of a text, or the text itself. */
type Content = ResType | string;

/**
 * The text "0" would otherwise be looked up as an id, so it is shown as it stands.
 */
function describe(content: Content): string {
  if (typeof content === 'number') return ResourceMgr.resType2DetailWithTimer(content);
  return isTextId(content) && content !== '0' ? TEXT(content) : content;
}

/** Explains something beside the object that was touched. */
export class DescTipsWnd extends UI_desc_tips {
  private content: Content = '';

  override initUI(): void {
    super.initUI();
    // Keeps the backdrop away, which is held for modal windows alone.
    this.modal = false;
    this.m_text.parser = ColorMarkup.parse;
  }

  override async open(content: Content, anchor?: KitObject): Promise<void> {
    await super.open(content, anchor);
    this.content = content;
    this.update();
    // Its description counts down to the next refill.
    if (content === ResType.T_JL) TimerService.inst.add(1000, -1, this.update, this);
    // Comes after the text is set, so that the popup is aligned with its content in place.
    makePopupAlignToObj(this, anchor);
  }

  private update(): void {
    this.m_text.text = describe(this.content);
  }

  override async close(): Promise<void> {
    // The timer repeats without end and would go on updating a closed window.
    TimerService.inst.remove(this.update, this);
    await super.close();
  }

  override handleBackKey(): boolean {
    void ScreenManager.inst.closeView(this);
    return true;
  }
}
