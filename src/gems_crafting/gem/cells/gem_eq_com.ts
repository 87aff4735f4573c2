/*
 * Shows one equipment position as a cell that can be tapped, with its name, slot icons and hints.
 */
import { getPosName } from '../../../equipment/equip/positions';
import { UI_equip_gem_com } from '../../../screen_bindings/gem';
import { getGemPosHintType, slotIndexes } from '../gem_places';
import { bindSlotIcons } from './positions';

/** One equipment position with its slots, and one red dot for all of them. */
export class GemEqCom extends UI_equip_gem_com {
  clickCb: ((pos: number) => unknown) | null = null;
  private pos = 0;

  override onConstruct(): void {
    super.onConstruct();
    // Position 0 stands for a cell not bound yet, whose taps are ignored.
    this.on('click', () => this.pos > 0 && this.clickCb?.(this.pos));
  }

  bind(pos: number): void {
    this.pos = pos;
    this.title = getPosName(pos);
    bindSlotIcons(this, pos);
    // Clears the hints of an earlier position, which would otherwise still light the dot.
    this.m_redHint.removeAllHint();
    this.m_redHint.addHintTypes(slotIndexes(pos).map(idx => getGemPosHintType(pos, idx)));
  }
}
