import { ModelBinding, observes } from '../../../framework/binding';
import type { UI_equip_item } from '../../../screen_bindings/equip';
import { Equip } from '../equip';

type Cell = Pick<UI_equip_item, 'm_icon' | 'm_level' | 'm_eqlevel' | 'ctr_rare' | 'ctr_lock' | 'ctr_refine'>;

/** What every cell shows of a piece, in a list or worn, kept up to date: picture, rarity, levels and marks. */
export class PieceMarks {
  piece: Equip | null = null;

  constructor(private readonly cell: Cell) {}

  follow(piece: Equip | null): void {
    ModelBinding.unbind(this, this.piece);
    this.piece = piece;
    ModelBinding.bind(this, piece);
  }

  @observes(() => Equip, 'confId', 'rare', 'level', 'upgradeCnt', 'isLock', 'refineCnt')
  protected draw(): void {
    const { cell, piece } = this;
    if (!piece) return;
    cell.m_icon.url = piece.url;
    cell.m_eqlevel.text = `${piece.level}级`;
    cell.m_level.text = piece.upgradeCnt > 0 ? `+${piece.upgradeCnt}` : '';
    cell.ctr_rare.selectedIndex = piece.rare;
    cell.ctr_lock.selectedIndex = piece.isLock ? 1 : 0;
    cell.ctr_refine.selectedIndex = piece.refineCnt > 0 ? 1 : 0;
  }
}
