/*
 * Lets the player pick a piece and hands it to RefitSplitWnd, which does the breaking up.
 * Workpiece holds the choice and calls draw whenever it has to be shown again.
 */
import { ask } from '../../../core/misc/dialogs';
import type { Equip } from '../../../equipment/equip/equip';
import { EPIC } from '../../../equipment/equip/rarities';
import { EquipChooseWnd } from '../../../equipment/equip/windows/equip_choose_wnd';
import { UI_artisan_refit_com } from '../../../screen_bindings/camp';
import { onPress } from '../../../screens/press';
import { Workpiece } from '../workpiece';
import { RefitSplitWnd } from './refit_split_wnd';

/**
 * Passed to the chooser as its level limit; bindEquip doesn't test it again.
 */
const LOWEST_LEVEL = 100;

/** The page on which a piece is broken up into runes. No screen holds it while runes are switched off. */
export class RefitCom extends UI_artisan_refit_com {
  private readonly piece = new Workpiece(this, piece => this.draw(piece));

  override onConstruct(): void {
    super.onConstruct();
    for (const button of [this.m_equip_com, this.m_btn_select, this.m_btn_change]) {
      onPress(button, async () => this.bindEquip(await EquipChooseWnd.open(EPIC, 0, false, LOWEST_LEVEL)));
    }
    this.m_btn_back.on('click', () => this.piece.take(null));
    onPress(this.m_btn_del, () => this.split());
  }

  /**
   * Null or undefined, as from a cancelled choice, keeps the present piece. Emptying the page goes
   * through take(null) instead.
   */
  bindEquip(piece: Equip | null | undefined): void {
    if (piece) this.piece.take(piece);
  }

  private draw(piece: Equip | null): void {
    this.ctr_equip.selectedIndex = piece ? 1 : 0;
    if (piece) this.m_equip.updatePreviewEq(piece, Math.min(this.height - 450, 350));
  }

  private async split(): Promise<void> {
    if (!this.piece.current) return;
    // The answer defaults to false, so the page lets go of the piece only after a split that
    // succeeded.
    const [isSplit] = await ask(RefitSplitWnd, [false], this.piece.current);
    if (isSplit) this.piece.take(null);
  }
}
