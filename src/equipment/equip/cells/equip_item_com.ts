/*
 * Draws a list cell for one piece and passes taps on to `clickCb`. Two observers follow the piece:
 * `PieceMarks` for the picture, levels and marks, and the cell itself for the arrow and the new
 * mark. `bindEquip` moves both together, and null releases both before the cell is pooled or
 * destroyed.
 */
import { ModelBinding, observes } from '../../../framework/binding';
import { build } from '../../../kit/packages/binding';
import { UI_equip_item } from '../../../screen_bindings/equip';
import { EquipHint } from '../comparison';
import { Equip } from '../equip';
import { Arrow } from './arrow';
import { PieceMarks } from './piece_marks';

/** A piece in a list, with the arrow that tells whether it is worth wearing. */
export class EquipItemCom extends UI_equip_item {
  static override create(): EquipItemCom {
    return build(EquipItemCom.URL, EquipItemCom);
  }

  clickCb: ((piece: Equip) => void) | null = null;
  private readonly marks = new PieceMarks(this);

  override onConstruct(): void {
    super.onConstruct();
    this.on('click', () => this.piece && this.clickCb?.(this.piece));
  }

  get piece(): Equip | null {
    return this.marks.piece;
  }

  /**
   * A list may render a cell again with the same piece, which then costs nothing. Otherwise the
   * unbinding must precede `follow`: `piece` reads from `marks` and would already give the new
   * one.
   */
  bindEquip(piece: Equip | null): void {
    if (piece === this.piece) return;
    ModelBinding.unbind(this, this.piece);
    this.marks.follow(piece);
    ModelBinding.bind(this, piece);
    if (!piece) this.m_icon.url = '';
  }

  /**
   * One Leading position is enough: [Trailing, Leading] gives Better. Deuce counts only as the
   * first hint, so [Trailing, Deuce] gives Worse, and so does a piece without hints that is not
   * worn.
   */
  @observes(() => Equip, 'hintSignal')
  protected showArrow(): void {
    const hints = this.piece?.cmpHints ?? [];
    if (hints.includes(EquipHint.Leading)) this.ctr_hint.selectedIndex = Arrow.Better;
    else if (hints[0] === EquipHint.Deuce || this.piece?.isWorn) this.ctr_hint.selectedIndex = Arrow.Even;
    else this.ctr_hint.selectedIndex = Arrow.Worse;
  }

  @observes(() => Equip, 'isNew')
  protected showNew(isNew: boolean): void {
    this.m_new.alpha = isNew ? 1 : 0;
  }

  resetOnReturnToPool(): boolean {
    this.bindEquip(null);
    this.clickCb = null;
    return true;
  }

  protected override cleanUp(): void {
    this.bindEquip(null);
    super.cleanUp();
  }
}
