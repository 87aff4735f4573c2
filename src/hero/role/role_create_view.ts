/*
 * Offers the careers for a new role and hands the confirmed one to a callback. `open` stores the
 * callback, gathers the briefs and preselects a row; a click in the list refreshes description and
 * button through `showChosen`. `enter` checks the choice again, then reports it and closes the
 * screens.
 */
import { ColorMarkup } from '../../framework/markup';
import { ScreenManager } from '../../framework/screens';
import { TipToaster } from '../../framework/tips';
import type { RoleBrief } from '../../messages/role_pb';
import { UI_character, UI_character_create } from '../../screen_bindings/character';
import { getCareerDesc } from './career';
import type { RoleCreateBtn } from './role_create_btn';
import { isPlayed, RoleMgr } from './role_mgr';

/** Lets the player begin a role of another career. */
export class RoleCreateView extends UI_character_create {
  private briefs: readonly RoleBrief[] = [];
  private onChosen: (career: number) => void = () => {};

  override initUI(): void {
    super.initUI();
    // A player without a role has nowhere to go back to.
    this.m_btn_close.visible = RoleMgr.inst.curRoleCareer > 0;
    this.m_desc.parser = ColorMarkup.parse;
    this.m_list.renderItem = (index, cell: RoleCreateBtn) => cell.setCareer(this.briefs[index]);
    this.m_list.on('clickItem', this.showChosen, this);
    this.m_btn_enter.on('click', this.enter, this);
  }

  override async open(onChosen: (career: number) => void): Promise<void> {
    this.onChosen = onChosen;
    // Careers without a description are left out. The briefs must be set before `itemCount`, since
    // the cells are drawn from them.
    this.briefs = RoleMgr.inst.roles.filter(({ Career }) => getCareerDesc(Career) !== '');
    this.m_list.itemCount = this.briefs.length;
    // Preselects the first career not yet played. If there is none, `findIndex` gives -1 and the
    // first row is taken.
    this.m_list.selectedIndex = Math.max(
      0,
      this.briefs.findIndex(brief => !isPlayed(brief)),
    );
    this.showChosen();
    await super.open(onChosen);
  }

  private get chosen(): RoleBrief | undefined {
    return this.briefs[this.m_list.selectedIndex];
  }

  private showChosen(): void {
    const { chosen } = this;
    this.m_desc.text = chosen ? getCareerDesc(chosen.Career) : '';
    // Gray is only a look here: the click still reaches `enter`, which tells the player the
    // reason.
    this.m_btn_enter.grayed = chosen === undefined || isPlayed(chosen);
  }

  private enter(): void {
    const { chosen } = this;
    if (!chosen) TipToaster.inst.tip('请选择一个角色');
    else if (isPlayed(chosen)) TipToaster.inst.tip('已创建过该角色');
    else {
      this.onChosen(chosen.Career);
      void ScreenManager.inst.closeView(this);
      // The role list may lie beneath, if this screen was opened from it, and would otherwise stay
      // after the choice.
      void ScreenManager.inst.close(UI_character.URL);
    }
  }
}
