/*
 * Puts two pieces side by side and hands the tapped one to the callback through Answer, whose
 * fallback is null, so callers must expect no piece.
 */
import type { Equip } from '../../../equipment/equip/equip';
import { UI_equip_rune_comfirm } from '../../../screen_bindings/equip';
import { Answer } from '../../../screens/answer';

/** Asks which of two pieces gets a rune. */
export class AffixBookWearMultiTarChooseWnd extends UI_equip_rune_comfirm {
  private readonly answer = new Answer<[piece: Equip | null]>(this, null);

  override async open(first: Equip, second: Equip, callback: (piece: Equip | null) => void): Promise<void> {
    this.answer.promise(callback);
    // Leaves 400 for the rest of the window and caps the card at 350: a height of 700 gives 300,
    // one of 800 gives 350.
    const height = Math.min(this.height - 400, 350);
    this.m_eq1.updatePreviewEq(first, height);
    this.m_eq2.updatePreviewEq(second, height);
    this.m_btn_eq1.on('click', () => this.answer.finish(first));
    this.m_btn_eq2.on('click', () => this.answer.finish(second));
    await super.open(first, second, callback);
  }
}
