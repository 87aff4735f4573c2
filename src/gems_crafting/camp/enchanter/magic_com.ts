/*
 * Rolls new affixes for a piece and lets the player settle the result. The open roll is not stored
 * here: draw asks EquipMgr for it each time, so one that is still undecided shows up whenever its
 * piece is drawn. A successful roll leads to a redraw with both cards, and saving or cancelling
 * through decide leads to another.
 */
import { formatStr } from '../../../core/misc/values';
import type { Equip } from '../../../equipment/equip/equip';
import { EquipMgr } from '../../../equipment/equip/equip_mgr';
import { EquipChooseWnd } from '../../../equipment/equip/windows/equip_choose_wnd';
import { TipToaster } from '../../../framework/tips';
import { checkCosts, fillCostList } from '../../../modes/reward/reward_lists';
import { UI_enchanter_magically_com } from '../../../screen_bindings/camp';
import { onPress } from '../../../screens/press';
import { Workpiece } from '../workpiece';
import { acceptsRuneConflict } from './rune_conflict';

/** The enchanter's page on which all affixes of a piece are rolled anew; the player keeps the old ones or the new. */
export class MagicCom extends UI_enchanter_magically_com {
  private readonly piece = new Workpiece(this, piece => this.draw(piece));

  override onConstruct(): void {
    super.onConstruct();
    for (const button of [this.m_equip_com, this.m_btn_select, this.m_btn_change]) {
      onPress(button, async () => this.bindEquip(await EquipChooseWnd.open()));
    }
    // Letting go of the piece decides nothing: an open roll is neither saved nor cancelled by it.
    this.m_btn_back.on('click', () => this.piece.take(null));
    onPress(this.m_btn_confirm, () => this.roll());
    onPress(this.m_btn_save, () => this.decide(true));
    onPress(this.m_btn_cancel, () => this.decide(false));
  }

  bindEquip(piece: Equip | null | undefined): void {
    if (piece) this.piece.take(piece);
  }

  private draw(piece: Equip | null): void {
    const roll = EquipMgr.inst.openRollOf(piece);
    this.ctr_equip.selectedIndex = piece ? 1 : 0;
    // Set before the return below, so an empty page also leaves the comparison state.
    this.ctr_result.selectedIndex = roll ? 1 : 0;
    if (!piece) return;
    this.showCards(piece, roll);
    const { magicCnt, maxMagicCnt } = piece;
    // A maximum of 0 means no limit. With 3 of 10 used the text gives 7/10; with a maximum of 0 it
    // gives the number used instead.
    const left = formatStr('可幻变：{0}/{1}', maxMagicCnt - magicCnt, maxMagicCnt);
    this.m_time.text = maxMagicCnt > 0 ? left : formatStr('已幻变：{0}', magicCnt);
    fillCostList(this.m_list_cost, piece.getMagicNeeds());
  }

  /** Side by side they are equally high. */
  private showCards(piece: Equip, roll: Equip | undefined): void {
    // Keeps 450 of the page's height for the rest and stops at 350: a height of 700 leaves 250,
    // one of 1000 gives 350.
    const maxHeight = Math.min(this.height - 450, 350);
    this.m_equip.updatePreviewEq(piece, maxHeight, roll !== undefined);
    if (!roll) return;
    this.m_new_equip.updatePreviewEq(roll, maxHeight, true);
    const details = [this.m_equip.m_detail, this.m_new_equip.m_detail];
    // Measured once both cards are filled; details of 220 and 300 both become 300.
    const height = Math.max(...details.map(detail => detail.height));
    for (const detail of details) detail.height = height;
  }

  private async roll(): Promise<void> {
    const piece = this.piece.current;
    if (!piece) return;
    if (piece.maxMagicCnt > 0 && piece.magicCnt >= piece.maxMagicCnt)
      return TipToaster.inst.tip('幻变次数已用尽');
    if (!checkCosts(piece.getMagicNeeds())) return;
    if (!(await EquipMgr.inst.magicEquip(piece))) return TipToaster.inst.tip('幻变失败');
    // The redraw comes first, so the new card is filled when its animation starts.
    this.piece.redraw();
    this.tra_new.play();
  }

  private async decide(save: boolean): Promise<void> {
    const piece = this.piece.current;
    const roll = EquipMgr.inst.openRollOf(piece);
    // Only saving can bring new affixes onto the piece, so cancelling skips the rune question.
    if (!piece || !roll || (save && !(await acceptsRuneConflict(piece, roll.affixs)))) return;
    if (!(await EquipMgr.inst.saveMagicEquip(piece, save))) TipToaster.inst.tip('操作失败');
    // Runs after a failure too, so the page again shows what EquipMgr holds.
    this.piece.redraw();
  }
}
