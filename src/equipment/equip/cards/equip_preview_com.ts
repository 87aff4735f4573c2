import type { Gem } from '../../../gems_crafting/gem/gem';
import { build } from '../../../kit/packages/binding';
import { UI_equip_preview_com } from '../../../screen_bindings/equip';
import type { Equip } from '../equip';
import type { PreviewEquip } from '../preview_equip';
import { getEquipRareName } from '../rarities';
import { clearCard, type GemLine, showPiece } from './card_face';

/** The card of a piece that is only looked at: another player's, one to be crafted, one that does not exist yet. */
export class EquipPreviewCom extends UI_equip_preview_com {
  static override create(): EquipPreviewCom {
    return build(EquipPreviewCom.URL, EquipPreviewCom);
  }

  /** `maxHeight` limits the detail; `showHint` makes the card stand out. */
  updatePreviewEq(
    piece: Equip | PreviewEquip,
    maxHeight = -1,
    showHint = false,
    gems: readonly Gem[] = [],
  ): void {
    if (maxHeight > 0) this.m_detail.maxHeight = maxHeight;
    showPiece(this, piece, gems.map(lineOf));
    this.m_type.text = getEquipRareName(piece.rare) + piece.typeName;
    this.m_level.text = piece.level === 0 ? '当前等级' : `${piece.level}级`;
    this.ctr_hint.selectedIndex = showHint ? 1 : 0;
  }

  resetOnReturnToPool(): boolean {
    clearCard(this);
    return true;
  }
}

function lineOf(gem: Gem): GemLine {
  return {
    text: gem.affixDesc,
    fillSocket(socket) {
      socket.ctr_gem.selectedIndex = 1;
      socket.ctr_unlock.selectedIndex = 1;
      socket.ctr_rare.selectedIndex = gem.rare;
      socket.icon = gem.url;
    },
  };
}
