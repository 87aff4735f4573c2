/*
 * Shows one page of the current loadout's nodes, the totals of the pages and the buttons to switch
 * or reset loadouts. The window observes TalentMgr for the current loadout and that loadout for
 * its changes of points; the cells follow their own nodes. Button presses only send requests and
 * show a tip, and the display changes through the observed models. TalentMgr.dirty gathers the
 * changes until close.
 */
import { ResType } from '../../core/player/res_type';
import { ModelBinding, observes } from '../../framework/binding';
import { TipToaster } from '../../framework/tips';
import { UI_chk_list_talent, UI_talent_wnd } from '../../screen_bindings/talent';
import { onPress } from '../../screens/press';
import { Leader } from '../role/leader';
import type { TalentItem } from './talent_item';
import { type TalentItemCom, talentItemComPool } from './talent_item_com';
import { TalentMgr } from './talent_mgr';
import { TalentWear } from './talent_wear';

/** The talents of the current loadout, in four pages. The hero's numbers follow when the window closes. */
export class TalentWnd extends UI_talent_wnd {
  private wear: TalentWear | null = null;
  private items: readonly TalentItem[] = [];

  override initUI(): void {
    super.initUI();
    this.m_talent_amount.bindRes(ResType.T_TALENT);
    this.m_list_forge.virtual = true;
    this.m_list_forge.pool = talentItemComPool;
    // Reads items when a cell is drawn, so showPage must replace the array before it sets the item
    // count.
    this.m_list_forge.renderItem = (index, cell: TalentItemCom) => cell.bind(this.items[index]);
    this.ctr_page.on('change', this.showPage, this);
    onPress(this.m_btn_wear1, () => switchTo(1));
    onPress(this.m_btn_wear2, () => switchTo(2));
    onPress(this.m_btn_reset, reset);
  }

  override async open(): Promise<void> {
    ModelBinding.bind(this, TalentMgr.inst);
    await super.open();
  }

  override async close(): Promise<void> {
    ModelBinding.unbindAll(this);
    await super.close();
    // However many points were moved, the hero is recalculated once, and not at all if nothing
    // that counts has changed.
    if (!TalentMgr.inst.dirty) return;
    TalentMgr.inst.dirty = false;
    Leader.inst.recalculate();
  }

  @observes(() => TalentMgr, 'curWearId')
  protected showWear(id: number): void {
    this.m_btn_wear1.selected = id === 1;
    this.m_btn_wear2.selected = id === 2;
    // Otherwise a loadout that is no longer current would go on redrawing the totals.
    ModelBinding.unbind(this, this.wear);
    this.wear = TalentMgr.inst.curWear;
    ModelBinding.bind(this, this.wear);
    // A loadout without nodes has no model to tell of its totals.
    this.showTotals();
    this.showPage();
  }

  @observes(() => TalentWear, 'ptsModSig')
  protected showTotals(): void {
    this.m_list.children.forEach((tab, index) => {
      // Tabs count from 0 and pages from 1. With no loadout the tab shows 0.
      if (tab instanceof UI_chk_list_talent) tab.m_pro.text = String(this.wear?.getTotalPts(index + 1) ?? 0);
    });
  }

  private showPage(): void {
    // Only the nodes for the hero's career are listed, though the tab's total includes the others.
    this.items = this.wear?.getItems(this.ctr_page.selectedIndex + 1, Leader.inst.career) ?? [];
    this.m_list_forge.itemCount = this.items.length;
  }
}

async function switchTo(id: number): Promise<void> {
  // Pressing the button of the current loadout sends nothing and shows no tip.
  if (id === TalentMgr.inst.curWearId) return;
  TipToaster.inst.tip((await TalentMgr.inst.switchWear(id)) ? '切换成功' : '切换失败');
}

async function reset(): Promise<void> {
  TipToaster.inst.tip((await TalentMgr.inst.resetWear(TalentMgr.inst.curWearId)) ? '已重置' : '重置失败');
}
