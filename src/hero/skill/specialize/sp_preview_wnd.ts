/*
 * Shows a plan read from a share code and, on request, applies it to the hero. `open` builds a
 * tree just for display, and `apply` checks the career, hands the plan to `SpecializeMgr` and
 * moves on to the window of the real trees.
 */
import { SkillDef } from '../../../battle/skills/skill_def';
import { formatStr } from '../../../core/misc/values';
import { ScreenManager } from '../../../framework/screens';
import { TipToaster } from '../../../framework/tips';
import { UI_specialize_config_wnd, UI_specialize_preview_wnd } from '../../../screen_bindings/skill';
import { onPress } from '../../../screens/press';
import { getCareerName } from '../../role/career';
import { Leader } from '../../role/leader';
import type { SpPlan } from './share_code';
import { SpWnd } from './sp_wnd';
import { SpecialSkData } from './special_sk_data';
import { SpecializeMgr } from './specialize_mgr';

/** Shows a plan as a tree of its own, and lets the player take it over. */
export class SpPreviewWnd extends UI_specialize_preview_wnd {
  override async open(plan: SpPlan, career: number): Promise<void> {
    // A separate tree, so that looking at a plan leaves the hero's own points alone.
    const tree = new SpecialSkData(plan.MainSkId);
    tree.update(plan);
    this.m_sp.bind(tree, true);
    const def = SkillDef.getSkillDef(plan.MainSkId);
    this.m_skill.icon = def?.url ?? '';
    this.m_skill.ctr_etype.selectedIndex = def?.row.elemental ?? 0;
    onPress(this.m_btn_apply, () => this.apply(plan, career));
    this.closeOnTap(this.m_btn_cancel);
    await super.open(plan, career);
  }

  private async apply(plan: SpPlan, career: number): Promise<void> {
    // The career is checked first, and a mismatch ends it there, before `SpecializeMgr` is asked.
    const refusal = careerRefusal(career) || ((await SpecializeMgr.inst.apply(plan)) ? '' : '设置失败');
    if (refusal) {
      TipToaster.inst.tip(refusal);
      return;
    }
    const screens = ScreenManager.inst;
    await Promise.all([screens.closeView(this), screens.close(UI_specialize_config_wnd.URL)]);
    await screens.open(SpWnd, plan.MainSkId);
  }
}

/**
 * Gives an empty text when the plan fits. Career 0, from a code that names none, is refused as
 * well.
 */
function careerRefusal(career: number): string {
  if (!career) return '该配置版本过时，请重新获取';
  if (career === Leader.inst.career) return '';
  return formatStr('该专精为#cy{0}#n专用，与当前职业不符', getCareerName(career));
}
