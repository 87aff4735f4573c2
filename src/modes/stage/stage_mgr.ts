import { create, fromBinary, toBinary } from '@bufbuild/protobuf';
import type { CombatResult } from '../../battle/combat_arg';
import { Data } from '../../core/config/data';
import { sdkStatisticBehavior, sdkStatisticUserSet } from '../../core/native/analytics';
import { requestReply } from '../../core/network/request';
import { ResType } from '../../core/player/res_type';
import { ResourceMgr } from '../../core/player/resource_mgr';
import { UnlockMgr } from '../../features/home/unlock_mgr';
import { ObservableModel, observable } from '../../framework/model';
import { BuffMgr } from '../../hero/buff/buff_mgr';
import { Leader } from '../../hero/role/leader';
import { AdvertInfo_AdvertPointType as AdvertPoint } from '../../messages/advert_pb';
import type { CombatData } from '../../messages/battle_pb';
import { MessageID } from '../../messages/message_id_pb';
import {
  StageCombatDataSchema,
  type StageData,
  StageMopArgSchema,
  type StageMopInfo,
  StageMopReplySchema,
  type StageRwdItem,
} from '../../messages/stage_pb';
import { AdvertMgr } from '../../platforms/advert/advert_mgr';
import { highestUnlocked } from '../battleground';
import { moveOn, reportOf, resultOf, sendReport } from '../range_report';
import { RewardCenter } from '../reward/reward_center';
import { Stage } from './stage';

/** The analytics hear once that a player has come this far. */
const MILESTONE_STAGE = 100;

/** How far the player's role has come on the road through the world; its battles, mop-ups and star boxes. */
export class StageMgr extends ObservableModel {
  /** The stage of the running or the last battle. */
  curStageId = 0;
  /** The stage that the home screen shows; the player may look at others than the present one. */
  @observable accessor showStageId = 0;
  /** Functions open with it. It is 1 already when nothing is passed. */
  @observable accessor maxPassedStageId = 1;
  @observable accessor maxUnlockStageId = 0;
  /** Free mop-ups: left today, and allowed a day. */
  @observable accessor freeMopCnt = 0;
  maxMopCnt = 0;
  /** Rises whenever the server has told something of stages or their boxes. */
  @observable accessor sig = 0;
  private readonly stages = new Map<number, Stage>();

  constructor() {
    super();
    for (const id of Data.world_config.keys) {
      const row = Data.world_config.get(id);
      if (row) this.stages.set(id, new Stage(row, this.stages.get(id - 1)));
    }
  }

  /** What the server tells of some stages, or of all. */
  update({ CurStageId, Stages, StStats, MopInfo }: StageData): void {
    for (const record of Stages) this.stages.get(record.StageId)?.update(record);
    for (const { StId, TotalPassCnt } of StStats) {
      const stage = this.stages.get(StId);
      if (stage) stage.svrTotalPassCnt = TotalPassCnt;
    }
    this.curStageId = CurStageId;
    if (MopInfo) this.updateMop(MopInfo);
    this.updateFrontier();
    this.showStageId ||= CurStageId;
  }

  updateMop({ RestFreeCnt, MaxFreeCnt }: StageMopInfo): void {
    this.maxMopCnt = MaxFreeCnt;
    this.freeMopCnt = RestFreeCnt;
  }

  private updateFrontier(): void {
    const last = highestUnlocked(this.stages);
    if (last !== this.maxUnlockStageId) sdkStatisticUserSet({ Current_level: last });
    this.maxPassedStageId = Math.max(last - 1, 1);
    this.maxUnlockStageId = last;
    this.sig++;
  }

  getStage(id: number): Stage | undefined {
    return this.stages.get(id);
  }

  /** By rising id. */
  getAllStages(): Stage[] {
    return [...this.stages.values()];
  }

  get curStage(): Stage | undefined {
    return this.getStage(this.curStageId);
  }

  /** The one that is mopped up. */
  get latestPassedStage(): Stage | undefined {
    return this.getAllStages().findLast(stage => stage.passed && stage.isUnlock());
  }

  // Battles

  /** The set-up for the battle flow; null when the server refuses. */
  async beginCombat(stageId: number): Promise<CombatData | null> {
    const reply = await requestReply('StageMgr.beginCombat', MessageID.C2S_START_STAGE_COMBAT, {
      StageId: stageId,
    });
    if (!reply) return null;
    this.enter(reply);
    sdkStatisticBehavior('level', { level_start: stageId });
    return reply;
  }

