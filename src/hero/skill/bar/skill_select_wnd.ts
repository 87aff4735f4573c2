/*
 * Lists the skills of the leader's career and passes a tapped one, with the slot, on to
 * SkillInfoWnd. open stores the slot and the ids before it sets the item count, because the
 * virtual list looks up the ids by index when it draws a cell.
 */
import { sdkStatisticBehavior } from '../../../core/native/analytics';
import { ScreenManager } from '../../../framework/screens';
import { UI_skill_set_wnd } from '../../../screen_bindings/skill';
import { Leader } from '../../role/leader';
import { career2Skills } from '../skill_tables';
import type { SkillChk } from './skill_chk';
import { SkillInfoWnd } from './skill_info_wnd';

/** The skills of the career, to choose one for a slot. */
export class SkillSelectWnd extends UI_skill_set_wnd {
  private slot = 0;
  private skIds: readonly number[] = [];

  override initUI(): void {
    super.initUI();
    this.modal = false;
    this.m_list.virtual = true;
    this.m_list.renderItem = (index, cell: SkillChk) => cell.bindSkId(this.skIds[index]);
    this.m_list.on('clickItem', this.choose, this);
    this.closeOnTap(this.m_btn_set);
  }

  override async open(slot: number): Promise<void> {
    const { career } = Leader.inst;
    this.slot = slot;
    this.skIds = career2Skills.getValue(career) ?? [];
    // Careers 1 and 2 have pages 0 and 1; from 3 on they share page 2.
    this.ctr_career.selectedIndex = Math.min(career - 1, 2);
    this.m_list.itemCount = this.skIds.length;
    sdkStatisticBehavior('Frequency', { trigger: '技能' });
    await super.open(slot);
  }

  private choose({ skId }: SkillChk): void {
    // Without a slot a tap does nothing.
    if (this.slot === 0) return;
    void ScreenManager.inst.open(SkillInfoWnd, skId, this.slot);
    void ScreenManager.inst.closeView(this);
  }
}
