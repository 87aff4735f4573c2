/*
 * Takes a piece, shows what raising its rarity costs, and after a successful hardening shows the
 * result until the player goes on. Workpiece holds the piece and calls draw, while showsResult
 * selects the old or the new card. That flag must therefore be set before the piece is taken or
 * redrawn.
 */
import { confirm } from '../../../core/misc/values';
import type { Equip } from '../../../equipment/equip/equip';
import { EquipMgr } from '../../../equipment/equip/equip_mgr';
import { EPIC } from '../../../equipment/equip/rarities';
import { EquipChooseWnd } from '../../../equipment/equip/windows/equip_choose_wnd';
import { TipToaster } from '../../../framework/tips';
import { checkCosts, fillCostList } from '../../../modes/reward/reward_lists';
import { UI_artisan_harden_com } from '../../../screen_bindings/camp';
import { setOwnVisible } from '../../../screens/own_members';
import { onPress } from '../../../screens/press';
import { Workpiece } from '../workpiece';

/** The artisan's page on which a piece is raised to the next rarity. */
export class HardenCom extends UI_artisan_harden_com {
  private readonly piece = new Workpiece(this, piece => this.draw(piece));
  private showsResult = false;

  override onConstruct(): void {
    super.onConstruct();
    for (const button of [this.m_equip_com, this.m_btn_select, this.m_btn_change]) {
      onPress(button, () => this.choose());
    }
    onPress(this.m_btn_confirm, () => this.harden());
    // It takes turns with the button that pays, in the same place.
    onPress(this.m_btn_back, async () => this.goOn());
  }

  private async choose(): Promise<void> {
    const piece = await EquipChooseWnd.open(EPIC, 0, true);
    // A closed chooser gives nothing, and the present piece stays.
    if (piece) this.piece.take(piece);
  }

  private draw(piece: Equip | null): void {
    this.ctr_equip.selectedIndex = piece ? 1 : 0;
    this.ctr_status.selectedIndex = piece && this.showsResult ? 1 : 0;
    if (!piece) return;
    const card = this.showsResult ? this.m_new : this.m_now;
    // The card gets the height less 400, at most 315: 700 gives 300, 800 gives 315.
    card.updatePreviewEq(piece, Math.min(this.height - 400, 315));
    const costs = fillCostList(this.m_list_cost, piece.getHardedNeeds());
    // An empty cost list means that the piece can't go higher, so the notice for that appears and
    // the paying button is disabled.
    setOwnVisible(this, '_hardest', costs.length === 0);
    this.m_btn_confirm.enabled = costs.length > 0;
  }

  private async harden(): Promise<void> {
    const piece = this.piece.current;
    if (!piece || !checkCosts(piece.getHardedNeeds())) return;
    // Hardening discards an unsaved roll, so the player is asked, but only if this piece has one
    // open.
    if (EquipMgr.inst.openRollOf(piece) && !(await confirm('淬火会使未保存的幻变结果失效，是否继续？')))
      return;
    if (!(await EquipMgr.inst.hardenEquip(piece))) return TipToaster.inst.tip('淬火失败');
    this.showsResult = true;
    this.piece.redraw();
    this.tra_new.play();
  }

  /** With the same piece, while it can go higher. */
  private goOn(): void {
    const piece = this.piece.current;
    // Cleared before take, or the next drawing would still go to the result card. A piece without
    // further costs is replaced by null, which empties the page.
    this.showsResult = false;
    this.piece.take(piece?.getHardedNeeds().length ? piece : null);
  }
}
