import { Data } from '../../core/config/data';
import { replyOf, request } from '../../core/network/request';
import { rpcCall } from '../../core/network/rpc';
import { clock, TOLERANCE_MS } from '../../framework/clock';
import { CountDown } from '../../framework/count_down';
import { ObservableModel, observable } from '../../framework/model';
import { singleton } from '../../framework/singleton';
import { TimerService } from '../../framework/timers';
import type { CampData, OfflineBonus } from '../../messages/camp_pb';
import { MessageID } from '../../messages/message_id_pb';
import { claim } from '../../modes/reward/claim';
import { HintMgr } from '../../screens/hint/hint_mgr';
import { HintType } from '../../screens/hint/hint_type';
import { TaskSt } from './tavern/task';
import { TaskMgr } from './tavern/task_mgr';

const HOUR_S = 3600;

/** What the tavern offers and what the exploration has gathered. Between the server's messages only time moves them. */
export class CampMgr extends ObservableModel {
  @singleton static accessor inst: CampMgr;

  /** The gift of stamina, and the seconds until the next one. */
  @observable accessor tlSt = TaskSt.UNFINISHED;
  @observable accessor tlCd = 0;
  /** The bounty: keystones spent towards the next payout and needed for it, payouts taken today and allowed. */
  @observable accessor xsSt = TaskSt.UNFINISHED;
  @observable accessor xsTaskCnt = 0;
  xsTaskMax = 0;
  xsTaskRwdCnt = 0;
  xsTaskRwdMax = 0;
  readonly taskMgr = new TaskMgr();

  /** Seconds that the exploration has gathered, and can gather. */
  @observable accessor exploreSec = 0;
  maxExploreSec = 0;
  @observable accessor exploreLevel = 0;
  /** When, by the clock, it had gathered nothing. */
  private exploredSince = 0;

  private readonly nextGift = new CountDown(left => {
    this.tlCd = left;
  });

  update(data: CampData): void {
    this.tlSt = data.TlSt;
    this.nextGift.start(data.TlCd);
    this.xsSt = data.XsSt;
    this.xsTaskMax = data.XsCumuMax;
    this.xsTaskRwdCnt = data.XsRwdCnt;
    this.xsTaskRwdMax = data.XsRwdMaxCnt;
    // Last of the bounty: whoever hears of it reads the other three.
    this.xsTaskCnt = data.XsCumuCnt;
    for (const task of data.Tasks) this.taskMgr.updateTask(task);
    const hasBounty = this.xsSt === TaskSt.FINISHED && this.xsTaskRwdCnt < this.xsTaskRwdMax;
    HintMgr.inst.setHint(HintType.HtCampTlRwd, this.tlSt === TaskSt.FINISHED ? 1 : 0);
    HintMgr.inst.setHint(HintType.HtCampXsRwd, hasBounty ? 1 : 0);
  }

  /** Everything that can wait in the tavern. */
  get hintTypes(): number[] {
    return [HintType.HtCampTlRwd, HintType.HtCampXsRwd, ...this.taskMgr.hintTypes];
  }

  getTlRwd(): Promise<boolean> {
    return claim('getTlRwd', MessageID.C2S_GET_CAMP_TL_RWD);
  }

  getXsRwd(): Promise<boolean> {
    return claim('getXsRwd', MessageID.C2S_GET_CAMP_XS_RWD);
  }

  async getTaskRwd(id: number): Promise<boolean> {
    if (this.taskMgr.getTask(id)?.st !== TaskSt.FINISHED) return false;
    return claim('getTaskRwd', MessageID.C2S_GET_CAMP_TASK_RWD, { Id: id });
  }

  updateOfflineBonus({ Sec, MaxSec, Level }: OfflineBonus): void {
    this.exploredSince = clock.now() - 1000 * Sec;
    this.maxExploreSec = MaxSec;
    this.exploreLevel = Level;
    TimerService.inst.add(1000, -1, this.explore, this);
    this.setExploreSec(Sec);
  }

  /** After a time without a connection. */
  async fetchOfflineBonus(): Promise<void> {
    const call = rpcCall(MessageID.C2S_FETCH_OFFLINE_BONUS, null, true, false);
    const bonus = await replyOf('fetchOfflineBonus', call);
    if (bonus) this.updateOfflineBonus(bonus);
  }

  /** Read from the clock, since no timer runs while the game is out of sight. */
  private explore(): void {
    const gathered = Math.floor((clock.now() + TOLERANCE_MS - this.exploredSince) / 1000);
    this.setExploreSec(Math.min(gathered, this.maxExploreSec));
  }

  private setExploreSec(seconds: number): void {
    this.exploreSec = seconds;
    HintMgr.inst.setHint(HintType.HtOfflineBonus, this.hasExploreRwd ? 1 : 0);
    if (!this.isExploring) TimerService.inst.remove(this.explore, this);
  }

  get isExploring(): boolean {
    return this.exploreSec >= 0 && this.exploreSec < this.maxExploreSec;
  }

  /** Only whole hours are paid. */
  get exploredHours(): number {
    return Math.floor(this.exploreSec / HOUR_S);
  }

  get hasExploreRwd(): boolean {
    return this.exploredHours >= 1;
  }

  get isMaxExploreLevel(): boolean {
    return this.exploreLevel >= Data.offline_explore_config.keys.length;
  }

  /** The new level comes as a push. */
  exploreLevelUp(): Promise<boolean> {
    return request('exploreLevelUp', MessageID.C2S_UPGRADE_OFFLINE_BONUS_LEVEL);
  }
}
