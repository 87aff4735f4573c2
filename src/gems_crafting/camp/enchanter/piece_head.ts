import type { Equip } from '../../../equipment/equip/equip';
import { getEquipRareName } from '../../../equipment/equip/rarities';
import type { UI_enchanter_levelup_com, UI_enchanter_refine_com } from '../../../screen_bindings/camp';

/** Fills the top of a page: the piece in its slot, with its name and kind. */
export function showPieceHead(
  page: UI_enchanter_levelup_com | UI_enchanter_refine_com,
  piece: Equip | null,
): void {
  page.ctr_equip.selectedIndex = piece ? 1 : 0;
  page.ctr_rare.selectedIndex = piece?.rare ?? 0;
  page.m_equip_com.ctr_equip.selectedIndex = piece ? 1 : 0;
  page.m_equip_com.m_equip.bindEquip(piece);
  page.m_name.text = piece?.name ?? '';
  page.m_type.text = piece ? `${getEquipRareName(piece.rare)}${piece.typeName}` : '';
}
