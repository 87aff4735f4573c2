import { Skill } from '../../../battle/skills/skill';
import { ModelBinding, observes } from '../../../framework/binding';
import { Logger } from '../../../framework/logger';
import { ScreenManager } from '../../../framework/screens';
import { UI_skill_com } from '../../../screen_bindings/skill';
import { HintMgr } from '../../../screens/hint/hint_mgr';
import { HintType } from '../../../screens/hint/hint_type';
import { Leader } from '../../role/leader';
import { SpecializeMgr } from '../specialize/specialize_mgr';
import { SkillInfoWnd } from './skill_info_wnd';
import { SkillSelectWnd } from './skill_select_wnd';

/** A slot of the hero's skill bar: the skill with its cost and cooldown, and the way to change it. */
export class SkillCom extends UI_skill_com {
  /** Takes the place of what a tap does. */
  onTap: ((slot: number) => void) | null = null;
  private slot = 0;
  private skill: Skill | null = null;

  override onConstruct(): void {
    super.onConstruct();
    this.on('click', this.tap, this);
    HintMgr.inst.addHintListener(HintType.HtSp, this.showHint, this);
  }

  /** Follows a slot from now on. With 0 it follows none, and keeps its look. */
  bind(slot: number): void {
    const hero = Leader.inst.playerChar;
    hero.removeOwner(this);
    ModelBinding.unbindAll(this);
    this.skill = null;
    this.slot = slot;
    if (slot > 0) hero.watchPropImmediate(`roleSkId${slot as 3 | 4 | 5 | 6 | 7}`, this.showSkill, this);
  }

  /** For a button that follows no slot and shows somebody else's skill; "" leaves the slot empty. */
  showIcon(url: string): void {
    this.ctr_skill.selectedIndex = url ? 1 : 0;
    this.m_skill.icon = url;
  }

  private showSkill(skId: number): void {
    const skill = Leader.inst.playerChar.skId2Sk.get(skId) ?? null;
    if (skId > 0 && !skill) Logger.error("[SkillCom] can't find leader role sk =", skId);
    ModelBinding.unbind(this, this.skill);
    this.skill = skill;
    this.ctr_skill.selectedIndex = skill ? 1 : 0;
    this.m_skill.icon = skill?.def.url ?? '';
    this.m_skill.ctr_cost.selectedIndex = 0;
    this.showCooldown(0);
    this.showHint();
    ModelBinding.bind(this, skill);
  }

  @observes(() => Skill, 'etypeChSignal')
  protected showElement(): void {
    this.m_skill.ctr_etype.selectedIndex = this.skill?.def.getElementType(Leader.inst.playerChar) ?? 0;
  }

  @observes(() => Skill, 'isCasting')
  protected showCasting(casting: boolean): void {
    this.m_skill.ctr_casting.selectedIndex = casting ? 1 : 0;
  }

  @observes(() => Skill, 'costChSignal')
  protected showCost(): void {
    const cost = this.skill?.def.getCost(Leader.inst.playerChar) ?? 0;
    this.m_skill.ctr_cost.selectedIndex = cost > 0 ? 1 : 0;
    this.m_skill.m_cost.title = cost.toFixed(0);
  }

  @observes(() => Skill, 'cd')
  protected showCooldown(left: number): void {
    const whole = left > 0 && this.skill ? fullCooldown(this.skill) : 0;
    // In whole units: each change sends all that is drawn around it to the graphics card again.
    this.m_cd.height = whole > 0 ? Math.ceil(this.height * Math.min(1, left / whole)) : 0;
    this.m_cdtxt.text = whole > 0 ? left.toFixed(1) : '';
  }

  /** Marks a skill on which the player can spend a specialization point. Each point spent raises the signal. */
  @observes(() => Skill, 'costChSignal')
  protected showHint(): void {
    const tree = this.skill && SpecializeMgr.inst.getSpDataByMainSkId(this.skill.skId);
    this.ctr_hint.selectedIndex = HintMgr.inst.getHint(HintType.HtSp) > 0 && tree?.hasRoom ? 1 : 0;
  }

  private tap(): void {
    if (this.onTap) this.onTap(this.slot);
    else if (this.skill) void ScreenManager.inst.open(SkillInfoWnd, this.skill.skId, this.slot);
    else if (this.slot > 0) void ScreenManager.inst.open(SkillSelectWnd, this.slot);
  }
}

/** Seconds for which the shade covers the whole slot. */
function fullCooldown({ maxCd, def }: Skill): number {
  if (maxCd > 0) return maxCd;
  const hero = Leader.inst.playerChar;
  const calculated = def.calcCd(hero);
  return calculated > 0 ? calculated : def.getShowCd(hero);
}
