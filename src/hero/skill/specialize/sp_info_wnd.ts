/*
 * Shows the level and effect of one sub-skill and lets the player add, take back or activate it.
 * `open` remembers the sub-skill and binds the window to its tree and to the hero, so that `show`
 * runs again when either changes. The buttons go through `SpecializeMgr`, whose answer is a text:
 * empty for success, otherwise the reason for a refusal, which is shown as a tip.
 */
import { PlayerChar } from '../../../battle/hero/player_char';
import { SkillDef } from '../../../battle/skills/skill_def';
import { tipsAmountNotEnough } from '../../../core/misc/shortage';
import { confirm, formatStr } from '../../../core/misc/values';
import { ResType } from '../../../core/player/res_type';
import { ResourceMgr } from '../../../core/player/resource_mgr';
import { calcDesc } from '../../../equipment/equip/calc_desc';
import { ModelBinding, observes } from '../../../framework/binding';
import { ColorMarkup } from '../../../framework/markup';
import { ScreenManager } from '../../../framework/screens';
import { TipToaster } from '../../../framework/tips';
import { UI_specialize_info_wnd } from '../../../screen_bindings/skill';
import { HintMgr } from '../../../screens/hint/hint_mgr';
import { HintType } from '../../../screens/hint/hint_type';
import { onEveryPress, onPress } from '../../../screens/press';
import { Leader } from '../../role/leader';
import { load as loadRole } from '../../role/package';
import { CareerLevelView } from '../../role/trainer/career_level_view';
import type { SpSkill } from './sp_skill';
import { SpecialSkData } from './special_sk_data';
import { SpecializeMgr } from './specialize_mgr';

/** What a sub-skill does, with the buttons that move its points. */
export class SpInfoWnd extends UI_specialize_info_wnd {
  private sub: SpSkill | null = null;

  override initUI(): void {
    super.initUI();
    this.m_desc.parser = ColorMarkup.parse;
  }

  override async open(sub: SpSkill, preview: boolean): Promise<void> {
    this.sub = sub;
    this.ctr_preview.selectedIndex = preview ? 1 : 0;
    // A previewed plan is only looked at, so its buttons get no handlers.
    if (!preview) {
      onEveryPress(this.m_btn_add, () => add(sub));
      onEveryPress(this.m_btn_sub, () => subtract(sub));
      onPress(this.m_btn_set, () => activate(sub));
    }
    ModelBinding.bind(this, sub.parentData);
    ModelBinding.bind(this, Leader.inst.playerChar);
    await super.open(sub, preview);
  }

  /** The level that counts is among the hero's numbers, which are worked out a moment after the points. */
  @observes(() => SpecialSkData, 'stateVer')
  @observes(() => PlayerChar, 'propSig')
  protected show(): void {
    const { sub } = this;
    if (!sub) return;
    const { name = '', desc = '', url = '' } = SkillDef.getSkillDef(sub.skId) ?? {};
    const level = effectiveLevel(sub);
    // An unlearnt sub-skill is described as at level 1, so the player sees what the first point
    // would bring.
    const effect = calcDesc(desc, 0, Math.max(1, level));
    const pattern = level > 0 ? '#cffff00{0}/{1}#n：#cffffff{2}#n' : '#c999999{0}/{1}：{2}#n';
    this.m_icon.url = sub.icon || url;
    this.m_name.text = level > 0 ? formatStr('{0}({1}级)', name, level) : name;
    this.m_desc.text = formatStr(pattern, level, sub.maxLevel, effect);
    // These are the points alone. With 3 points of 5 and equipment that raises the level to 4, the
    // name and the description say 4, and this says 3/5.
    this.m_level.text = `${sub.level}/${sub.maxLevel}`;
    this.ctr_status.selectedIndex = sub.status;
    this.ctr_active.selectedIndex = sub.active;
  }
}

/** Each answers whether it was done. */
async function add(sub: SpSkill): Promise<boolean> {
  if (ResourceMgr.inst.getResource(ResType.T_SP) >= 1) {
    return isDone(await SpecializeMgr.inst.addSubSpSkillPt(sub.parentData.mainSkId, sub.skId));
  }
  await tellWhereToGetPoints();
  // No point was spent, even if the player has gone to the trainer.
  return false;
}

async function subtract(sub: SpSkill): Promise<boolean> {
  return isDone(await SpecializeMgr.inst.subSubSpSkillPt(sub.parentData.mainSkId, sub.skId));
}

async function activate(sub: SpSkill): Promise<boolean> {
  const done = isDone(await SpecializeMgr.inst.activateSpSk(sub.parentData.mainSkId, sub.skId));
  // A refusal has already been told by `isDone`, so only success is left to announce.
  if (done) TipToaster.inst.tip(`已切换：${SkillDef.getSkillDef(sub.skId)?.name ?? ''}`);
  return done;
}

/** Tells why not. */
function isDone(refusal: string): boolean {
  if (refusal) TipToaster.inst.tip(refusal);
  return !refusal;
}

/** Equipment may raise a learnt sub-skill of the hero above its points. A plan has nothing but its points. */
function effectiveLevel({ skId, level, parentData: tree }: SpSkill): number {
  // Compares the objects, not the ids: a preview builds a tree of its own for the same main skill,
  // and the hero's equipment must not count there.
  const isOwn = SpecializeMgr.inst.getSpDataByMainSkId(tree.mainSkId) === tree;
  // Falls back to the points for a plan, for an unlearnt sub-skill and when the hero's number is
  // 0. So 0 points stay 0, whatever the equipment adds.
  return (isOwn && level > 0 && Leader.inst.playerChar.props.getNumber('SK_LEVEL', skId)) || level;
}

async function tellWhereToGetPoints(): Promise<void> {
  // Without a career level hint the player just hears that points are short. With one he is asked
  // whether to go to the trainer.
  if (HintMgr.inst.getHint(HintType.HtCareerLevel) <= 0) tipsAmountNotEnough(ResType.T_SP);
  else if ((await confirm('你的专精点不足，是否前往导师获取更多专精点？')) && (await loadRole())) {
    // Reached only after the player has agreed and the role package has reported that it is
    // loaded.
    await ScreenManager.inst.open(CareerLevelView);
  }
}
