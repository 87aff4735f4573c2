// What the two boards of the hero's positions have in common: the one of the bag and the one of the workshop.
import { EquipPos } from '../../../equipment/equip/positions';
import type { Controller } from '../../../kit/pages/controller';
import { pos2GemSlotCnt } from '../gem_places';
import type { GemEqSlotCom } from './gem_eq_slot_com';

/** The children of a board, in the order in which the workshop offers their slots. */
export const boardPositions = [
  ['m_head', EquipPos.Head],
  ['m_shoulder', EquipPos.Shoulders],
  ['m_neck', EquipPos.Neck],
  ['m_body', EquipPos.Chest],
  ['m_hand', EquipPos.Hands],
  ['m_cuff', EquipPos.Wrists],
  ['m_waist', EquipPos.Waist],
  ['m_ring1', EquipPos.LeftRing],
  ['m_ring2', EquipPos.RightRing],
  ['m_leg', EquipPos.Legs],
  ['m_mainhand', EquipPos.MainHand],
  ['m_offhand', EquipPos.OffHand],
  ['m_boot', EquipPos.Feet],
] as const;

interface PositionCell {
  readonly ctr_gem: Controller;
  readonly m_gem1: GemEqSlotCom;
  readonly m_gem2: GemEqSlotCom;
  readonly m_gem3: GemEqSlotCom;
}

/** Shows as many icons as the position has slots; none for the position 0. */
export function bindSlotIcons(cell: PositionCell, pos: number): void {
  const count = pos2GemSlotCnt[pos] ?? 0;
  cell.ctr_gem.selectedIndex = count;
  for (const [index, icon] of [cell.m_gem1, cell.m_gem2, cell.m_gem3].entries()) {
    icon.bind(index < count ? pos : 0, index + 1);
  }
}
