import type { Equip } from '../../equipment/equip/equip';
import { EquipMgr } from '../../equipment/equip/equip_mgr';
import type { KitObject } from '../../kit/objects/object';

/** The second is set last by every record of the piece, such as one that makes up for a lost answer. */
const CHANGES = ['attrRefreshSig', 'upgradeCnt'] as const;

/** The piece that lies on a craftsman's page. The page is drawn anew when another one comes, and after each craft. */
export class Workpiece {
  private piece: Equip | null = null;

  constructor(
    private readonly page: KitObject,
    private readonly draw: (piece: Equip | null) => void,
  ) {
    EquipMgr.inst.watchProp('dirtySig', () => this.dropIfGone(), page);
  }

  get current(): Equip | null {
    return this.piece;
  }

  take(piece: Equip | null): void {
    for (const prop of CHANGES) {
      this.piece?.unwatchProp(prop, this.redraw, this.page);
      piece?.watchProp(prop, this.redraw, this.page);
    }
    this.piece = piece;
    this.redraw();
  }

  readonly redraw = (): void => {
    if (!this.page.disposed) this.draw(this.piece);
  };

  /** From its card it can be dismantled or stored while it lies here. */
  private dropIfGone(): void {
    const { piece } = this;
    if (piece && (piece.isPublic || EquipMgr.inst.getEquip(piece.id) !== piece)) this.take(null);
  }
}
