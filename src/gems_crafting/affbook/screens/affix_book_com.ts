/*
 * Draws one rune as a list cell that is pooled and used again for other runes. Binding a rune
 * makes fill run on its signals, so the cell follows later updates by itself, and returning to the
 * pool undoes the binding.
 */
import { ModelBinding, observes } from '../../../framework/binding';
import { ColorMarkup } from '../../../framework/markup';
import { ObjectPool } from '../../../framework/pool';
import { build } from '../../../kit/packages/binding';
import { UI_rune_item } from '../../../screen_bindings/equip';
import { AffixBook } from '../affix_book';

/** One rune in a list. */
export class AffixBookCom extends UI_rune_item {
  static override create(): AffixBookCom {
    return build(AffixBookCom.URL, AffixBookCom);
  }

  clickCb: ((book: AffixBook) => void) | null = null;
  private book: AffixBook | null = null;

  override onConstruct(): void {
    super.onConstruct();
    this.m_affix_name.parser = ColorMarkup.parse;
    // Attached once per cell; it reads the book and the callback at the time of the click, so
    // reuse adds no further listeners.
    this.on('click', () => this.book && this.clickCb?.(this.book));
  }

  bind(book: AffixBook | null): void {
    // Without this a reused cell would still follow the signals of its former rune.
    ModelBinding.unbindAll(this);
    this.book = book;
    ModelBinding.bind(this, book);
  }

  @observes(() => AffixBook, 'refreshSig', 'isLock', 'isNew')
  protected fill(): void {
    const { book } = this;
    if (!book) return;
    this.m_affix_name.text = `#c${book.isLimit ? 'ffcc00' : '00ffff'}${book.affix.name}#n`;
    this.m_etype.text = book.posName;
    this.m_icon.url = book.affix.url;
    this.m_new.alpha = book.isNew ? 1 : 0;
    this.ctr_rare.selectedIndex = book.rare;
    this.ctr_weared.selectedIndex = book.eqId > 0 ? 1 : 0;
    this.ctr_protection.selectedIndex = book.isLock ? 1 : 0;
  }

  /**
   * Drops the rune and the callback, so that a resting cell keeps no screen alive, and clears the
   * compose mark, which fill does not touch.
   */
  resetOnReturnToPool(): boolean {
    this.bind(null);
    this.clickCb = null;
    this.ctr_compose.selectedIndex = 0;
    return true;
  }
}

export const affixBookComPool = new ObjectPool(10, AffixBookCom.create);
