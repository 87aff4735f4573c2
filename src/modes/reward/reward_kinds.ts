/** The kinds of rewards, as tables and the server write them. */
export const RKey = {
  K_UNKNOW: 'unknow',
  K_RESOURCE: 'resource',
  K_EQUIP: 'equip',
  /** Its id is "<configuration>_<level>_<rarity>". */
  K_SP_EQUIP: 'spequip',
  K_RANDOM_EQUIP: 'randomEquip',
  K_LUCKY_EQUIP: 'luckyEquip',
  K_ITEM: 'item',
  K_GEM: 'gem',
  /** Its id is "<configuration>_<affix>". */
  K_SP_GEM: 'sp_gem',
  K_LGD_GEM: 'lgdgem',
  K_RANDOM_GEM: 'randomGem',
  /** Its id is "<affix>_<rarity>". */
  K_AFF_BOOK: 'affbook',
  K_RANDOM_AFF_BOOK: 'randomAffbook',
  K_SERVITOR: 'servitor',
  K_RANDOM_SERVITOR: 'randomServitor',
  /** Its amount counts seconds. */
  K_BUFF: 'buff',
} as const;

type Unused = 'K_UNKNOW' | 'K_LUCKY_EQUIP' | 'K_LGD_GEM' | 'K_SERVITOR';

/** The kinds in use. Client, server and tables each list them all; null says that server or tables do without one. */
export type RewardKind = (typeof RKey)[Exclude<keyof typeof RKey, Unused>];
