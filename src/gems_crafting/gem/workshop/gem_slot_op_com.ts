/*
 * Lets the player tick one position of the board and pay to open its next locked slot. The ticks
 * and the purchase both follow chosenPos, which is written only through choose. After init has
 * bound the buttons and the model, the price follows slotLevel, and a successful purchase moves
 * the choice to the first position that still has a locked slot.
 */
import { ModelBinding, observes } from '../../../framework/binding';
import { TipToaster } from '../../../framework/tips';
import { checkCosts, fillCostList } from '../../../modes/reward/reward_lists';
import { UI_gem_slot_com } from '../../../screen_bindings/gem';
import { onPress } from '../../../screens/press';
import { boardPositions } from '../cells/positions';
import { type Slot, SlotMgr } from '../slot_mgr';

function nextSlotOf(pos: number): Slot | undefined {
  return SlotMgr.inst.getSlotsByPos(pos).find(slot => !slot.unlock);
}

/** The workshop's page on which slots are opened: the player ticks a position and pays the one price of all. */
export class GemSlotOpCom extends UI_gem_slot_com {
  /** 0: none. */
  private chosenPos = 0;

  override onConstruct(): void {
    super.onConstruct();
    for (const [name, pos] of boardPositions) {
      const button = this.m_gem[name];
      // A button that reads as unselected at its click clears the choice to 0.
      button.on('click', () => this.choose(button.selected ? pos : 0));
    }
    onPress(this.m_btn_comfirm, () => this.openSlot());
  }

  init(): void {
    for (const [name, pos] of boardPositions) this.m_gem[name].bind(pos);
    ModelBinding.bind(this, SlotMgr.inst);
    this.chooseFirstLocked();
  }

  private choose(chosenPos: number): void {
    this.chosenPos = chosenPos;
    for (const [name, pos] of boardPositions) this.m_gem[name].selected = pos === chosenPos;
  }

  private chooseFirstLocked(): void {
    // When no position has a locked slot left, the former choice stays.
    const first = boardPositions.map(([, pos]) => pos).find(nextSlotOf);
    if (first) this.choose(first);
  }

  @observes(() => SlotMgr, 'slotLevel')
  protected showPrice(): void {
    this.ctr_status.selectedIndex = SlotMgr.inst.isMaxSlotLevel ? 1 : 0;
    fillCostList(this.m_list_cost, SlotMgr.inst.getUnlockNeeds() ?? []);
  }

  private async openSlot(): Promise<void> {
    const slots = SlotMgr.inst;
    if (this.chosenPos === 0) return TipToaster.inst.tip('请选择要打孔的部位');
    // nextSlotOf finds nothing both for a position without slots and for a full one, so the first
    // case is told apart here.
    if (slots.getSlotsByPos(this.chosenPos).length === 0) return TipToaster.inst.tip('该部位没有孔');
    const slot = nextSlotOf(this.chosenPos);
    if (!slot) return TipToaster.inst.tip('该部位已满孔');
    if (!checkCosts(slots.getUnlockNeeds() ?? [])) return;
    const opened = await slots.unlockSlot(slot);
    TipToaster.inst.tip(opened ? '打孔成功' : '打孔失败');
    if (opened) this.chooseFirstLocked();
  }
}
