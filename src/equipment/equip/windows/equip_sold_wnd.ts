/*
 * Turns two rows of check boxes into lists of rarities and back, and dismantles the pieces that
 * match. Opening fills the first row from local storage and the second from EquipMgr. Confirming
 * stores the first list, dismantles by it, then sends the second list for pass holders and closes
 * the window, unless the dismantling was declined or refused. A box stands for its index plus one,
 * so both rows have to stay in ascending order of rarity.
 */
import { LocalStorageKey } from '../../../core/define';
import { confirm } from '../../../core/misc/values';
import { closeAllAndShowHome } from '../../../features/home/home_mgr';
import { Tab } from '../../../features/home/home_pages';
import { HomeView } from '../../../features/home/home_view';
import { UnlockFuncId } from '../../../features/home/unlock_func_id';
import { UnlockMgr } from '../../../features/home/unlock_mgr';
import { ScreenManager } from '../../../framework/screens';
import { LocalStore } from '../../../framework/store';
import { TipToaster } from '../../../framework/tips';
import { BuffMgr } from '../../../hero/buff/buff_mgr';
import type { Button } from '../../../kit/controls/button';
import { UI_sold_wnd } from '../../../screen_bindings/common';
import { onPress } from '../../../screens/press';
import { EquipMgr } from '../equip_mgr';
import { LEGENDARY } from '../rarities';

const NEEDS_PASS = '自动分解需要购买荣耀之证';

/** Dismantles all pieces of the ticked rarities; holders of the pass also choose what is dismantled as it drops. */
export class EquipSoldWnd extends UI_sold_wnd {
  /** Each from rarity 1 on. */
  private batchBoxes: readonly Button[] = [];
  private autoBoxes: readonly Button[] = [];

  override initUI(): void {
    super.initUI();
    this.batchBoxes = [
      this.m_chk_rare1,
      this.m_chk_rare2,
      this.m_chk_rare3,
      this.m_chk_rare4,
      this.m_chk_rare5,
    ];
    this.autoBoxes = [
      this.m_chk_rare1_auto,
      this.m_chk_rare2_auto,
      this.m_chk_rare3_auto,
      this.m_chk_rare4_auto,
      this.m_chk_rare5_auto,
    ];
    onPress(this.m_btn_confirm, () => this.confirm());
    onPress(this.m_btn_lock, offerPass);
    this.closeOnTap(this.m_btn_cancel);
  }

  override async open(): Promise<void> {
    const stored = LocalStore.getJson(LocalStorageKey.LSK_SOLD_EQUIP);
    // Anything stored that is not an array leaves the whole row unticked.
    tick(this.batchBoxes, Array.isArray(stored) ? stored : []);
    tick(this.autoBoxes, EquipMgr.inst.autoSellEqRares);
    this.ctr_auto.selectedIndex = BuffMgr.inst.isSVip() ? 1 : 0;
    await super.open();
  }

  private async confirm(): Promise<void> {
    const [batch, auto] = [ticked(this.batchBoxes), ticked(this.autoBoxes)];
    // Stored before the dismantling, so the ticks are remembered even when the player declines or
    // the server refuses.
    LocalStore.set(LocalStorageKey.LSK_SOLD_EQUIP, JSON.stringify(batch));
    if (!(await dismantleAll(batch))) return;
    // Without the pass the second row is not sent. A failure here only brings a tip, because the
    // dismantling is already over, and the window closes all the same.
    if (BuffMgr.inst.isSVip() && !(await EquipMgr.inst.setAutoSellRares(auto))) {
      TipToaster.inst.tip('设置自动分解失败');
    }
    await ScreenManager.inst.closeView(this);
  }
}

function tick(boxes: readonly Button[], rarities: readonly unknown[]): void {
  // A list of [1, 3] ticks the first and third box. The comparison is strict, so a stored text "1"
  // ticks nothing.
  for (const [index, box] of boxes.entries()) box.selected = rarities.includes(index + 1);
}

function ticked(boxes: readonly Button[]): number[] {
  return boxes.flatMap((box, index) => (box.selected ? index + 1 : []));
}

/** False when the player has thought better of it, or the server has refused. */
async function dismantleAll(rarities: readonly number[]): Promise<boolean> {
  // Locked pieces and those whose magicCnt is not 0 are left out. A rare above LEGENDARY is
  // matched as LEGENDARY, so ticking that rarity takes the higher ones too.
  const pieces = EquipMgr.inst
    .getRoleEquips()
    .filter(eq => !eq.isLock && eq.magicCnt === 0 && rarities.includes(Math.min(eq.rare, LEGENDARY)));
  // Nothing to dismantle counts as success, so that confirm still goes on to the second row and
  // closes the window.
  if (pieces.length === 0) return true;
  const precious = pieces.some(eq => eq.isLegendaryEquip());
  if (precious && !(await confirm('本次分解含#co传奇装备#n，确认分解？', '确认分解', '取消'))) return false;
  const done = await EquipMgr.inst.sellEquip(pieces);
  if (!done) TipToaster.inst.tip('分解失败');
  return done;
}

async function offerPass(): Promise<void> {
  if (!UnlockMgr.inst.checkUnlock(UnlockFuncId.SHOP)) {
    TipToaster.inst.tip(`${NEEDS_PASS}（通过${UnlockMgr.inst.getUnlockLevel(UnlockFuncId.SHOP)}关开启）`);
  } else if (await confirm(NEEDS_PASS, '去购买', '不用了')) {
    // The tab is turned on the home view, so home has to be shown first; when no such view is
    // found, the optional call does nothing.
    await closeAllAndShowHome();
    await ScreenManager.inst.getView<HomeView>(HomeView.URL)?.turnTo(Tab.Shop);
  }
}
