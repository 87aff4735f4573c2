/*
 * Lists the given texts as read-only affix rows, taken from the same pool as the refine page's
 * rows, and fills the list before the window opens.
 */
import { UI_refine_pool_wnd } from '../../../screen_bindings/camp';
import { type RefineAffixCom, refineAffixComPool } from './refine_affix_com';

/** Lists what a refining can bring. */
export class RefinePoolWnd extends UI_refine_pool_wnd {
  override async open(texts: readonly string[]): Promise<void> {
    const list = this.m_list;
    list.pool = refineAffixComPool;
    list.virtual = true;
    list.renderItem = (index, cell: RefineAffixCom) => cell.showText(texts[index]);
    list.itemCount = texts.length;
    await super.open(texts);
  }
}
