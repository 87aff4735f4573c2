/*
 * Lets the player put runes into five slots and offer them for a better one. The slots are held by
 * Materials, whose changes call redraw; that lists the runes anew and brings slots, chance, price
 * and lock into line. Pressing compose checks the runes against AffixBookMgr, then the costs, and
 * only then asks the server. The locked rune has to be one of a full set, and showMaterials drops
 * the lock as soon as that no longer holds.
 */
import { Data } from '../../../core/config/data';
import { LocalStorageKey, MAX_AFFIX_BOOK_RARE } from '../../../core/define';
import { formatStr } from '../../../core/misc/values';
import { ResType } from '../../../core/player/res_type';
import { filterPositions } from '../../../equipment/equip/positions';
import { coveringHome } from '../../../features/home/covering_home';
import { setUpTopBar } from '../../../features/home/top_bar';
import { Logger } from '../../../framework/logger';
import { LocalStore } from '../../../framework/store';
import { TipToaster } from '../../../framework/tips';
import { wrapKey } from '../../../hero/role/career_key';
import { RewardCenter } from '../../../modes/reward/reward_center';
import { RewardItem } from '../../../modes/reward/reward_item';
import { checkCosts } from '../../../modes/reward/reward_lists';
import { UI_rune_compose_panel } from '../../../screen_bindings/equip';
import { onPress } from '../../../screens/press';
import { MATERIAL_SLOTS, Materials } from '../../materials';
import type { AffixBook } from '../affix_book';
import { AffixBookMgr } from '../affix_book_mgr';
import { type AffixBookCom, affixBookComPool } from './affix_book_com';

/**
 * In percent; three runes give 60, a full set of five 100.
 */
const CHANCE_PER_BOOK = 20;

/**
 * A function, so that the key is worked out at each use and not once when the module loads.
 */
const includeSpecialKey = () => wrapKey(LocalStorageKey.LSK_AUTO_INC_LIMIT);

/** Up to five runes of one rarity are offered for a better one; of five, one can be kept safe for a price. */
export class AffixBookComposeView extends coveringHome(UI_rune_compose_panel) {
  private readonly materials = new Materials<AffixBook>(() => this.redraw());
  private books: readonly AffixBook[] = [];
  /**
   * Set through keepSafe alone, which also keeps the lock buttons and the shown price in step.
   */
  private lockedBook: AffixBook | null = null;

  override initUI(): void {
    super.initUI();
    setUpTopBar(this, [ResType.T_GOLD, ResType.T_AFF_LOCK_KEY]);
    this.m_list_rune.pool = affixBookComPool;
    this.m_list_rune.virtual = true;
    this.m_list_rune.renderItem = (index, cell: AffixBookCom) => {
      cell.bind(this.books[index]);
      cell.clickCb = book => this.select(book);
      // The mark is set while the cell is drawn, so a change of the materials has to draw the list
      // again, which redraw does.
      cell.ctr_compose.selectedIndex = this.materials.has(this.books[index]) ? 1 : 0;
    };
    for (const [index, [slot, lock]] of this.slots.entries()) {
      slot.on('click', () => this.materials.removeAt(index));
      // The button has already switched when this runs: selected means the rune was just locked,
      // otherwise the lock is given up.
      lock.on('click', () => this.keepSafe(lock.selected ? this.materials.at(index) : null));
    }
    this.ctr_inc_sp.selectedIndex = LocalStore.get(includeSpecialKey()) === '1' ? 1 : 0;
    this.ctr_inc_sp.on('change', () => LocalStore.set(includeSpecialKey(), this.ctr_inc_sp.selectedIndex));
    // Another type of equipment empties the slots, while another rarity only changes the list.
    // Runes of different rarities can thus meet in the slots, and objectionTo turns them down.
    this.ctr_type.on('change', () => this.materials.replace([]));
    this.ctr_rare.on('change', this.redraw, this);
    this.m_btn_auto.on('click', this.fillUp, this);
    onPress(this.m_btn_compose, () => this.compose());
  }

  private get slots() {
    return [
      [this.m_rune1, this.m_lock1],
      [this.m_rune2, this.m_lock2],
      [this.m_rune3, this.m_lock3],
      [this.m_rune4, this.m_lock4],
      [this.m_rune5, this.m_lock5],
    ] as const;
  }

  /**
   * The rarity is set before the materials, because the redraw that they cause filters by it.
   * Without a rune it is 0, which lists all rarities.
   */
  override async open(book?: AffixBook): Promise<void> {
    this.ctr_rare.selectedIndex = book?.rare ?? 0;
    this.materials.replace(book ? [book] : []);
    await super.open(book);
  }

