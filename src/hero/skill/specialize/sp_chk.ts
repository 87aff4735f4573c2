/*
 * Shows one main skill with its icon, unlock level, points and lock. `bind` sets what stays the
 * same for a tree, while the points and the lock follow the tree's observed fields.
 */
import { SkillDef } from '../../../battle/skills/skill_def';
import { formatStr } from '../../../core/misc/values';
import { ModelBinding, observes } from '../../../framework/binding';
import { UI_chk_sp } from '../../../screen_bindings/skill';
import { SpStatus } from './sp_skill';
import { SpecialSkData } from './special_sk_data';

/** A main skill in the list of trees, with the points that its tree holds. */
export class SpChk extends UI_chk_sp {
  bind(tree: SpecialSkData): void {
    // Has to come first, or a component that is bound again would go on following its former tree.
    ModelBinding.unbindAll(this);
    this.icon = SkillDef.getSkillDef(tree.mainSkId)?.url ?? '';
    this.m_unlock.text = formatStr('{0}级', tree.unlockLv);
    this.ctr_status.selectedIndex = SpStatus.Open;
    ModelBinding.bind(this, tree);
  }

  @observes(() => SpecialSkData, 'totalPoint')
  protected showPoints(points: number): void {
    this.m_pro.text = String(points);
  }

  @observes(() => SpecialSkData, 'unlock')
  protected showLock(unlocked: boolean): void {
    this.ctr_unlock.selectedIndex = unlocked ? 1 : 0;
  }
}
