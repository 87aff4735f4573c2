/*
 * Fills the bag's three pages from the equipment, gem and item managers. Turning a page or
 * changing a filter goes through `refresh`, which fetches first and then fills the page in view.
 * Changes in the models go through `refillSoon`, which skips the fetch and fills after a delay.
 * Both paths end in `refill`, which picks the page by the view's controller at that moment.
 */
import { sdkStatisticBehavior } from '../../../core/native/analytics';
import { bagItemResTypes, type ResType } from '../../../core/player/res_type';
import { ScreenManager } from '../../../framework/screens';
import { TimerService } from '../../../framework/timers';
import { fillGemList } from '../../../gems_crafting/gem/cells/gem_item_com';
import { GemInfoWnd } from '../../../gems_crafting/gem/detail/gem_info_wnd';
import type { Gem } from '../../../gems_crafting/gem/gem';
import { GemMgr } from '../../../gems_crafting/gem/gem_mgr';
import type { List } from '../../../kit/lists/list';
import type { UI_bag_com } from '../../../screen_bindings/home';
import { fillEquipList, REFILL_DELAY_MS, showVacancy } from '../../equip/cells/equip_list';
import { EquipMgr } from '../../equip/equip_mgr';
import { filterPositions } from '../../equip/positions';
import { showAgainstWorn } from '../../equip/windows/equip_cmp_wnd';
import { BagMgr } from '../bag_mgr';
import type { Item } from '../item';
import { ItemInfoWnd } from '../windows/item_info_wnd';
import { type BagItemCom, bagItemComPool } from './bag_item_com';

/**
 * The order is that of the `ctr_bag` pages, and both `pageNames` and the array in `list` are
 * indexed by it, so a new page must take the same place in all of them.
 */
enum Page {
  Pieces,
  Gems,
  Items,
}

/** What the analytics call the pages. */
const pageNames = ['背包', '宝石', '物品'];

/** The bag's three pages. Only the one in view is filled: when it comes into view, and after a burst of changes. */
export class BagLists {
  /**
   * Pages already reported to the analytics. The first page counts as seen from the start, so
   * turning back to it is not reported; the others are reported at their first visit.
   */
  private readonly seen = new Set([Page.Pieces]);

  constructor(private readonly view: UI_bag_com) {
    view.m_list_item.pool = bagItemComPool;
    view.m_list_item.virtual = true;
    view.ctr_bag.on('change', this.onTurned, this);
    view.ctr_type.on('change', this.refilter, this);
    view.ctr_gem.on('change', this.refilter, this);
    EquipMgr.inst.watchProp('dirtySig', () => this.refillSoon(Page.Pieces), this);
    // A change of capacity alters the room text alone, so the pieces need no refill.
    EquipMgr.inst.watchProp('maxRoleEquipCnt', this.showRoom, this);
    GemMgr.inst.watchProp('dirtySig', () => this.refillSoon(Page.Gems), this);
    BagMgr.inst.watchProp('collectedCnt', () => this.refillSoon(Page.Items), this);
  }

  /** Watches and timers end with the view. */
  get disposed(): boolean {
    return this.view.disposed;
  }

  private get page(): Page {
    return this.view.ctr_bag.selectedIndex;
  }

  private get list(): List {
    return [this.view.m_list_equip, this.view.m_list_gem, this.view.m_list_item][this.page];
  }

  /** Fetches what has not come yet, and fills the page in view. */
  async refresh(): Promise<void> {
    if (this.page === Page.Pieces) await EquipMgr.inst.fetchRoleEquips();
    else if (this.page === Page.Gems) await GemMgr.inst.fetchRoleGems();
    // The view may have been disposed during the fetch. The player may also have turned the page
    // meanwhile; `refill` reads the page anew and fills the one now in view.
    if (!this.disposed) this.refill();
  }

  private onTurned(): Promise<void> {
    if (!this.seen.has(this.page)) sdkStatisticBehavior('Frequency', { trigger: pageNames[this.page] });
    this.seen.add(this.page);
    return this.refresh();
  }

  private refilter(): Promise<void> {
    // A new filter gives a different list, so the old scroll position would mean nothing in it.
    this.list.scroll?.setPosition(0, 0);
    return this.refresh();
  }

  private refillSoon(page: Page): void {
    // A change to a page out of view can be dropped, because turning to that page refreshes it.
    if (page === this.page && !this.view.hidden) TimerService.inst.add(REFILL_DELAY_MS, 1, this.refill, this);
  }

  private refill(): void {
    // Takes away a refill that is still waiting, since this one already shows the current state.
    TimerService.inst.remove(this.refill, this);
    if (this.page === Page.Pieces) this.listPieces();
    else if (this.page === Page.Gems) this.listGems();
    else this.listItems();
  }

  private listPieces(): void {
    const { m_list_equip, m_hint_equip, ctr_type } = this.view;
    const pieces = EquipMgr.inst.getRoleEquips(filterPositions(ctr_type.selectedIndex));
    fillEquipList(m_list_equip, pieces, piece => void showAgainstWorn(piece));
    showVacancy(m_list_equip, m_hint_equip);
    // Comes after the fill, because the room text reads the list's item count.
    this.showRoom();
  }

  private showRoom(): void {
    // Counts what the list holds under the current filter: 12 listed pieces with 100 places read
    // 12/100.
    this.view.m_amount.text = `${this.view.m_list_equip.itemCount}/${EquipMgr.inst.maxRoleEquipCnt}`;
  }

  private listGems(): void {
    const { m_list_gem, m_hint_gem, ctr_gem } = this.view;
    const gems = GemMgr.inst.getAllGem(true, ctr_gem.selectedIndex);
    fillGemList(m_list_gem, gems, explainGem);
    showVacancy(m_list_gem, m_hint_gem);
  }

  private listItems(): void {
    const { m_list_item, m_hint_item } = this.view;
    const items = BagMgr.inst.getCollectedItems();
    // The currencies stand before the items, and the cell's index points into this joint array.
    const listed = [...bagItemResTypes, ...items];
    m_list_item.renderItem = (index, cell: BagItemCom) => {
      const entry = listed[index];
      if (typeof entry === 'number') cell.bindRes(entry);
      else cell.bindItem(entry);
      // Set at every rendering, because a cell loses its callback when it returns to the pool.
      cell.clickCb = explainItem;
    };
    m_list_item.itemCount = listed.length;
    // The hint for an empty page goes by the items alone; the currencies do not count.
    showVacancy(m_list_item, m_hint_item, items.length === 0);
  }
}

/**
 * The gem's mark as new is cleared before its window opens.
 */
async function explainGem(gem: Gem): Promise<void> {
  await GemMgr.inst.setGemNotNew(gem);
  await GemInfoWnd.open(gem);
}

function explainItem(owned: Item | ResType): void {
  // An amount of 0 makes the window show what the player owns, and the final `true` lets him use
  // it there.
  void ScreenManager.inst.open(ItemInfoWnd, owned, 0, '', true);
}
