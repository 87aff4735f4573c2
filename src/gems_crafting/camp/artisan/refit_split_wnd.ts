/*
 * Lists the affixes of a piece that can become runes, and splits it once the player accepts. The
 * answer is false unless the split succeeds; a refusal gives a tip and leaves the window open for
 * another try.
 */
import { formatStr } from '../../../core/misc/values';
import type { Equip } from '../../../equipment/equip/equip';
import { EquipMgr } from '../../../equipment/equip/equip_mgr';
import { TipToaster } from '../../../framework/tips';
import { UI_artisan_refit_split_wnd } from '../../../screen_bindings/camp';
import { Answer } from '../../../screens/answer';
import { onPress } from '../../../screens/press';
import { type RefitItemCom, refitItemComPool } from './refit_item_com';

/** Shows which runes a piece would give, and breaks it up. */
export class RefitSplitWnd extends UI_artisan_refit_split_wnd {
  private readonly answer = new Answer<[isSplit: boolean]>(this, false);

  override initUI(): void {
    super.initUI();
    this.closeOnTap(this.m_cancelBtn);
    this.m_list_affixs.pool = refitItemComPool;
  }

  override async open(piece: Equip, callback?: (isSplit: boolean) => void): Promise<void> {
    this.answer.promise(callback);
    // Filtered once, so the row count and the renderer's indices refer to the same array.
    const affixes = piece.affixs.filter(affix => affix.canSplitToBook);
    this.m_list_affixs.renderItem = (index, cell: RefitItemCom) =>
      cell.bindAffix(affixes[index].confId, piece);
    this.m_list_affixs.itemCount = affixes.length;
    onPress(this.m_acceptBtn, () => this.split(piece));
    await super.open(piece, callback);
  }

  private async split(piece: Equip): Promise<void> {
    // Worn, locked and foreign-career pieces are refused here, before any request is sent.
    if (piece.isWorn) return TipToaster.inst.tip('已装备不能分解');
    if (piece.isLock) return TipToaster.inst.tip('该装备已被锁定');
    if (!piece.isCareerFit()) {
      return TipToaster.inst.tip(formatStr('该装备为#cy{0}#n专属，当前角色无法分解', piece.careerName));
    }
    if (!(await EquipMgr.inst.splitEquipToBook(piece))) return TipToaster.inst.tip('分解失败');
    // Reached only after the piece has been split, so the caller may drop its reference on true.
    await this.answer.finish(true);
  }
}
