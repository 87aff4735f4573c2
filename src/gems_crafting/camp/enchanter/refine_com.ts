/*
 * Exchanges one affix of a piece in steps whose state lies on the piece, not on the page.
 * refinedAffix is the affix picked for good and lastRefineAffixs holds the waiting candidates;
 * draw derives the whole page from these two. The player's picks exist only as list indices, which
 * refine and replace turn back into affixes, so lists and arrays must keep the same order.
 */
import { confirm } from '../../../core/misc/values';
import type { Affix } from '../../../equipment/equip/affix';
import type { Equip } from '../../../equipment/equip/equip';
import { EquipMgr } from '../../../equipment/equip/equip_mgr';
import { EquipInfoWnd } from '../../../equipment/equip/windows/equip_info_wnd';
import { TipToaster } from '../../../framework/tips';
import type { List } from '../../../kit/lists/list';
import { checkCosts, fillCostList } from '../../../modes/reward/reward_lists';
import { UI_enchanter_refine_com } from '../../../screen_bindings/camp';
import { SoundMgr } from '../../../screens/audio/sound_mgr';
import { onPress } from '../../../screens/press';
import { Workpiece } from '../workpiece';
import { showPieceHead } from './piece_head';
import { type RefineAffixCom, refineAffixComPool } from './refine_affix_com';
import { acceptsRuneConflict } from './rune_conflict';

/** What the player can choose among, as long as he has not refined any affix of the piece. */
function refinableOf(piece: Equip): Affix[] {
  // The filter keeps the order of the piece's affixes, so calling this again gives an array that
  // fits the indices of the drawn list.
  return piece.refinedAffix ? [] : piece.affixs.filter(affix => affix.canRefine);
}

function offer(list: List, affixes: readonly Affix[]): void {
  list.pool = refineAffixComPool;
  list.virtual = true;
  list.renderItem = (index, cell: RefineAffixCom) => cell.bindAffix(affixes[index]);
  // An index left from the previous rows would point at another affix, so each filling starts with
  // nothing selected.
  list.clearSelection();
  list.itemCount = affixes.length;
}

/**
 * The enchanter's page on which one affix is exchanged. The player picks it once for all; each refining then offers
 * candidates, which wait on the piece until he takes one or none.
 */
export class RefineCom extends UI_enchanter_refine_com {
  /** Set by the screen, whose pages share their piece. */
  choosePiece: () => Promise<void> = async () => {};
  private readonly piece = new Workpiece(this, piece => this.draw(piece));

  override onConstruct(): void {
    super.onConstruct();
    for (const button of [this.m_btn_select, this.m_btn_change]) onPress(button, () => this.choosePiece());
    // A filled slot shows the piece's details; only an empty one opens the chooser.
    onPress(this.m_equip_com, () => {
      const piece = this.piece.current;
      return piece ? EquipInfoWnd.open(0, piece) : this.choosePiece();
    });
    onPress(this.m_btn_refine, () => this.refine());
    onPress(this.m_btn_confirm, () => this.replace());
    onPress(this.m_btn_cancel, () => this.keepOld());
  }

  bindEquip(piece: Equip): void {
    this.piece.take(piece);
    this.m_equip_com.tra_light.play();
  }

  private draw(piece: Equip | null): void {
    const refined = piece?.refinedAffix;
    // Candidates count only together with a refined affix, so an untouched piece gets an empty
    // list and status 0.
    const candidates = refined ? piece.lastRefineAffixs : [];
    showPieceHead(this, piece);
    this.ctr_refine.selectedIndex = refined ? 1 : 0;
    this.ctr_status.selectedIndex = candidates.length > 0 ? 1 : 0;
    // Both cells are filled whatever the status is, so the refined affix stands ready in either
    // state of the page.
    if (refined) for (const cell of [this.m_refined_affix, this.m_old_affix]) cell.bindAffix(refined);
    offer(this.m_list_affixs, piece ? refinableOf(piece) : []);
    offer(this.m_new_affixs, candidates);
    fillCostList(this.m_list_cost, piece?.getRefineNeeds() ?? []);
  }

  private async refine(): Promise<void> {
    const piece = this.piece.current;
    if (!piece) return TipToaster.inst.tip('你还没有选择要重铸的装备！');
    if (!checkCosts(piece.getRefineNeeds())) return;
    // An affix picked earlier wins over the list, which is empty by then. Otherwise the selected
    // row decides, and an index of -1 reads undefined, which leads to the tip below.
    const affix: Affix | undefined =
      piece.refinedAffix ?? refinableOf(piece)[this.m_list_affixs.selectedIndex];
    if (!affix) return TipToaster.inst.tip('你还没有选择要重铸的属性！');
    // The warning belongs to the first refining only: once refineCnt is above 0 the question is
    // not repeated.
    const isLostForGood = affix.isEquipLimit && affix.refineCnt === 0;
    if (isLostForGood && !(await confirm('该属性为特殊属性，无法通过重铸获取。\n确定要重铸掉该属性吗？')))
      return;
    if (await EquipMgr.inst.refineEquip(piece, affix)) SoundMgr.inst.playSound('refresh');
    else TipToaster.inst.tip('重铸失败');
  }

  private async replace(): Promise<void> {
    const piece = this.piece.current;
    const affix = piece?.refinedAffix;
    if (!affix) return;
    // Read before the rune question is awaited, so the candidate that was asked about is also the
    // one saved, even if the selection changes meanwhile.
    const choice = this.m_new_affixs.selectedIndex;
    if (choice < 0) return TipToaster.inst.tip('请选择一条新属性');
    // Only the chosen candidate is compared with the runes; the others will not reach the piece.
    if (!(await acceptsRuneConflict(piece, [piece.lastRefineAffixs[choice]]))) return;
    if (await EquipMgr.inst.saveRefineAffix(piece, affix, choice)) this.tra_refresh.play();
    else TipToaster.inst.tip('替换失败');
  }

  private async keepOld(): Promise<void> {
    const piece = this.piece.current;
    // The redraw waits for EquipMgr to report that the candidates are dropped.
    if (piece && (await EquipMgr.inst.delRefineAffix(piece))) this.piece.redraw();
  }
}
