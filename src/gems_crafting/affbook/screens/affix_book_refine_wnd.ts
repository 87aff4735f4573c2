/*
 * Rerolls a rune's value or its type and shows the pending result beside the present state, to be
 * taken or dropped. The tab in ctr_rtype decides through kind which of the two every request
 * concerns. Requests don't redraw by themselves: fill runs when the rune's refreshSig changes or
 * the tab is switched.
 */
import { formatStr } from '../../../core/misc/values';
import type { Affix } from '../../../equipment/equip/affix';
import { ModelBinding, observes } from '../../../framework/binding';
import { ColorMarkup } from '../../../framework/markup';
import { TipToaster } from '../../../framework/tips';
import { AffixBookRefineType } from '../../../messages/affbook_pb';
import { checkCosts, fillCostList } from '../../../modes/reward/reward_lists';
import { UI_rune_refine_wnd } from '../../../screen_bindings/equip';
import { onPress } from '../../../screens/press';
import { AffixBook } from '../affix_book';
import { AffixBookMgr } from '../affix_book_mgr';

/**
 * A flat maximum wins over a percentage and is shown without decimals. Otherwise a perValMax of
 * 0.125 with isPerValMulti100 gives "12.5%", and 12.5 without it gives the same.
 */
function highestValueText({ numValMax, perValMax, isPerValMulti100 }: Affix): string {
  if (numValMax > 0) return formatStr('数值重铸最大值{0}', numValMax.toFixed(0));
  return formatStr('数值重铸最大值{0}%', (isPerValMulti100 ? 100 * perValMax : perValMax).toFixed(1));
}

/** Rolls a rune's value or its type of equipment anew; the player takes the result or drops it. */
export class AffixBookRefineWnd extends UI_rune_refine_wnd {
  private book: AffixBook | null = null;

  override initUI(): void {
    super.initUI();
    this.m_detail_now.parser = ColorMarkup.parse;
    this.m_detail_new.parser = ColorMarkup.parse;
    this.ctr_rtype.on('change', this.fill, this);
  }

  /**
   * Nothing here calls fill directly, so the first drawing rests on the binding, and book must be
   * set before it. The confirm and cancel handlers read kind when pressed, so they act on the tab
   * then open.
   */
  override async open(book: AffixBook): Promise<void> {
    this.book = book;
    ModelBinding.bind(this, book);
    onPress(this.m_btn_refine, () => this.refine(book));
    onPress(this.m_btn_confirm, async () => {
      if (!(await AffixBookMgr.inst.subRefineFloat(book.id, this.kind))) TipToaster.inst.tip('替换失败');
    });
    onPress(this.m_btn_cancel, async () => {
      if (!(await AffixBookMgr.inst.delRefineFloat(book.id, this.kind))) TipToaster.inst.tip('取消失败');
    });
    await super.open(book);
  }

  private get kind(): AffixBookRefineType {
    return this.ctr_rtype.selectedIndex === 0 ? AffixBookRefineType.Float : AffixBookRefineType.Type;
  }

  @observes(() => AffixBook, 'refreshSig')
  protected fill(): void {
    // The tab's listener exists from initUI on, before open has supplied a rune.
    const { book } = this;
    if (!book) return;
    this.ctr_rare.selectedIndex = book.rare;
    this.m_icon.url = book.affix.url;
    this.m_name.text = book.affix.name;
    this.m_etype.title = book.posName;
    this.m_detail_now.text = book.desc;
    this.m_max.text = highestValueText(book.affix);
    fillCostList(this.m_list_cost, book.getRefineNeeds());
    this.showResult(book);
  }

  /**
   * Each tab has its own pending result, refineAffix1 for the value and refineAffix2 for the type.
   * Without one the status goes to 0, and icon and name are emptied so that the other tab's result
   * doesn't linger.
   */
  private showResult(book: AffixBook): void {
    const ofValue = this.kind === AffixBookRefineType.Float;
    const result = ofValue ? book.refineAffix1 : book.refineAffix2;
    this.ctr_status.selectedIndex = result ? 1 : 0;
    this.m_detail_new.text = ofValue ? book.refineDesc1 : book.refineDesc2;
    this.m_icon_new.url = result?.url ?? '';
    this.m_name_new.text = result?.name ?? '';
    this.m_etype_new.title = book.lastPosName;
  }

  /**
   * A worn rune may still have its value rerolled, but not its type.
   */
  private async refine(book: AffixBook): Promise<void> {
    const { kind } = this;
    if (kind === AffixBookRefineType.Type && book.eqId > 0)
      return TipToaster.inst.tip('符文已穿戴，无法重铸类型');
    if (!checkCosts(book.getRefineNeeds())) return;
    if (!(await AffixBookMgr.inst.refine(book.id, kind))) TipToaster.inst.tip('重铸失败');
  }
}
