/*
 * Shows one affix as the range that it can roll on the given piece, in cells that are pooled for
 * the split window's list.
 */
import type { Equip } from '../../../equipment/equip/equip';
import { ColorMarkup } from '../../../framework/markup';
import { ObjectPool } from '../../../framework/pool';
import { build } from '../../../kit/packages/binding';
import { UI_refit_item } from '../../../screen_bindings/camp';
import { affixRangeOn } from '../affix_texts';

/** One affix that would become a rune. */
export class RefitItemCom extends UI_refit_item {
  static override create(): RefitItemCom {
    return build(RefitItemCom.URL, RefitItemCom);
  }

  override onConstruct(): void {
    super.onConstruct();
    this.m_title.parser = ColorMarkup.parse;
    this.m_btn_faq.visible = false;
  }

  /**
   * The piece is needed besides the id, because level, rarity and type all shape the range. The
   * value that the piece has rolled isn't shown.
   */
  bindAffix(affixId: number, piece: Equip): void {
    this.m_title.text = affixRangeOn(piece, affixId);
  }
}

export const refitItemComPool = new ObjectPool(10, RefitItemCom.create);
