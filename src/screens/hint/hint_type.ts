/**
 * What red dots tell of. Some are the base of many ids: offers, gem places and tasks add their own number to it.
 * Activities have 100 (a reward) and 200 (new) + their id.
 */
export enum HintType {
  /** A record of the server then has its id in `SetType`. */
  HtUnkown = 0,
  HtMail = 1,
  HtBattlePassGoldRwd = 2,
  HtBattlePassJadeRwd = 3,
  /** Specialization points can be spent. */
  HtSp = 10000,
  HtStageRwd = 10001,
  HtEquipFull = 10002,
  /** How many pieces are better than what is worn. */
  HtEqUpHint = 10003,
  /** A skill could be put into a free slot. */
  HtSkAvailable = 10004,
  HtOfflineBonus = 10005,
  /** Times 10, + the kind of privilege. */
  HtVipRwd = 10006,
  HtTalent = 10007,
  HtGemUpHint = 10008,
  /** Rewards of the camp: stamina, key stones. */
  HtCampTlRwd = 10009,
  HtCampXsRwd = 10010,
  HtFirstRecharge = 10011,
  HtAdvGoldCnt = 10012,
  HtAdvDunCnt = 10013,
  /** A star box of another stage. */
  HtStageBoxRwd = 10020,
  /** + offer. */
  HtExchange = 1000000,
  /** + 10 x position + slot, both from 1. */
  HtGemPosBase = 2000000,
  HtCareerLevel = 2000001,
  /** + task. */
  HtCampTaskBase = 3000000,
}
