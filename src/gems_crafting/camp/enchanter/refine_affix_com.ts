/*
 * Shows either an affix that can be asked about or a plain text. bindAffix keeps the affix, from
 * which the question button works out the pool when pressed; showText clears it and switches
 * ctr_faq to 1. The refine page and the pool window draw their rows from one pool, so each binding
 * sets every part again, whatever the row showed before.
 */
import type { Affix } from '../../../equipment/equip/affix';
import { ColorMarkup } from '../../../framework/markup';
import { ObjectPool } from '../../../framework/pool';
import { ScreenManager } from '../../../framework/screens';
import { Leader } from '../../../hero/role/leader';
import type { Press } from '../../../kit/input/press';
import { build } from '../../../kit/packages/binding';
import { UI_enchanter_refine_item } from '../../../screen_bindings/camp';
import { affixRangeOn, upgradeBonusOf } from '../affix_texts';
import { refinePoolOf } from './refine_pool';
import { RefinePoolWnd } from './refine_pool_wnd';

/** One affix as a row of the refine page; its question button tells what it could become. */
export class RefineAffixCom extends UI_enchanter_refine_item {
  static override create(): RefineAffixCom {
    return build(RefineAffixCom.URL, RefineAffixCom);
  }

  /**
   * Null while the row shows a plain text or lies in the pool; showPool then does nothing.
   */
  affix: Affix | null = null;

  override onConstruct(): void {
    super.onConstruct();
    this.m_title.parser = ColorMarkup.parse;
    this.m_btn_faq.on('click', this.showPool, this);
  }

  bindAffix(affix: Affix): void {
    const bonus = upgradeBonusOf(affix);
    this.affix = affix;
    // A bonus of +5 is appended as [+5] in the colour 999999, through the parser set in
    // onConstruct; an empty bonus adds no brackets.
    this.m_title.text = bonus ? `${affix.desc} #c999999[${bonus}]#n` : affix.desc;
    this.m_time.text = bonus;
    this.ctr_faq.selectedIndex = 0;
  }

  /** A row that is only read. */
  showText(text: string): void {
    this.affix = null;
    this.m_title.text = text;
    this.m_time.text = '';
    this.ctr_faq.selectedIndex = 1;
  }

  private async showPool(press: Press): Promise<void> {
    // Asking is not choosing.
    press.stop();
    const piece = this.affix?.eq;
    if (!this.affix || !piece) return;
    const texts = refinePoolOf(this.affix, piece, Leader.inst.career).map(id => affixRangeOn(piece, id));
    await ScreenManager.inst.open(RefinePoolWnd, texts);
  }

  resetOnReturnToPool(): boolean {
    this.affix = null;
    // A row given back while selected would otherwise appear selected in its next list.
    this.selected = false;
    return true;
  }
}

export const refineAffixComPool = new ObjectPool(10, RefineAffixCom.create);
