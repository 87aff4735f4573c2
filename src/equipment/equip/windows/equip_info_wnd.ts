/*
 * Shows one card in a window of its own. Opening takes one of two kinds of card from its pool
 * through the row, fills it, and only then lets the base class open; disposing gives the card back
 * before the base class disposes.
 */
import { ScreenManager } from '../../../framework/screens';
import type { Gem } from '../../../gems_crafting/gem/gem';
import { UI_equip_info } from '../../../screen_bindings/equip';
import { equipInfoComPool, equipPreviewComPool } from '../cards/card_pools';
import { Equip } from '../equip';
import { EquipPos } from '../positions';
import type { PreviewEquip } from '../preview_equip';
import { CardRow } from './card_row';

/** One card. A real piece comes with its actions, unless it is only to be looked at; then `gems` are listed. */
export class EquipInfoWnd extends UI_equip_info {
  private readonly cards = new CardRow(this);

  static async open(...args: Parameters<EquipInfoWnd['open']>): Promise<void> {
    await ScreenManager.inst.open(EquipInfoWnd, ...args);
  }

  override async open(
    targetPos: EquipPos | null,
    piece: Equip | PreviewEquip,
    forcePreview = false,
    gems: readonly Gem[] = [],
  ): Promise<void> {
    // A preview piece fails the instanceof test, so it gets the preview card whatever forcePreview
    // says; a real piece gets it only when forcePreview is true. Gems reach only the preview card.
    if (piece instanceof Equip && !forcePreview) {
      const card = this.cards.add(equipInfoComPool);
      card.closeCb = () => void ScreenManager.inst.closeView(this);
      // The card is given None for a missing position, while super.open still receives the null.
      card.bindEq(targetPos ?? EquipPos.None, piece);
    } else {
      this.cards.add(equipPreviewComPool).updatePreviewEq(piece, -1, false, gems);
    }
    await super.open(targetPos, piece, forcePreview, gems);
  }

  override dispose(): void {
    this.cards.giveBack();
    super.dispose();
  }
}
