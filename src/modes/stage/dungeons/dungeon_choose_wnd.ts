/*
 * Lists the dungeon's floors and the realms on two pages of one window. The realms are drawn at
 * once from what is already held, while the floors wait until their records have been fetched. The
 * tabs of 200 floors do not filter the list, they only move its scroll position.
 */
import { LocalStorageKey } from '../../../core/define';
import { LocalStore } from '../../../framework/store';
import { TipToaster } from '../../../framework/tips';
import { BuffMgr } from '../../../hero/buff/buff_mgr';
import { Leader } from '../../../hero/role/leader';
import type { Button } from '../../../kit/controls/button';
import { UI_dungeon_wnd } from '../../../screen_bindings/common';
import type { DungeonBtn } from './dungeon_btn';
import { bindKeyCounters } from './key_counters';
import type { RealmBtn } from './realm_btn';

/**
 * The values are indices of `ctr_page`, so their order must match the pages. `open` clamps larger
 * numbers to the last one.
 */
export enum DungeonPage {
  Floors,
  Realms,
}

const FLOORS_PER_TAB = 200;
/** So many closed floors are listed, and so many of them come into view. */
const FLOORS_AHEAD = 10;
const AHEAD_IN_VIEW = 3;
const ROWS_IN_VIEW = 7;

/** The lists of the dungeon's floors and of the realms. */
export class DungeonChooseWnd extends UI_dungeon_wnd {
  override initUI(): void {
    super.initUI();
    bindKeyCounters(this);
    this.initAutoForward();
  }

  override async open(page = DungeonPage.Floors): Promise<void> {
    await super.open(page);
    this.ctr_page.selectedIndex = Math.min(page, DungeonPage.Realms);
    this.showRealms();
    await Leader.inst.dungeon.fetchDunDetails();
    // The player may have closed the window during the fetch. If the fetch failed, the floors
    // known so far are shown.
    if (!this.disposed) this.showFloors();
  }

  /** The switch is a privilege of the monthly card. */
  private initAutoForward(): void {
    const key = LocalStorageKey.LSK_AUTO_DUN_FORWARD;
    const allowed = BuffMgr.inst.isVip();
    this.m_btn_lock.visible = !allowed;
    this.m_btn_lock.on('click', () => TipToaster.inst.tip('开启特权后解锁'));
    this.m_btn_auto.enabled = allowed;
    // Set before the listener is added, so showing the switch as off to a player without the
    // privilege does not overwrite his stored choice.
    this.ctr_auto.selectedIndex = allowed && LocalStore.get(key) ? 1 : 0;
    this.ctr_auto.on('change', () => LocalStore.set(key, this.ctr_auto.selectedIndex === 1 ? 'true' : ''));
  }

  private showRealms(): void {
    const realms = Leader.inst.realm.getAllRealms();
    this.m_list_boss.virtual = true;
    this.m_list_boss.renderItem = (index, cell: RealmBtn) => cell.bind(realms[index]);
    this.m_list_boss.itemCount = realms.length;
  }

  private showFloors(): void {
    const { dungeon } = Leader.inst;
    const floors = dungeon.getAllDungeons();
    const highest = dungeon.maxPassDunId;
    this.m_list_dungeon.virtual = true;
    this.m_list_dungeon.renderItem = (index, cell: DungeonBtn) => cell.bind(floors[index]);
    // With 450 as the highest open floor out of 500, 460 are listed.
    this.m_list_dungeon.itemCount = Math.min(highest + FLOORS_AHEAD, floors.length);
    this.m_list_chk.renderItem = (index, tab: Button) => {
      tab.title = `${FLOORS_PER_TAB * index + 1}-${FLOORS_PER_TAB * (index + 1)}`;
    };
    this.m_list_chk.itemCount = Math.ceil(highest / FLOORS_PER_TAB);
    // Floors count from 1 and tabs from 0, hence the subtraction: floor 400 gives 399 / 200, tab
    // 1, and floor 401 begins tab 2.
    this.ctr_level.selectedIndex = Math.floor((highest - 1) / FLOORS_PER_TAB);
    this.ctr_level.on('change', this.scrollToTab, this);
    this.scrollToTab();
  }

  /** Shows the last floors of the tab that the player has reached. */
  private scrollToTab(): void {
    const tabEnd = FLOORS_PER_TAB * (this.ctr_level.selectedIndex + 1);
    const last = Math.min(Leader.inst.dungeon.maxPassDunId + AHEAD_IN_VIEW, tabEnd);
    // With floor 450 the highest, tab 2 ends at 600, so `last` is 453 and index 446 comes to the
    // top, showing floors 447 to 453. Tab 0 ends at 200 and scrolls to index 193.
    this.m_list_dungeon.scrollToItem(Math.max(0, last - ROWS_IN_VIEW), false, true);
  }
}
