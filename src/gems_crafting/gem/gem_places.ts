// Where gems can sit: the slots of the equipment positions, and which types of gems fit them.
import { Data } from '../../core/config/data';
import { ALL_EQ_POS, EquipPos } from '../../equipment/equip/positions';
import { HintType } from '../../screens/hint/hint_type';

export const pos2GemSlotCnt: Readonly<Record<number, number>> = {
  [EquipPos.MainHand]: 3,
  [EquipPos.OffHand]: 3,
  [EquipPos.Head]: 2,
  [EquipPos.Shoulders]: 2,
  [EquipPos.Chest]: 3,
  [EquipPos.Waist]: 2,
  [EquipPos.Legs]: 3,
  [EquipPos.Feet]: 2,
  [EquipPos.Wrists]: 2,
  [EquipPos.Hands]: 2,
  [EquipPos.LeftRing]: 2,
  [EquipPos.RightRing]: 2,
  [EquipPos.Neck]: 2,
};

export interface Place {
  readonly pos: number;
  /** The slot of the position, from 1. */
  readonly idx: number;
}

export type PosKey = `${number}_${number}`;

export function slotIndexes(pos: number): number[] {
  return Array.from({ length: pos2GemSlotCnt[pos] ?? 0 }, (_, i) => i + 1);
}

/** Every slot of these positions, in their order. */
export function placesOf(poses: readonly number[] = ALL_EQ_POS): Place[] {
  return poses.flatMap(pos => slotIndexes(pos).map(idx => ({ pos, idx })));
}

export function assemblePosKey(pos: number, idx: number): PosKey {
  return `${pos}_${idx}`;
}

export function assemblePosGemKey(gemId: number, pos: number, idx: number): string {
  return `${gemId}_${assemblePosKey(pos, idx)}`;
}

export function getGemPosHintType(pos: number, idx: number): number {
  return HintType.HtGemPosBase + 10 * pos + idx;
}

export function gemTypeOf(configId: number): number {
  return Math.floor(configId / 100);
}

/** The positions that a kind of gem fits; the table says -1 for all. */
export function fittingPoses(configId: number): readonly number[] {
  const poses = Data.gem_config.get(configId)?.pos ?? [];
  return poses[0] === -1 ? ALL_EQ_POS : poses;
}

/** The positions of a type are those of its first kind, in the order in which free slots are looked for. */
export function gemType2Pos(type: number): readonly number[] {
  const first = Data.gem_config.keys.find(configId => gemTypeOf(configId) === type);
  return first === undefined ? [] : fittingPoses(first);
}
