// One position of another player's outfit: the piece, its runes and its gems.
import { formatStr } from '../../../core/misc/values';
import type { Equip } from '../../../equipment/equip/equip';
import { EquipPos } from '../../../equipment/equip/positions';
import { slotIndexes } from '../../../gems_crafting/gem/gem_places';
import type { UI_preview_equip_com } from '../../../screen_bindings/equip';
import type { PreviewRole } from './preview_role';

export function showPosition(cell: UI_preview_equip_com, role: PreviewRole, pos: EquipPos): void {
  const piece = role.eqWear.getEquipByPos(pos);
  const mainHand = role.eqWear.getEquipByPos(EquipPos.MainHand);
  // A two-handed weapon in the main hand also fills an empty off hand. A piece that really is in
  // the off hand goes first.
  const heldWithBoth = !piece && pos === EquipPos.OffHand && mainHand?.isDoubleHand ? mainHand : undefined;
  const shown = piece ?? heldWithBoth;
  cell.ctr_equiped.selectedIndex = shown ? 1 : 0;
  cell.ctr_twohand.selectedIndex = heldWithBoth ? 1 : 0;
  cell.m_icon.url = shown?.url ?? '';
  // The borrowed weapon gets no level, since showPiece runs only for a piece of this very
  // position.
  cell.m_level.visible = !heldWithBoth;
  if (piece) showPiece(cell, role, piece);
  // Gems are looked up by position, not by piece, so they show even where nothing is worn.
  showGems(cell, role, pos);
}

function showPiece(cell: UI_preview_equip_com, role: PreviewRole, piece: Equip): void {
  cell.m_level.text = formatStr('{0}级', piece.level);
  cell.ctr_rare.selectedIndex = piece.rare;
  cell.ctr_rune.selectedIndex = piece.affbookCnt;
  [cell.m_rune1, cell.m_rune2].forEach((mark, index) => {
    // A missing id becomes 0, and where no rune is found both controllers are set to 0.
    const rune = role.getAffBook(piece.affBookIds[index] ?? 0);
    mark.ctr_limit.selectedIndex = rune?.isLimit ? 1 : 0;
    mark.ctr_rare.selectedIndex = rune?.rare ?? 0;
  });
}

function showGems(cell: UI_preview_equip_com, { gemWear }: PreviewRole, pos: EquipPos): void {
  const sockets = [cell.m_gem1, cell.m_gem2, cell.m_gem3];
  const indexes = slotIndexes(pos);
  cell.ctr_slot.selectedIndex = indexes.length;
  for (const idx of indexes) {
    const gem = gemWear.getGemByPosAndIdx(pos, idx);
    // Gem indexes count from 1 and the array from 0, so index 1 is m_gem1; an index above 3 would
    // have no socket here.
    const socket = sockets[idx - 1];
    socket.ctr_unlock.selectedIndex = 1;
    socket.ctr_gem.selectedIndex = gem ? 1 : 0;
    socket.icon = gem?.url ?? '';
  }
}
