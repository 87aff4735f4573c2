import { UI_gem_chk } from '../../../screen_bindings/gem';
import { bindSlotIcons } from '../cells/positions';

/** One position of the workshop's board, which can be ticked. */
export class GemSlotOpItemCom extends UI_gem_chk {
  bind(pos: number): void {
    bindSlotIcons(this, pos);
  }
}
