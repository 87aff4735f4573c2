/*
 * Shows one rune in a popup and, for a real AffixBook, wires the buttons that compose, refine,
 * wear, take off or lock it. The static open goes through ScreenManager, which leads to the
 * instance's open, where fill draws the rune once. Nothing here observes the rune, so an action
 * either closes the window or sets the changed control itself. A PreviewAffixBook gets the same
 * picture but no button handlers.
 */
import { MAX_AFFIX_BOOK_RARE } from '../../../core/define';
import { formatStr } from '../../../core/misc/values';
import { ColorMarkup } from '../../../framework/markup';
import { type ScreenClass, ScreenManager } from '../../../framework/screens';
import { TipToaster } from '../../../framework/tips';
import { getCareerName } from '../../../hero/role/career';
import { Leader } from '../../../hero/role/leader';
import type { TextField } from '../../../kit/text/text';
import { UI_rune_info_wnd } from '../../../screen_bindings/equip';
import { onPress } from '../../../screens/press';
import { AffixBook, type PreviewAffixBook } from '../affix_book';
import { AffixBookMgr } from '../affix_book_mgr';
import { AffixBookComposeView } from './affix_book_compose_view';
import { AffixBookRefineWnd } from './affix_book_refine_wnd';

const LOWEST_REFINED_RARE = 4;

/** One rune, and unless it is only shown, all that can be done with it. */
export class AffixBookInfoWnd extends UI_rune_info_wnd {
  static async open(book: AffixBook | PreviewAffixBook, view = true): Promise<void> {
    await ScreenManager.inst.openPopup(AffixBookInfoWnd, book, view);
  }

  /**
   * Both texts may carry colour codes, such as those that fill puts around a foreign career's
   * name, so their parsers are set before a text arrives.
   */
  override initUI(): void {
    super.initUI();
    this.m_detail.parser = ColorMarkup.parse;
    const type = this.m_etype.child<TextField>('title');
    if (type) type.parser = ColorMarkup.parse;
  }

  override async open(book: AffixBook | PreviewAffixBook, view = true): Promise<void> {
    this.fill(book);
    this.ctr_view.selectedIndex = view ? 1 : 0;
    if (book instanceof AffixBook) {
      AffixBookMgr.inst.setBookNotNew(book);
      onPress(this.m_btn_compose, () => this.compose(book));
      onPress(this.m_btn_refine, () => this.refine(book));
      onPress(this.m_btn_seton, () => this.wear(book));
      onPress(this.m_btn_setoff, () => this.takeOff(book));
      onPress(this.m_btn_protect, () => this.lock(book, true));
      onPress(this.m_btn_unprotect, () => this.lock(book, false));
    }
    await super.open(book, view);
  }

  /**
   * A career of 0 suits everyone. With career 2 and a leader of career 1, the career's name
   * follows the position in colour; with equal careers only the position is shown.
   */
  private fill({ affix, career, desc, eqId, isLock, posName, rare }: AffixBook | PreviewAffixBook): void {
    const isForeign = career > 0 && career !== Leader.inst.career;
    this.m_etype.title = isForeign ? formatStr('{0} #cr{1}#n', posName, getCareerName(career)) : posName;
    this.m_name.text = affix.name;
    this.m_icon.url = affix.url;
    this.m_detail.text = desc;
    this.ctr_rare.selectedIndex = rare;
    this.ctr_status.selectedIndex = eqId > 0 ? 1 : 0;
    this.ctr_protection.selectedIndex = isLock ? 1 : 0;
    // Both ctr_lock controllers read 1 as available: refining from rarity 4 up, composing below
    // MAX_AFFIX_BOOK_RARE. The buttons can still be pressed, so compose and refine test again and
    // explain a refusal.
    this.m_btn_refine.ctr_lock.selectedIndex = rare >= LOWEST_REFINED_RARE ? 1 : 0;
    this.m_btn_compose.ctr_lock.selectedIndex = rare < MAX_AFFIX_BOOK_RARE ? 1 : 0;
  }

  private async compose(book: AffixBook): Promise<void> {
    if (book.eqId > 0) TipToaster.inst.tip('已镶嵌的符文不能参与合成');
    else if (book.isLock) TipToaster.inst.tip('已锁定的符文不能参与合成');
    else if (book.isMaxRare()) TipToaster.inst.tip('已达最高品质');
    else await this.goOnTo(AffixBookComposeView, book);
  }

  private async refine(book: AffixBook): Promise<void> {
    if (book.rare < LOWEST_REFINED_RARE) TipToaster.inst.tip('传奇以上符文才能重铸');
    else await this.goOnTo(AffixBookRefineWnd, book);
  }

  /**
   * Opens the next screen before this one closes, and hands over the same rune object.
   */
  private async goOnTo(
    screen: ScreenClass<AffixBookComposeView | AffixBookRefineWnd>,
    book: AffixBook,
  ): Promise<void> {
    await ScreenManager.inst.open(screen, book);
    await ScreenManager.inst.closeView(this);
  }

  /**
   * The window closes only on success; otherwise it stays, with the reason that the manager gave.
   */
  private async wear(book: AffixBook): Promise<void> {
    const { succ, reason } = await AffixBookMgr.inst.autoWearBook(book);
    if (succ) await ScreenManager.inst.closeView(this);
    else TipToaster.inst.tip(reason);
  }

  private async takeOff(book: AffixBook): Promise<void> {
    if (await AffixBookMgr.inst.unwearBookFromEquip(book)) await ScreenManager.inst.closeView(this);
    else TipToaster.inst.tip('卸下失败');
  }

  /**
   * The padlock changes only after the manager has agreed, so a refusal leaves the picture as it
   * was.
   */
  private async lock(book: AffixBook, lock: boolean): Promise<void> {
    if (await AffixBookMgr.inst.lock(book.id, lock)) this.ctr_protection.selectedIndex = lock ? 1 : 0;
  }
}
