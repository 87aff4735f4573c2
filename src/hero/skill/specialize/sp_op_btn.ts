/*
 * Draws one sub-skill of a tree as a button and opens its details on a tap. `bind` sets name and
 * icon and then follows the tree and the hero's level, either of which makes `showState` draw the
 * numbers and the lock again.
 */
import { SkillDef } from '../../../battle/skills/skill_def';
import { formatStr } from '../../../core/misc/values';
import { ModelBinding, observes } from '../../../framework/binding';
import { ScreenManager } from '../../../framework/screens';
import { TipToaster } from '../../../framework/tips';
import { UI_btn_sp } from '../../../screen_bindings/skill';
import { Leader } from '../../role/leader';
import { SpInfoWnd } from './sp_info_wnd';
import { SpActive, type SpSkill, SpStatus } from './sp_skill';
import { SpecialSkData } from './special_sk_data';

/** A sub-skill in a tree. */
export class SpOpBtn extends UI_btn_sp {
  private sub: SpSkill | null = null;
  private preview = false;

  override onConstruct(): void {
    super.onConstruct();
    this.m_unlock.text = '？';
    this.on('click', this.tap, this);
  }

  /** Without a sub-skill the button is not seen. */
  bind(sub: SpSkill | null, preview = false): void {
    // Runs before the check for null, so that an emptied button stops following its old tree too.
    ModelBinding.unbindAll(this);
    this.sub = sub;
    this.preview = preview;
    this.visible = sub !== null;
    if (!sub) return;
    const def = SkillDef.getSkillDef(sub.skId);
    this.title = def?.name ?? '';
    this.icon = def?.url ?? '';
    ModelBinding.bind(this, sub.parentData);
    ModelBinding.bind(this, Leader.inst);
  }

  @observes(() => SpecialSkData, 'stateVer')
  @observes(() => Leader, 'level')
  protected showState(): void {
    const { sub } = this;
    if (!sub) return;
    this.m_level.text = formatStr('{0}/{1}', sub.level, sub.maxLevel);
    this.ctr_unlock.selectedIndex = Leader.inst.level >= sub.unlockLevel ? 1 : 0;
    // When another sub-skill is the active one, this one looks locked whatever its own status is.
    this.ctr_status.selectedIndex = sub.active === SpActive.Another ? SpStatus.Locked : sub.status;
  }

  private tap(): void {
    const { sub } = this;
    if (!sub) return;
    // The level is compared at the moment of the tap, so a hero who has just reached it gets in
    // without a new `bind`.
    if (Leader.inst.level < sub.unlockLevel) TipToaster.inst.tip(formatStr('角色{0}级解锁', sub.unlockLevel));
    else void ScreenManager.inst.openPopup(SpInfoWnd, sub, this.preview);
  }
}
