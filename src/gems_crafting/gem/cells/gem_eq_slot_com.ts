import { ModelBinding, observes } from '../../../framework/binding';
import { UI_gem_com } from '../../../screen_bindings/gem';
import { GemMgr } from '../gem_mgr';
import { assemblePosKey } from '../gem_places';
import { Slot, SlotMgr } from '../slot_mgr';

/** One slot of the hero: locked, empty, or with the gem that the current set has there. */
export class GemEqSlotCom extends UI_gem_com {
  private pos = 0;
  private idx = 0;

  /** With (0, 0) it follows no slot any more. */
  bind(pos: number, idx: number): void {
    GemMgr.inst.unwatchProp(assemblePosKey(this.pos, this.idx), this.showGem, this);
    ModelBinding.unbindAll(this);
    this.pos = pos;
    this.idx = idx;
    if (pos <= 0 || idx <= 0) return;
    GemMgr.inst.watchPropImmediate(assemblePosKey(pos, idx), this.showGem, this);
    ModelBinding.bind(this, SlotMgr.inst.getSlotByPosAndIdx(pos, idx));
  }

  private showGem(): void {
    const gem = GemMgr.inst.curWear?.getGemByPosAndIdx(this.pos, this.idx);
    this.ctr_gem.selectedIndex = gem ? 1 : 0;
    this.ctr_rare.selectedIndex = gem?.rare ?? 0;
    this.m_icon.url = gem?.url ?? '';
  }

  @observes(() => Slot, 'unlock')
  protected showUnlock(unlock: boolean): void {
    this.ctr_unlock.selectedIndex = unlock ? 1 : 0;
  }
}
