import { formatStr, longToNumber } from '../../core/misc/values';
import { fetchReply, requestReply } from '../../core/network/request';
import { rpcCall } from '../../core/network/rpc';
import { CountDown } from '../../framework/count_down';
import { ObservableModel, observable } from '../../framework/model';
import { singleton } from '../../framework/singleton';
import { TipToaster } from '../../framework/tips';
import { type BattlePassData, BattlePassType, type BpLevelData } from '../../messages/battlepass_pb';
import { MessageID } from '../../messages/message_id_pb';
import { RewardCenter } from '../../modes/reward/reward_center';
import { BattlePass } from './battle_pass';

/** The season's pass: one level for two tracks of rewards. Fetched when first looked at, then kept by pushes. */
export class BattlePassMgr extends ObservableModel {
  @singleton static accessor inst: BattlePassMgr;

  /** As the server numbers it, once it has told. */
  season: number | undefined;
  @observable accessor level = 0;
  /** Experience within the level, and what the level needs. */
  @observable accessor exp = 0;
  maxExp = 0;
  /** Seconds left in the season; null before the server has told. */
  @observable accessor restTime: number | null = null;
  readonly jade = new BattlePass(BattlePassType.JADE, this);
  readonly gold = new BattlePass(BattlePassType.GOLD, this);
  readonly maxLevel = this.jade.levels.length;
  private initialized = false;
  private readonly countDown = new CountDown(left => {
    this.restTime = left;
  });

  getBp(type: BattlePassType): BattlePass | undefined {
    return [this.jade, this.gold].find(({ bt }) => bt === type);
  }

  /** Only the diamond track has to be finished. */
  get canResetBp(): boolean {
    const { canRewardCnt, resetCnt, maxResetCnt } = this.jade;
    return this.level >= this.maxLevel && canRewardCnt === 0 && resetCnt < maxResetCnt;
  }

  async fetchData(): Promise<void> {
    if (this.initialized) return;
    const reply = await fetchReply('fetchBattlePassData', MessageID.C2S_FETCH_BATTLE_PASS);
    if (!reply) return;
    this.initialized = true;
    this.update(reply);
  }

  /** The device has slept, and the season's end has come nearer. */
  async onWake(): Promise<void> {
    if (!this.initialized) return;
    const { reply } = await rpcCall(MessageID.C2S_FETCH_BATTLE_PASS, null, false, false);
    if (reply) this.update(reply);
  }

  update({ RefreshRestTime, LevelInfo, GoldItems, JadeItems, Season }: BattlePassData): void {
    if (!this.initialized) return;
    this.season = Season;
    this.countDown.start(longToNumber(RefreshRestTime));
    if (LevelInfo) this.updateLevelInfo(LevelInfo);
    if (GoldItems) this.gold.update(GoldItems);
    if (JadeItems) this.jade.update(JadeItems);
  }

  updateLevelInfo({ Level, Exp, MaxExp, IsLevelUp }: BpLevelData): void {
    if (IsLevelUp) TipToaster.inst.tip(formatStr('战令等级提升{0}', Level));
    if (!this.initialized) return;
    if (Level !== this.level) this.level = Level;
    this.maxExp = MaxExp;
    this.exp = Exp;
    this.gold.checkLevelRwdStatus();
    this.jade.checkLevelRwdStatus();
  }

  /** Begins the season anew; its state comes with the pushes. */
  async reset(): Promise<boolean> {
    const reply = await requestReply('resetBp', MessageID.C2S_RESET_BATTLE_PASS);
    if (reply?.Rewards.length) await RewardCenter.inst.showGetRewardWnd(reply);
    return reply !== null;
  }
}
