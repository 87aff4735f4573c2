/*
 * Draws one level of the career track and opens the skill that this level unlocks. The track's
 * list calls bindLevel when a row takes on a level, and the look then comes from the leader and
 * the career table as they stand at that moment. The click handlers are attached once and read the
 * stored level when tapped, so they stay right for a reused row.
 */
import { Data } from '../../../core/config/data';
import { showDescTipsWnd } from '../../../core/misc/dialogs';
import { formatStr } from '../../../core/misc/values';
import { ResType } from '../../../core/player/res_type';
import { ColorMarkup } from '../../../framework/markup';
import { ScreenManager } from '../../../framework/screens';
import { UI_level_item } from '../../../screen_bindings/trainer';
import { SkillInfoWnd } from '../../skill/bar/skill_info_wnd';
import { careerAndUnlockLevel2SkIds } from '../../skill/skill_tables';
import { Leader } from '../leader';

/** Pages of the controller "status". */
enum Progress {
  Plain,
  Next,
  Reached,
  Locked,
}

/** Pages of the controller "type". */
enum Look {
  Level = 1,
  Beginning = 3,
}

/** One career level on the track. */
export class CareerItemCom extends UI_level_item {
  private clevel = 0;

  override onConstruct(): void {
    super.onConstruct();
    this.m_skill_desc.parser = ColorMarkup.parse;
    this.m_skill.on('click', this.showSkill, this);
    this.m_item.on('click', () => showDescTipsWnd(ResType.T_SP, this.m_item));
  }

  bindLevel(clevel: number): void {
    const isFirst = clevel === 1;
    // The table tells what it takes to leave a level.
    const neededLevel = Data.career_level.get(clevel - 1)?.level ?? 0;
    this.clevel = clevel;
    this.m_level.text = formatStr('等级{0}', clevel);
    this.m_lock.text = formatStr('需要角色等级{0}', neededLevel);
    this.ctr_status.selectedIndex = progressAt(clevel, neededLevel);
    this.ctr_type.selectedIndex = isFirst ? Look.Beginning : Look.Level;
    // The other branch clears the avatar from a row that showed level 1 before.
    this.m_skill.icon = isFirst ? Leader.inst.getRoleAvatar() : '';
  }

  private showSkill(): void {
    const skId = careerAndUnlockLevel2SkIds.getValue(Leader.inst.career)?.getValue(this.clevel)?.[0];
    if (skId) void ScreenManager.inst.open(SkillInfoWnd, skId, 0);
  }
}

function progressAt(clevel: number, neededLevel: number): Progress {
  const leader = Leader.inst;
  // Locked comes first, even for the next level: at role level 1 and career level 1, row 2 needs
  // role level 2 and shows Locked, not Next.
  if (neededLevel > leader.level) return Progress.Locked;
  if (clevel === leader.clevel + 1) return Progress.Next;
  // The first level shows Plain even when the leader has passed it.
  return clevel <= leader.clevel && clevel !== 1 ? Progress.Reached : Progress.Plain;
}
