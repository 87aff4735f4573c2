/*
 * Hosts the enchanter's tabs and keeps the upgrade and refine pages on one shared piece: whichever
 * of them asks for a choice, the result is bound to both. The shop is filled when its tab is
 * turned to, not when the screen is built.
 */
import { ResType } from '../../../core/player/res_type';
import type { Equip } from '../../../equipment/equip/equip';
import { EquipChooseWnd } from '../../../equipment/equip/windows/equip_choose_wnd';
import { coveringHome } from '../../../features/home/covering_home';
import { lockTabUntil } from '../../../features/home/locked_tab';
import { setUpTopBar } from '../../../features/home/top_bar';
import { UnlockFuncId } from '../../../features/home/unlock_func_id';
import { UI_enchanter_panel } from '../../../screen_bindings/camp';

/** The enchanter improves pieces that the player owns, and sells what that takes. */
export class EnchanterView extends coveringHome(UI_enchanter_panel) {
  /**
   * Indices of ctr_page, so they have to follow the order of its pages.
   */
  static readonly LEVELUP = 0;
  static readonly REFINE = 1;
  /** The re-roll. */
  static readonly ENCHANT = 2;
  static readonly SHOP = 3;

  override initUI(): void {
    super.initUI();
    setUpTopBar(this, [ResType.T_GOLD, ResType.T_JADE, ResType.T_COUPON]);
    lockTabUntil(this.m_chk2, UnlockFuncId.EQ_REFINE, '重铸');
    this.ctr_page.on(
      'change',
      () => this.ctr_page.selectedIndex === EnchanterView.SHOP && this.m_shop.init(),
    );
    for (const page of [this.m_levelup, this.m_refine]) {
      page.choosePiece = async () => this.share(await EquipChooseWnd.open());
    }
  }

  override async open(piece?: Equip | null, page = EnchanterView.LEVELUP): Promise<void> {
    this.share(piece);
    // Page 0 and numbers past SHOP leave the controller where it is.
    if (page > 0 && page <= EnchanterView.SHOP) this.ctr_page.selectedIndex = page;
    await super.open(piece, page);
  }

  /** These two pages always hold the same piece. */
  private share(piece: Equip | null | undefined): void {
    // Choosing may end without a piece, which keeps the present one, and the screen may be gone by
    // the time the chooser answers.
    if (!piece || this.disposed) return;
    this.m_levelup.bindEquip(piece);
    this.m_refine.bindEquip(piece);
  }
}