  /** Takes the set-up of a battle that is about to begin. */
  enter(setUp: CombatData): void {
    const { StageId, Data: map } = fromBinary(StageCombatDataSchema, setUp.Data);
    this.curStageId = StageId;
    this.showStageId = StageId;
    this.curStage?.updateMap(map);
    Leader.inst.combatId = setUp.CombatId;
  }

  /** Reports the end of a range; null when that fails. */
  async notifyCombatResult(won: boolean): Promise<CombatResult | null> {
    const stage = this.curStage;
    if (!stage) return resultOf();
    // Taken now: a push may tell of the new state before the reply does.
    const { passed: passedBefore } = stage;
    const frontier = this.maxPassedStageId;
    const reply = await sendReport('StageMgr.notifyCombatResult', MessageID.C2S_END_STAGE_COMBAT, {
      StageId: stage.stageId,
      CalcArg: reportOf(stage.mapData, won),
    });
    const result = reply && resultOf(reply.Result);
    if (reply?.CurStage) {
      stage.update(reply.CurStage);
      moveOn(stage.mapData);
    }
    // Also without an answer: the stage may be passed although its reply was lost.
    this.updateFrontier();
    UnlockMgr.inst.onStageMaxUnlockChanged(frontier, this.maxPassedStageId);
    if (!result) return null;
    if (result.shouldQuit) reportRun(stage.stageId, won, passedBefore);
    else if (!won) sdkStatisticBehavior('level', { level_fail: stage.stageId });
    return result;
  }

  // Mop-ups: the rewards of a passed stage without its battle. Each ends when the player has seen them.

  get canMopFree(): boolean {
    return BuffMgr.inst.isSVip() || this.freeMopCnt > 0;
  }

  async mop(stageId: number, useTicket = false): Promise<boolean> {
    const allowed = useTicket ? ResourceMgr.inst.getResource(ResType.T_MOP_TICKET) > 0 : this.canMopFree;
    if (!allowed) return false;
    const reply = await requestReply('StageMgr.mop', MessageID.C2S_MOP_STAGE, {
      StageId: stageId,
      UseTicket: useTicket,
    });
    if (!reply) return false;
    await RewardCenter.inst.showMopRewardWnd(reply.Reward, reply.ExpCardReward);
    RewardCenter.inst.reportGemCnt(reply.Reward, reply.ExpCardReward);
    return true;
  }

  async adsMop(stageId: number): Promise<boolean> {
    const request = toBinary(StageMopArgSchema, create(StageMopArgSchema, { StageId: stageId }));
    const { rdata } = await AdvertMgr.inst.adsPlay(AdvertPoint.StageMop, request);
    if (!rdata) return false;
    const { Reward, ExpCardReward } = fromBinary(StageMopReplySchema, rdata.Data);
    await RewardCenter.inst.showMopRewardWnd(Reward, ExpCardReward);
    return true;
  }

  // Star boxes

  hasMultiClaimableRwds(): boolean {
    return this.getAllStages().flatMap(stage => stage.boxes.filter(box => box.claimable)).length > 1;
  }

  async getStageStarReward(stageId: number, star: number): Promise<boolean> {
    const reply = await requestReply('StageMgr.getStageStarReward', MessageID.C2S_GET_STAGE_BOX_RWD, {
      StageId: stageId,
      Star: star,
    });
    if (!reply) return false;
    this.updateBoxes(reply.RwdItem ? [reply.RwdItem] : []);
    await RewardCenter.inst.showGetRewardWnd(reply.Reward);
    return true;
  }

  async getAllStageStarReward(): Promise<boolean> {
    const reply = await requestReply('StageMgr.getAllStageStarReward', MessageID.C2S_GET_ALL_STAGE_BOX_RWD);
    if (!reply) return false;
    this.updateBoxes(reply.RwdItems);
    await RewardCenter.inst.showGetRewardWnd(reply.Rewards);
    return true;
  }

  private updateBoxes(records: readonly StageRwdItem[]): void {
    for (const record of records) this.getStage(record.StageId)?.updateStarReward(record);
    this.sig++;
  }
}

function reportRun(stageId: number, won: boolean, passedBefore: boolean): void {
  if (won && !passedBefore && stageId === MILESTONE_STAGE)
    sdkStatisticBehavior('level', { level_clean: stageId });
  sdkStatisticBehavior('level_time', { level_id: stageId });
  sdkStatisticBehavior('level', won ? { level_pass: stageId } : { level_end: stageId });
}
