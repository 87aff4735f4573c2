/*
 * Fills up to three slots with the hero's blessings and reports back through `done` once the
 * player has dismissed the window.
 */
import type { SkillDef } from '../../battle/skills/skill_def';
import { playTrans } from '../../core/misc/animations';
import { ColorMarkup } from '../../framework/markup';
import { UI_rift_skill_wnd } from '../../screen_bindings/common';
import { Answer } from '../../screens/answer';

/** Shows the blessings before a rift battle, which begins when the window has closed. */
export class RiftSkillWnd extends UI_rift_skill_wnd {
  private readonly answer = new Answer<[]>(this);

  override initUI(): void {
    super.initUI();
    this.modal = false;
    this.closeOnTap(this.m_btn_confirm);
  }

  override async open(blessings: readonly SkillDef[], done?: () => void): Promise<void> {
    // Taken before the first await, so `done` is already held if the window closes while it opens.
    this.answer.promise(done);
    await super.open();
    // Slots beyond the blessings are hidden: two blessings leave the third slot invisible, and a
    // fourth would not be shown.
    for (const [index, slot] of [this.m_s1, this.m_s2, this.m_s3].entries()) {
      const blessing = blessings.at(index);
      slot.visible = blessing !== undefined;
      if (!blessing) continue;
      slot.m_icon.url = blessing.url;
      slot.m_title.text = blessing.name;
      slot.m_desc.parser = ColorMarkup.parse;
      slot.m_desc.text = blessing.desc;
    }
    await playTrans(this.tra_open);
  }
}
