// What fighters and their attacks are, and what players call it.

/** As text, these are the sub-keys of properties that each element has for itself; "0" is all of them. */
export enum ElementType {
  NONE = 0,
  PHY = 1,
  ICE = 2,
  FIRE = 3,
  LIGHT = 4,
  /** Shadow. */
  ROTE = 5,
  /** Arcane. */
  SEC = 6,
}

/** Kinds of monsters. */
export enum Cate {
  NONE = 0,
  /** Undead. */
  WL = 1,
  /** Beasts. */
  YSH = 2,
  /** Demons. */
  EM = 3,
  /** Human beings. */
  RX = 4,
  /** Half-human beings. */
  BR = 5,
  /** Insects. */
  CZ = 6,
  /** Spirits. */
  XL = 7,
  /** Elementals. */
  YS = 8,
  /** Gods. */
  SZ = 9,
  /** Aberrations. */
  JBT = 10,
  /** Dragons. */
  LL = 11,
}

/** Ranks of monsters: a higher one is stronger. */
export enum Rare {
  NONE = 0,
  ZY = 1,
  BY = 2,
  /** Elite. */
  JY = 3,
  /** Boss. */
  SL = 4,
  /** Calamity. */
  ZE = 5,
}

export enum AtkMethod {
  NONE = 0,
  NEAR = 1,
  FAR = 2,
}

const UNKNOWN = '未知';
const elementNames = [UNKNOWN, '物理', '冰霜', '火焰', '闪电', '暗影', '奥术'];
const cateNames = [
  UNKNOWN,
  '不死',
  '野兽',
  '恶魔',
  '人型',
  '半人',
  '虫族',
  '妖灵',
  '元素',
  '神族',
  '畸变',
  '龙族',
];

export function getElementalName(element: number): string {
  return elementNames[element] ?? UNKNOWN;
}

export function getCateName(cate: number): string {
  return cateNames[cate] ?? UNKNOWN;
}
