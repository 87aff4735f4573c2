/*
 * Shows one skill at a time and puts it on a slot or takes it off. open builds the pages and
 * stores the slot, then show fills in the fixed texts and binds to the hero and the skill; their
 * signals lead to showNumbers, which redraws what bonuses and points change. The buttons work on
 * the skill shown at the moment of the press. Without a slot, confirm merely closes the window.
 */
import { PlayerChar } from '../../../battle/hero/player_char';
import { Skill } from '../../../battle/skills/skill';
import { SkillDef } from '../../../battle/skills/skill_def';
import { ResType } from '../../../core/player/res_type';
import { ModelBinding, observes } from '../../../framework/binding';
import { ColorMarkup } from '../../../framework/markup';
import { ScreenManager } from '../../../framework/screens';
import { TipToaster } from '../../../framework/tips';
import { UI_main_panel } from '../../../screen_bindings/home';
import { UI_skill_info_wnd } from '../../../screen_bindings/skill';
import { onPress } from '../../../screens/press';
import { Leader } from '../../role/leader';
import { getStypeName } from '../consts';
import { career2Skills, unlockLevelOf } from '../skill_tables';
import { SpConfWnd } from '../specialize/sp_conf_wnd';
import { SpecializeMgr } from '../specialize/specialize_mgr';
import { askAndReset, showTree } from '../specialize/tree_area';
import { SkillSelectWnd } from './skill_select_wnd';
import { cooldownText, costText } from './skill_texts';

/** All about one skill, with its specializations; the arrows lead to the hero's other skills. */
export class SkillInfoWnd extends UI_skill_info_wnd {
  private skId = 0;
  /** The slot for which the player chooses; 0 when he only looks. */
  private slot = 0;
  /** The skills that the arrows lead through. */
  private pages: readonly number[] = [];

  override initUI(): void {
    super.initUI();
    const description = this.m_desc.m_desc;
    for (const text of [this.m_cost, this.m_cd, description]) text.parser = ColorMarkup.parse;
    description.on('resize', this.m_desc.updateBounds, this.m_desc);
    this.m_res.bindRes(ResType.T_SP);
    onPress(this.m_btn_set, () => this.confirm());
    onPress(this.m_btn_setoff, () => this.takeOff());
    onPress(this.m_btn_reset_sp, () => askAndReset(this.skId));
    this.m_btn_cancel.on('click', this.backToChoice, this);
    this.m_btn_share.on('click', () => ScreenManager.inst.open(SpConfWnd, this.skId));
    this.m_btn_left.on('click', () => this.turn(-1));
    this.m_btn_right.on('click', () => this.turn(1));
  }

  override async open(skId: number, slot: number): Promise<void> {
    const { career, level } = Leader.inst;
    const unlocked = (career2Skills.getValue(career) ?? []).filter(id => unlockLevelOf(id) <= level);
    // The opened skill is added even when it is still locked, and the set keeps it from counting
    // twice: 21000 and 22000 unlocked with 26000 opened give three pages, 26000 last.
    this.pages = [...new Set([...unlocked, skId])].sort((a, b) => a - b);
    this.slot = slot;
    this.ctr_preview.selectedIndex = slot === 0 ? 1 : 0;
    this.show(skId);
    await super.open(skId, slot);
  }

  private get hero(): PlayerChar {
    return Leader.inst.playerChar;
  }

  /**
   * An empty slot yields undefined, which equals no skill id.
   */
  private get isInSlot(): boolean {
    return this.hero.pos2Sk.get(this.slot)?.skId === this.skId;
  }

  private turn(step: number): void {
    // Beyond either end the index, -1 or the length, finds nothing, and the page stays.
    const next = this.pages[this.pages.indexOf(this.skId) + step];
    if (next) this.show(next);
  }

  private show(skId: number): void {
    const def = SkillDef.getSkillDef(skId);
    // Leaves before anything is assigned, so an unknown id keeps the former page whole.
    if (!def) return;
    const tree = SpecializeMgr.inst.getSpDataByMainSkId(skId);
    this.skId = skId;
    this.m_icon.url = def.url;
    this.m_name.text = def.name;
    this.m_type.title = getStypeName(def.stype);
    this.m_gtype.title = def.gname;
    this.m_desc.m_desc.text = def.desc;
    this.ctr_sp.selectedIndex = tree ? 1 : 0;
    showTree(this.m_sp, tree, this.slot === 0);
    this.m_btn_left.visible = skId !== this.pages[0];
    this.m_btn_right.visible = skId !== this.pages.at(-1);
    // Drops the former skill first; otherwise its signals would go on redrawing this page.
    // showNumbers reads skId, which therefore has to be set before the new bindings.
    ModelBinding.unbindAll(this);
    ModelBinding.bind(this, this.hero);
    ModelBinding.bind(this, this.hero.skId2Sk.get(skId));
  }

  // Only skills on the bar have their signals raised; points change the numbers of the others too.
  @observes(() => PlayerChar, 'propSig')
  @observes(() => Skill, 'costChSignal', 'cdChSignal')
  protected showNumbers(): void {
    const def = SkillDef.getSkillDef(this.skId);
    if (!def) return;
    this.m_cost.text = costText(def, this.hero);
    this.m_cd.text = cooldownText(def, this.hero);
    this.ctr_etype.selectedIndex = def.getElementType(this.hero);
    this.ctr_tarskill.selectedIndex = this.isInSlot ? 1 : 0;
  }

  private async confirm(): Promise<void> {
    // With a slot, the window closes only after the change is done; too low a level keeps it open.
    if (this.slot === 0 || (await this.putOn())) await ScreenManager.inst.closeView(this);
  }

  private async takeOff(): Promise<void> {
    if (this.slot === 0) return;
    // The same button does both: it empties the slot that holds this skill, and otherwise puts the
    // skill there.
    if (this.isInSlot) {
      await this.hero.changeSkill(this.slot, 0);
      // The window may have been closed while the change was under way; then the choice is not
      // opened.
      if (!this.disposed) this.backToChoice();
    } else if (await this.putOn()) await ScreenManager.inst.closeAllExcept(UI_main_panel.URL);
  }

  /** False when the hero is too low for the skill. */
  private async putOn(): Promise<boolean> {
    if (unlockLevelOf(this.skId) > Leader.inst.level) {
      TipToaster.inst.tip('等级不足');
      return false;
    }
    await this.hero.changeSkill(this.slot, this.skId);
    return true;
  }

  private backToChoice(): void {
    void ScreenManager.inst.closeView(this);
    // A window opened for a slot hands that slot back to the choice; otherwise it just closes.
    if (this.slot > 0) void ScreenManager.inst.open(SkillSelectWnd, this.slot);
  }
}
