import { ScreenManager } from '../../../framework/screens';
import { UI_equip_compare } from '../../../screen_bindings/equip';
import { fitDetail } from '../cards/card_face';
import { equipInfoComPool } from '../cards/card_pools';
import type { Equip } from '../equip';
import { EquipMgr } from '../equip_mgr';
import type { EquipPos } from '../positions';
import { CardRow } from './card_row';
import { EquipInfoWnd } from './equip_info_wnd';

/** Opens a piece beside the one whose place it would take, or alone where that place is free. */
export async function showAgainstWorn(shown: Equip): Promise<void> {
  // A reward holds the piece as it dropped; it may have been worn or locked since.
  const piece = EquipMgr.inst.getEquip(shown.id) ?? shown;
  const pos = piece.getAutoPos();
  const worn = piece.isWorn ? undefined : EquipMgr.inst.pos2Equip.getValue(pos);
  await (worn ? EquipCmpWnd.open(pos, worn, piece) : EquipInfoWnd.open(pos, piece));
}

/** Two cards of one height: the worn piece on the left, the other one on the right. */
export class EquipCmpWnd extends UI_equip_compare {
  private readonly cards = new CardRow(this);

  static async open(...args: Parameters<EquipCmpWnd['open']>): Promise<void> {
    await ScreenManager.inst.open(EquipCmpWnd, ...args);
  }

  override async open(targetPos: EquipPos, worn: Equip, other: Equip): Promise<void> {
    const details = [worn, other].map(piece => {
      const card = this.cards.add(equipInfoComPool);
      card.closeCb = () => void ScreenManager.inst.closeView(this);
      card.bindEq(targetPos, piece, false);
      return card.m_detail;
    });
    const height = Math.max(...details.map(detail => detail.height));
    for (const detail of details) fitDetail(detail, height);
    await super.open(targetPos, worn, other);
  }

  override dispose(): void {
    this.cards.giveBack();
    super.dispose();
  }
}
