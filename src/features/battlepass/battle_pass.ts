import { Data } from '../../core/config/data';
import { type Outcome, refusal, SUCCESS } from '../../core/misc/outcome';
import { rpcCall } from '../../core/network/rpc';
import { ObservableModel, observable } from '../../framework/model';
import { type BattlePassItems, BattlePassType } from '../../messages/battlepass_pb';
import { MessageID } from '../../messages/message_id_pb';
import { RewardCenter } from '../../modes/reward/reward_center';
import type { BattlePassMgr } from './battle_pass_mgr';
import { BpLevelData, BpRwdStatus, type PaidTier, type Tier, tiers } from './bp_level_data';

/** Stands for every level that the pass has reached. */
export const ALL_LEVELS = 0;
const SEASON_OVER = 17001;

/** One track of the pass: three rewards for each level, and which of them the player has. */
export class BattlePass extends ObservableModel {
  /** From level 1 on, each with its rewards by tier. */
  readonly levels: readonly (readonly BpLevelData[])[];
  /** Resets used in this season, and allowed. */
  resetCnt = 0;
  maxResetCnt = 0;
  /** How many rewards wait. Announced after every change of the track. */
  @observable accessor canRewardCnt = 0;
  /** By tier. */
  private owned = [true, false, false];
  private claimed = tiers.map(() => new Set<number>());

  constructor(
    readonly bt: BattlePassType,
    private readonly mgr: BattlePassMgr,
  ) {
    super();
    const table = bt === BattlePassType.GOLD ? Data.battlepass_gold_config : Data.battlepass_config;
    this.levels = table.keys.map(level => {
      const row = table.get(level);
      const rewards = [row?.reward1, row?.reward2, row?.reward3];
      return tiers.map(tier => new BpLevelData(level, tier, rewards[tier] ?? ''));
    });
  }

  owns(tier: Tier): boolean {
    return this.owned[tier];
  }

  update(items: BattlePassItems): void {
    this.resetCnt = items.ResetCnt;
    this.maxResetCnt = items.MaxResetCnt;
    this.owned = [true, items.PayType1, items.PayType2];
    const claimed = [items.FreeRewardedLevels, items.PayRewardedLevels, items.PayRewardedLevelsAdv];
    this.claimed = claimed.map(levels => new Set(levels));
    this.checkLevelRwdStatus();
  }

  checkLevelRwdStatus(): void {
    const rewards = this.levels.flat();
    for (const reward of rewards) {
      const status = this.statusOf(reward);
      if (status !== reward.status) reward.status = status;
    }
    this.canRewardCnt = rewards.filter(reward => reward.canGetReward).length;
  }

  private statusOf({ level, tier }: BpLevelData): BpRwdStatus {
    if (!this.owned[tier]) return BpRwdStatus.LOCKED;
    if (level > this.mgr.level) return BpRwdStatus.UNFINISHED;
    return this.claimed[tier].has(level) ? BpRwdStatus.REWARDED : BpRwdStatus.UNLOCKED;
  }

  /** Claims a level in all tiers that the player owns. Ends when he has seen the rewards. */
  async getReward(level: number): Promise<boolean> {
    const { reply } = await rpcCall(MessageID.C2S_GET_BP_REWARD, { Bt: this.bt, Level: level });
    if (!reply) return false;
    // Marked before the window: a level that is reached while it stands has not been claimed.
    for (const reward of this.levels.flat()) {
      const asked = level === ALL_LEVELS || level === reward.level;
      if (asked && reward.status === BpRwdStatus.UNLOCKED) this.claimed[reward.tier].add(reward.level);
    }
    this.checkLevelRwdStatus();
    await RewardCenter.inst.showGetRewardWnd(reply);
    return true;
  }

  /** `season` is the one that the player was shown: he buys nothing of another. */
  async buyBattlePass(tier: PaidTier, season: number | undefined): Promise<Outcome> {
    const message = { Bt: this.bt, BuyType: tier, Season: season };
    const { errcode, reply } = await rpcCall(MessageID.C2S_BUY_BATTLE_PASS, message);
    if (!reply) return refusal(errcode === SEASON_OVER ? '本期战令已结束，请重新选择' : '激活失败！');
    this.owned[tier] = true;
    this.checkLevelRwdStatus();
    if (reply.Rewards.length > 0) await RewardCenter.inst.showGetRewardWnd(reply);
    return SUCCESS;
  }
}
