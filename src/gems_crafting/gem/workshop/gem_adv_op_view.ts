import { ResType } from '../../../core/player/res_type';
import { coveringHome } from '../../../features/home/covering_home';
import { setUpTopBar } from '../../../features/home/top_bar';
import { UnlockFuncId } from '../../../features/home/unlock_func_id';
import { UnlockMgr } from '../../../features/home/unlock_mgr';
import { ScreenManager } from '../../../framework/screens';
import { load as loadRole } from '../../../hero/role/package';
import { UI_gem_panel } from '../../../screen_bindings/trainer';
import { GemIllustrateWnd } from '../catalogue/gem_illustrate_wnd';
import { load } from '../package';

/** The gem workshop: one page opens slots, the other dismantles gems. */
export class GemAdvOpView extends coveringHome(UI_gem_panel) {
  /** Or tells the player when gems will open. */
  static async open(): Promise<void> {
    if (!UnlockMgr.inst.checkUnlock(UnlockFuncId.GEM, true)) return;
    // Its frame stands in the trainer's package, which comes with the role's screens.
    if ((await load()) && (await loadRole())) await ScreenManager.inst.open(GemAdvOpView);
  }

  override initUI(): void {
    super.initUI();
    setUpTopBar(this, [ResType.T_GOLD, ResType.T_GEM_ELITE, ResType.T_GEM_ENG]);
    this.m_btn_gem.on('click', () => ScreenManager.inst.open(GemIllustrateWnd));
  }

  override async open(): Promise<void> {
    this.m_levelup.init();
    this.m_sold.init();
    await super.open();
  }
}
