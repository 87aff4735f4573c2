/*
 * Draws one floor in a virtual list and opens its details on a click. A cell is handed one floor
 * after another, so `bind` sets the fixed texts itself and leaves what may change to the observer.
 */
import { ModelBinding, observes } from '../../../framework/binding';
import { ScreenManager } from '../../../framework/screens';
import { duration } from '../../../framework/text';
import { Leader } from '../../../hero/role/leader';
import { UI_btn_dungeon } from '../../../screen_bindings/common';
import { Dungeon } from './dungeon';
import { DungeonInfoWnd } from './dungeon_info_wnd';

/** One floor in the list of the dungeon. */
export class DungeonBtn extends UI_btn_dungeon {
  private floor: Dungeon | null = null;

  override onConstruct(): void {
    super.onConstruct();
    this.on('click', () => {
      if (this.floor) void ScreenManager.inst.open(DungeonInfoWnd, this.floor.dunId);
    });
  }

  bind(floor: Dungeon): void {
    // The cell may still observe the floor it showed before, whose changes would otherwise go on
    // repainting it.
    ModelBinding.unbindAll(this);
    this.floor = floor;
    this.m_title.text = floor.title;
    this.m_level.text = floor.levelName;
    // Read once for each binding: a battle that begins later does not move this mark.
    this.ctr_now.selectedIndex = floor.dunId === Leader.inst.dungeon.curDunId ? 1 : 0;
    ModelBinding.bind(this, floor);
  }

  @observes(() => Dungeon, 'unlock', 'bestPassTime')
  protected update(): void {
    if (!this.floor) return;
    const { unlock, bestPassTime } = this.floor;
    this.ctr_status.selectedIndex = unlock ? 1 : 0;
    this.m_record.text = bestPassTime > 0 ? duration(bestPassTime, 'hms') : '';
    // The hint marks a floor that is open but has no finished time yet.
    this.m_new_hint.visible = unlock && bestPassTime <= 0;
  }

  protected override cleanUp(): void {
    ModelBinding.unbindAll(this);
    super.cleanUp();
  }
}
