/** Functions of the game that open with the stages that the player has passed. */
export enum UnlockFuncId {
  SHOP = 1,
  ENCHANTER = 2,
  EXPLORE = 3,
  GEM = 4,
  ARTISAN = 5,
  RIFT = 6,
  DEPOT = 1000,
  /** Battle pass. */
  BP = 1001,
  ACTIVITY = 1002,
  ADVENTURE_GOLD = 1003,
  ADVENTURE_DUNGEON = 1004,
  CAMP = 1010,
  EQ_HARDEN = 1011,
  EQ_AUTO_SPLIT = 1012,
  EQ_REFINE = 1013,
}