  private redraw(): void {
    const poses = filterPositions(this.ctr_type.selectedIndex);
    this.books = AffixBookMgr.inst.getAllComposableBooks(poses, this.ctr_rare.selectedIndex);
    this.m_list_rune.itemCount = this.books.length;
    this.m_hint.visible = this.books.length === 0;
    this.showMaterials();
  }

  private showMaterials(): void {
    const { materials, lockedBook, price } = this;
    const count = materials.all.length;
    const isFull = count === MATERIAL_SLOTS;
    for (const [index, [slot, lock]] of this.slots.entries()) {
      slot.ctr_rune.selectedIndex = materials.at(index) ? 1 : 0;
      slot.m_rune.bind(materials.at(index));
      lock.visible = isFull;
    }
    this.m_txt.text = count > 0 ? formatStr('成功率：{0}%', CHANCE_PER_BOOK * count) : '';
    this.m_btn_compose.m_res_icon.url = price.getIconUrl();
    this.m_btn_compose.m_res.text = `${price.amount}`;
    // Comes last and runs even when nothing is locked, as it also refreshes the lock buttons and
    // the key price. With four runes left, or with the locked one removed, it gets null.
    this.keepSafe(isFull && lockedBook && materials.has(lockedBook) ? lockedBook : null);
  }

  /** By the least of the materials. */
  private get price(): RewardItem {
    const rares = this.materials.all.map(book => book.rare);
    // The cap keeps the row below the highest rarity. Runes of rarity 2 and 3 are priced by row 2;
    // empty slots have no row and show 0 gold.
    const row =
      rares.length > 0 ? Data.rune_compose.get(Math.min(...rares, MAX_AFFIX_BOOK_RARE - 1)) : undefined;
    const cost = row?.compose.at(0);
    return (cost && RewardCenter.inst.toRewardItem(cost)) ?? RewardItem.resource(ResType.T_GOLD, 0);
  }

  private get lockPrice(): RewardItem {
    // Priced by the locked rune's own rarity; with no lock it comes to 0 keys, so checkCosts can
    // take it in any case.
    const row = this.lockedBook && Data.rune_compose.get(this.lockedBook.rare);
    return RewardItem.resource(ResType.T_AFF_LOCK_KEY, row?.lock ?? 0);
  }

  /**
   * One rune at most is locked: every button is set by comparing its slot with the given rune, so
   * choosing another switches the former off.
   */
  private keepSafe(book: AffixBook | null): void {
    this.lockedBook = book;
    for (const [index, [, lock]] of this.slots.entries()) {
      lock.selected = book !== null && this.materials.at(index) === book;
    }
    this.ctr_lock.selectedIndex = book ? 1 : 0;
    this.m_lock_res.fillReward(this.lockPrice);
    this.m_lock_res.bindRewardItem();
  }

  private select(book: AffixBook): void {
    if (book.eqId > 0) TipToaster.inst.tip('已镶嵌的符文不能合成');
    else this.materials.toggle(book);
  }

  /**
   * Special runes are used only when the player has ticked them. Of seven listed runes with one
   * special, six remain, which is enough for the five slots.
   */
  private fillUp(): void {
    const books = this.books.filter(book => !book.isLimit || this.ctr_inc_sp.selectedIndex === 1);
    if (this.ctr_rare.selectedIndex >= MAX_AFFIX_BOOK_RARE) Logger.log('该品质符文无法合成');
    else if (books.length < MATERIAL_SLOTS) TipToaster.inst.tip('可添加的符文不足5个');
    else this.materials.replace(books);
  }

  private async compose(): Promise<void> {
    const ids = this.materials.all.map(book => book.id);
    // Checked by id against the manager and not on the objects in the slots, since the view can be
    // opened with a rune that the player does not own.
    const objection = objectionTo(ids);
    if (objection) return TipToaster.inst.tip(objection);
    if (!checkCosts([this.price, this.lockPrice])) return;
    // Without a locked rune the id is undefined, and the parameter's default sends 0.
    const done = await AffixBookMgr.inst.compose(ids, this.lockedBook?.id);
    // The view may have been closed during the request. A failed request leaves the runes in their
    // slots for another try.
    if (done && !this.disposed) this.materials.replace([]);
  }
}

/** Why these runes cannot be composed; "" when they can. */
function objectionTo(ids: readonly number[]): string {
  const books = ids.map(id => AffixBookMgr.inst.getAffBook(id));
  // Every rune is compared with the first, so rarities 2, 2, 3 fail at the third.
  for (const book of books) {
    if (!book) return '数据错误';
    if (book.eqId > 0) return '已镶嵌的符文不能参与合成';
    if (book.rare !== books[0]?.rare) return '同品质的符文才能合成';
  }
  // An empty offer passes the loop untouched and is caught here.
  return books.length > 0 ? '' : '请放入符文进行合成';
}
