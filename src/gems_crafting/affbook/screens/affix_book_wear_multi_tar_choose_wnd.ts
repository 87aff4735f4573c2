import type { Equip } from '../../../equipment/equip/equip';
import { ScreenManager } from '../../../framework/screens';
import { UI_equip_rune_comfirm } from '../../../screen_bindings/equip';
import { Answer } from '../../../screens/answer';

/** Asks which of two pieces gets a rune. */
export class AffixBookWearMultiTarChooseWnd extends UI_equip_rune_comfirm {
  private readonly answer = new Answer<[piece: Equip | null]>(null);

  override async open(first: Equip, second: Equip, callback: (piece: Equip | null) => void): Promise<void> {
    this.answer.promise(callback);
    const height = Math.min(this.height - 400, 350);
    this.m_eq1.updatePreviewEq(first, height);
    this.m_eq2.updatePreviewEq(second, height);
    this.m_btn_eq1.on('click', () => this.finish(first));
    this.m_btn_eq2.on('click', () => this.finish(second));
    await super.open(first, second, callback);
  }

  private finish(piece: Equip): void {
    this.answer.choose(piece);
    void ScreenManager.inst.closeView(this);
  }

  override async close(): Promise<void> {
    await super.close();
    this.answer.give();
  }
}
