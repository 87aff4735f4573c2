/*
 * Lists the played roles of the account and reports the chosen one to a callback. `open` stores
 * the callback and fills the list from `RoleMgr`; `enter` then reports the selected role and
 * closes the screen. The create button passes the same callback to `RoleCreateView`, so either
 * screen can complete the choice.
 */
import { ScreenManager } from '../../framework/screens';
import { TipToaster } from '../../framework/tips';
import type { RoleBrief } from '../../messages/role_pb';
import { UI_character } from '../../screen_bindings/character';
import { RoleCreateView } from './role_create_view';
import type { RoleListBtn } from './role_list_btn';
import { isPlayed, RoleMgr } from './role_mgr';

/** Lets the player go on with one of his roles. */
export class RoleListView extends UI_character {
  private briefs: readonly RoleBrief[] = [];
  private onChosen: (career: number) => void = () => {};

  override initUI(): void {
    super.initUI();
    this.m_list.renderItem = (index, cell: RoleListBtn) => cell.setCareer(this.briefs[index]);
    this.m_btn_enter.on('click', this.enter, this);
    // The arrow function reads `onChosen` at the click; read here, it would still be the empty
    // default, as `open` sets it later.
    this.m_btn_create.on('click', () => ScreenManager.inst.open(RoleCreateView, this.onChosen));
  }

  override async open(onChosen: (career: number) => void): Promise<void> {
    this.onChosen = onChosen;
    const { roles, curRoleCareer } = RoleMgr.inst;
    this.briefs = roles.filter(isPlayed);
    this.m_list.itemCount = this.briefs.length;
    // Gives -1 if the current career has no played role. Nothing is selected then, and `enter`
    // asks for a choice.
    this.m_list.selectedIndex = this.briefs.findIndex(({ Career }) => Career === curRoleCareer);
    await super.open(onChosen);
  }

  private enter(): void {
    const chosen = this.briefs[this.m_list.selectedIndex];
    if (!chosen) {
      TipToaster.inst.tip('请选择角色');
      return;
    }
    this.onChosen(chosen.Career);
    void ScreenManager.inst.closeView(this);
  }
}
