/** Kinds of resources. */
export enum ResType {
  T_NONE = 0,
  T_GOLD = 1,
  T_JADE = 2,
  T_EXP = 100,
  /** Stamina. */
  T_JL = 101,
  T_LUCK = 102,
  /** Specialization points. */
  T_SP = 103,
  T_TALENT = 104,
  T_GEM_ENG = 105,
  /** Points of the battle pass. */
  T_BP_AP = 106,
  T_BOSS_KEY_1 = 107,
  T_BOSS_KEY_2 = 108,
  T_BOSS_KEY_3 = 109,
  T_AFF_LOCK_KEY = 110,
  T_LGDGEM_PIECE_1 = 111,
  T_LGDGEM_PIECE_2 = 112,
  T_SOUL_STONE = 113,
  T_SER_BLOOD = 114,
  T_SER_SP_BOOK = 115,
  T_GEM_ELITE = 116,
  T_MOP_TICKET = 117,
  T_RIFT_TICKET = 118,
  T_COUPON = 200,
  /** Experience of the career. */
  T_C_EXP = 300,
}

/** The property of `ResourceMgr` that holds each kind. */
export const ResPropName = {
  GOLD: 'gold',
  JADE: 'jade',
  EXP: 'exp',
  C_EXP: 'c_exp',
  JL: 'jl',
  LUCK: 'lk',
  SP: 'sp',
  TALENT: 'tl',
  GEM_ENG: 'gemg',
  COUPON: 'cp',
  BP_AP: 'bpap',
  BOSS_KEY_1: 'bk1',
  BOSS_KEY_2: 'bk2',
  BOSS_KEY_3: 'bk3',
  AFF_LOCK_KEY: 'alk',
  LGDGEM_PIECE_1: 'lgdp1',
  LGDGEM_PIECE_2: 'lgdp2',
  SOUL_STONE: 'sstone',
  SER_BLOOD: 'sblood',
  SER_SP_BOOK: 'sspbook',
  GEM_ELITE: 'gemelite',
  MOP_TICKET: 'mopticket',
  RIFT_TICKET: 'riftticket',
} as const;
export type ResPropName = (typeof ResPropName)[keyof typeof ResPropName];

export interface ResInfo {
  readonly prop: ResPropName;
  readonly icon: string;
  /** Ids of its texts. */
  readonly name: number;
  readonly desc: number;
  /** 0: none. */
  readonly rare: number;
}

/** `picture` numbers the icon and both texts. */
function info(prop: ResPropName, picture: number, rare: number): ResInfo {
  return {
    prop,
    icon: `icon/item/rs${1000 + picture}`,
    name: 1_000_000 + picture,
    desc: 2_000_000 + picture,
    rare,
  };
}

export const ResType2Info: Readonly<Record<number, ResInfo | undefined>> = {
  [ResType.T_GOLD]: info('gold', 1, 2),
  [ResType.T_JADE]: info('jade', 2, 3),
  [ResType.T_EXP]: info('exp', 3, 2),
  [ResType.T_C_EXP]: info('c_exp', 3, 2),
  [ResType.T_SP]: info('sp', 4, 5),
  [ResType.T_TALENT]: info('tl', 5, 5),
  [ResType.T_LUCK]: info('lk', 6, 0),
  [ResType.T_GEM_ENG]: info('gemg', 7, 2),
  [ResType.T_GEM_ELITE]: info('gemelite', 8, 5),
  [ResType.T_BP_AP]: info('bpap', 8, 0),
  [ResType.T_COUPON]: info('cp', 9, 5),
  [ResType.T_JL]: info('jl', 10, 2),
  [ResType.T_BOSS_KEY_1]: info('bk1', 11, 0),
  [ResType.T_BOSS_KEY_2]: info('bk2', 12, 0),
  [ResType.T_BOSS_KEY_3]: info('bk3', 13, 0),
  [ResType.T_AFF_LOCK_KEY]: info('alk', 14, 0),
  [ResType.T_LGDGEM_PIECE_1]: info('lgdp1', 15, 0),
  [ResType.T_LGDGEM_PIECE_2]: info('lgdp2', 16, 0),
  [ResType.T_SOUL_STONE]: info('sstone', 17, 0),
  [ResType.T_SER_BLOOD]: info('sblood', 18, 0),
  [ResType.T_SER_SP_BOOK]: info('sspbook', 19, 0),
  [ResType.T_MOP_TICKET]: info('mopticket', 20, 2),
  [ResType.T_RIFT_TICKET]: info('riftticket', 21, 3),
};

/** What the item bag shows before its items. */
export const bagItemResTypes: readonly ResType[] = [
  ResType.T_MOP_TICKET,
  ResType.T_RIFT_TICKET,
  ResType.T_GEM_ENG,
  ResType.T_GEM_ELITE,
];
