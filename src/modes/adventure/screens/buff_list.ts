/*
 * Fills a list with buffs and opens a popup with the name, level and text of the one tapped.
 */
import { formatStr } from '../../../core/misc/values';
import { ScreenManager } from '../../../framework/screens';
import type { List } from '../../../kit/lists/list';
import type { KitObject } from '../../../kit/objects/object';
import type { UI_skill_item } from '../../../screen_bindings/skill';
import { DescTipsWnd } from '../../../screens/common/desc_tips_wnd';
import type { DunBuff } from '../dun_buff';

/** Shows the buffs of a run in cells of the skill package; a tap explains one. */
export function fillBuffList(list: List, buffs: readonly DunBuff[]): void {
  list.virtual = true;
  list.renderItem = (index, cell: UI_skill_item) => {
    const { skillDef, level, max, type } = buffs[index];
    cell.m_icon.url = skillDef.url;
    cell.m_level.text = `${level}/${max}`;
    // Types count from 1 and pages from 0, so type 3 shows page 2.
    cell.ctr_type.selectedIndex = type - 1;
  };
  // The same list is filled again when buffs change. A handler left from before would open a
  // second popup, from the old buffs.
  list.off('clickItem');
  list.on('clickItem', (cell: KitObject) => {
    const { skillDef, level, desc } = buffs[list.indexOf(cell)];
    const text = [skillDef.name, formatStr('{0}级', level), desc].join('\n');
    void ScreenManager.inst.openPopup(DescTipsWnd, text, cell);
  });
  // Set last, when the renderer is in place.
  list.itemCount = buffs.length;
}
