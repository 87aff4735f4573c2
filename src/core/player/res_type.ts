/**
 * What a player owns amounts of. `type` names it in messages, rewards and prices, and `prop` is the property of
 * `ResourceMgr` that holds it. `look` is the number of its icon, "rs1001" in assets/pictures.json, and of its name and
 * description in assets/texts/text.ts. With `rare` 0 it has no rarity.
 */
export const resources = {
  T_GOLD: { type: 1, prop: 'gold', look: 1, rare: 2 },
  T_JADE: { type: 2, prop: 'jade', look: 2, rare: 3 },
  T_EXP: { type: 100, prop: 'exp', look: 3, rare: 2 },
  /** Stamina. */
  T_JL: { type: 101, prop: 'jl', look: 10, rare: 2 },
  T_LUCK: { type: 102, prop: 'lk', look: 6, rare: 0 },
  /** Specialization points. */
  T_SP: { type: 103, prop: 'sp', look: 4, rare: 5 },
  T_TALENT: { type: 104, prop: 'tl', look: 5, rare: 5 },
  T_GEM_ENG: { type: 105, prop: 'gemg', look: 7, rare: 2 },
  /** Points of the battle pass. */
  T_BP_AP: { type: 106, prop: 'bpap', look: 8, rare: 0 },
  T_BOSS_KEY_1: { type: 107, prop: 'bk1', look: 11, rare: 0 },
  T_BOSS_KEY_2: { type: 108, prop: 'bk2', look: 12, rare: 0 },
  T_BOSS_KEY_3: { type: 109, prop: 'bk3', look: 13, rare: 0 },
  T_AFF_LOCK_KEY: { type: 110, prop: 'alk', look: 14, rare: 0 },
  T_LGDGEM_PIECE_1: { type: 111, prop: 'lgdp1', look: 15, rare: 0 },
  T_LGDGEM_PIECE_2: { type: 112, prop: 'lgdp2', look: 16, rare: 0 },
  T_SOUL_STONE: { type: 113, prop: 'sstone', look: 17, rare: 0 },
  T_SER_BLOOD: { type: 114, prop: 'sblood', look: 18, rare: 0 },
  T_SER_SP_BOOK: { type: 115, prop: 'sspbook', look: 19, rare: 0 },
  T_GEM_ELITE: { type: 116, prop: 'gemelite', look: 8, rare: 5 },
  T_MOP_TICKET: { type: 117, prop: 'mopticket', look: 20, rare: 2 },
  T_RIFT_TICKET: { type: 118, prop: 'riftticket', look: 21, rare: 3 },
  T_COUPON: { type: 200, prop: 'cp', look: 9, rare: 5 },
  /** Experience of the career. */
  T_C_EXP: { type: 300, prop: 'c_exp', look: 3, rare: 2 },
} as const;

type Resources = typeof resources;
type Resource = Resources[keyof Resources];
const lines = Object.entries(resources);

/** The numbers of icons and texts that resources have. */
export type ResLook = Resource['look'];

export const ResType = {
  T_NONE: 0,
  ...Object.fromEntries(lines.map(([name, { type }]) => [name, type])),
} as { readonly T_NONE: 0 } & { readonly [Name in keyof Resources]: Resources[Name]['type'] };
export type ResType = 0 | Resource['type'];

/** The property of each kind, by its name without the "T_". */
export const ResPropName = Object.fromEntries(lines.map(([name, { prop }]) => [name.slice(2), prop])) as {
  readonly [Name in keyof Resources as Name extends `T_${infer Short}`
    ? Short
    : never]: Resources[Name]['prop'];
};
export type ResPropName = Resource['prop'];

export interface ResInfo {
  readonly prop: ResPropName;
  readonly icon: string;
  /** Ids of its texts. */
  readonly name: number;
  readonly desc: number;
  /** 0: none. */
  readonly rare: number;
}

export const ResType2Info: Readonly<Record<number, ResInfo | undefined>> = Object.fromEntries(
  lines.map(([, { type, prop, look, rare }]) => [
    type,
    { prop, icon: `icon/item/rs${1000 + look}`, name: 1_000_000 + look, desc: 2_000_000 + look, rare },
  ]),
);

/** What the item bag shows before its items. */
export const bagItemResTypes: readonly ResType[] = [
  ResType.T_MOP_TICKET,
  ResType.T_RIFT_TICKET,
  ResType.T_GEM_ENG,
  ResType.T_GEM_ELITE,
];
