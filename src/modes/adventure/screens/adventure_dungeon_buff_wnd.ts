/*
 * Lists the buffs of the running dungeon, and fills the list anew when the bound dungeon's count
 * of them changes.
 */
import { ModelBinding, observes } from '../../../framework/binding';
import { Leader } from '../../../hero/role/leader';
import { UI_stage_dungeon_skill_wnd } from '../../../screen_bindings/common';
import { AdvDun } from '../adventures';
import { fillBuffList } from './buff_list';

/** The buffs that the hero has gathered in the running dungeon. */
export class AdventureDungeonBuffWnd extends UI_stage_dungeon_skill_wnd {
  override initUI(): void {
    super.initUI();
    this.closeOnTap(this.m_btn_set);
  }

  override async open(): Promise<void> {
    await super.open();
    ModelBinding.bind(this, Leader.inst.adventure.dun);
  }

  @observes(() => AdvDun, 'buffCnt')
  protected updateBuffs(): void {
    // The count is merely the signal; the buffs are read from the model, and without a dungeon the
    // list is empty.
    fillBuffList(this.m_list, Leader.inst.adventure.dun?.buffs ?? []);
  }
}
