/*
 * Joins the forging and hardening pages in one screen that covers the home window, with the
 * hardening tab locked until its function is unlocked.
 */
import { sdkStatisticBehavior } from '../../../core/native/analytics';
import { coveringHome } from '../../../features/home/covering_home';
import { lockTabUntil } from '../../../features/home/locked_tab';
import { setUpTopBar } from '../../../features/home/top_bar';
import { UnlockFuncId } from '../../../features/home/unlock_func_id';
import { UI_artisan_panel } from '../../../screen_bindings/camp';

/** The artisan makes pieces, and hardens them. */
export class ArtisanView extends coveringHome(UI_artisan_panel) {
  static readonly FORGE = 0;
  static readonly HARDEN = 1;

  override initUI(): void {
    super.initUI();
    setUpTopBar(this);
    lockTabUntil(this.m_chk2, UnlockFuncId.EQ_HARDEN, '淬火');
  }

  /**
   * The forge is set up on each opening, whichever page is asked for. Only HARDEN moves the
   * controller; any other value leaves it on its current page.
   */
  override async open(page = ArtisanView.FORGE): Promise<void> {
    this.m_forge.init();
    if (page === ArtisanView.HARDEN) this.ctr_page.selectedIndex = page;
    sdkStatisticBehavior('Frequency', { trigger: '工匠' });
    await super.open(page);
  }
}
