// Where pieces are worn.

export enum EquipPos {
  None = 0,
  MainHand = 1,
  OffHand = 2,
  Head = 3,
  Shoulders = 4,
  Chest = 5,
  Waist = 6,
  Legs = 7,
  Feet = 8,
  Wrists = 9,
  Hands = 10,
  LeftRing = 11,
  RightRing = 12,
  Neck = 13,
}

/** Also the name of the manager's property that tells what is worn there. */
export type PosKey = Exclude<keyof typeof EquipPos, 'None'>;

export const POS_KEYS: readonly PosKey[] = [
  'MainHand',
  'OffHand',
  'Head',
  'Shoulders',
  'Chest',
  'Waist',
  'Legs',
  'Feet',
  'Wrists',
  'Hands',
  'LeftRing',
  'RightRing',
  'Neck',
];

export const ALL_EQ_POS: readonly EquipPos[] = POS_KEYS.map(key => EquipPos[key]);

const names = ['', ...'主手 副手 头盔 护肩 胸甲 腰带 护腿 靴子 护腕 手套 戒指 戒指 项链'.split(' ')];

export function getPosName(pos: number): string {
  return names[pos] ?? '';
}

/** By the page of a list's filter; the first page shows everything. */
const filters: readonly (readonly EquipPos[] | null)[] = [
  null,
  [EquipPos.MainHand, EquipPos.OffHand],
  [EquipPos.Head],
  [EquipPos.Chest],
  [EquipPos.Waist],
  [EquipPos.Legs],
  [EquipPos.Feet],
  [EquipPos.Shoulders],
  [EquipPos.Neck],
  [EquipPos.Hands],
  [EquipPos.Wrists],
  [EquipPos.LeftRing, EquipPos.RightRing],
];

/** The positions that a page of the position filter lets through; null for all. */
export function filterPositions(page: number): readonly EquipPos[] | null {
  return filters[page] ?? null;
}
