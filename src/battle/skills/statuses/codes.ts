// What rows of the status table can name. The check of the tables reads this too.

/** The amounts, besides properties, that formulas and changes of properties read. */
export const quantities = [
  'LVL',
  'PLV',
  'CD',
  'COST',
  'APS',
  'EQ_RARE',
  'MAIN',
  'GEM',
  'DIST',
  'TAR',
] as const;

/** Those that only formulas read. */
export const formulaQuantities = ['VAL', 'LOST_HP', 'FRIEND'] as const;

export type Quantity = (typeof quantities | typeof formulaQuantities)[number];

/** The conditions under which a status acts, by what their parameter is. */
export const conditions = {
  nothing: [
    9, 10, 17, 18, 24, 25, 26, 31, 32, 33, 106, 107, 108, 109, 110, 116, 117, 242, 243, 244, 245, 254,
  ],
  leastDamage: [11, 12, 13, 14, 15, 16, 21, 22],
  number: [
    2, 3, 4, 6, 7, 8, 19, 20, 23, 41, 42, 111, 112, 113, 114, 115, 211, 212, 213, 221, 222, 230, 231, 240,
    241,
  ],
  share: [102, 103, 104, 105, 202, 203, 204, 205],
  skill: [1, 5, 27, 28],
  status: [100, 101, 200, 201, 300, 301],
  equipType: [34],
  radiusAndCount: [252, 253],
} as const;

/** They ask for the value in question, and never hold where there is none. */
export const valueConditions: readonly number[] = [11, 12, 13, 14, 15, 16, 17, 18, 19, 20, 21, 22, 27];

export type ConditionCode = (typeof conditions)[keyof typeof conditions][number];
