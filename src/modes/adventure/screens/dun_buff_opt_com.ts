import { ColorMarkup } from '../../../framework/markup';
import { UI_stage_dungeon_buff_chk } from '../../../screen_bindings/common';
import type { DunBuff } from '../dun_buff';

/** One of the buffs among which the player picks. */
export class DunBuffOptCom extends UI_stage_dungeon_buff_chk {
  override onConstruct(): void {
    super.onConstruct();
    this.m_desc.parser = ColorMarkup.parse;
  }

  setBuff({ skillDef, level, max, desc, type }: DunBuff): void {
    this.m_icon.url = skillDef.url;
    this.m_title.text = skillDef.name;
    // What the hero has before the pick.
    this.m_level.text = `${level - 1}/${max}`;
    this.m_desc.text = desc;
    this.ctr_type.selectedIndex = type - 1;
  }
}
