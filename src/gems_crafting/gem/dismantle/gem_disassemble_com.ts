/*
 * A page that lists the unlocked loose gems, upgraded ones included, filtered by the type tab.
 * Changes of the tab refresh it at once, changes in GemMgr after a short delay, and each refresh
 * first makes sure that the loose gems have been fetched.
 */
import { ModelBinding, observes } from '../../../framework/binding';
import { ScreenManager } from '../../../framework/screens';
import { TimerService } from '../../../framework/timers';
import { UI_gem_sold_com } from '../../../screen_bindings/gem';
import { GemIllustrateWnd } from '../catalogue/gem_illustrate_wnd';
import { fillGemList } from '../cells/gem_item_com';
import { GemMgr } from '../gem_mgr';
import { GemDisassembleBatchWnd } from './gem_disassemble_batch_wnd';
import { GemDisassembleWnd } from './gem_disassemble_wnd';

const REFRESH_DELAY_MS = 100;

/** The workshop's page of the gems that can be dismantled or rolled back. */
export class GemDisassembleCom extends UI_gem_sold_com {
  override onConstruct(): void {
    super.onConstruct();
    this.ctr_type.on('change', this.refresh, this);
    this.m_btn_sold_all.on('click', () => ScreenManager.inst.open(GemDisassembleBatchWnd));
    this.m_btn_illustrate.on('click', () => ScreenManager.inst.open(GemIllustrateWnd));
  }

  /**
   * Until this has run, the page does not follow GemMgr.
   */
  init(): void {
    ModelBinding.bind(this, GemMgr.inst);
  }

  /** Once for a burst of changes. */
  @observes(() => GemMgr, 'dirtySig')
  protected refreshSoon(): void {
    TimerService.inst.add(REFRESH_DELAY_MS, 1, this.refresh, this);
  }

  private async refresh(): Promise<void> {
    await GemMgr.inst.fetchRoleGems();
    // The page may have been disposed of during the fetch.
    if (this.disposed) return;
    // The tab's index is the gem type, with 0 for all; null lets every rarity through.
    const gems = GemMgr.inst.getAllDisassembleGems(this.ctr_type.selectedIndex, null, true);
    this.m_hint_gem.alpha = gems.length === 0 ? 1 : 0;
    fillGemList(this.m_list_gem, gems, gem => {
      // Not awaited: the window need not wait for the mark to be cleared.
      void GemMgr.inst.setGemNotNew(gem);
      return GemDisassembleWnd.open(gem);
    });
  }
}
