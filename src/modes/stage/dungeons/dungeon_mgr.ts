import { Data } from '../../../core/config/data';
import { longToNumber } from '../../../core/misc/values';
import { requestReply } from '../../../core/network/request';
import { rpcCall } from '../../../core/network/rpc';
import { Player } from '../../../core/player/player';
import { Logger } from '../../../framework/logger';
import { ObservableModel, observable } from '../../../framework/model';
import { TimerService } from '../../../framework/timers';
import { BuffMgr } from '../../../hero/buff/buff_mgr';
import { MessageID } from '../../../messages/message_id_pb';
import type { DungeonBoss, DungeonData, DungeonMopInfo, DunTimeInfo } from '../../../messages/stage_pb';
import { claim } from '../../reward/claim';
import { RewardCenter } from '../../reward/reward_center';
import { Dungeon } from './dungeon';

const ALL_FLOORS = 0;
const TICK_MS = 100;

/** The tower of floors: finishing one within its time opens the next, and allows its own mop-up. */
export class DungeonMgr extends ObservableModel {
  /** The battle in progress. */
  curDunId = 0;
  curWaveCnt = 0;
  /** Seconds of the server's clock. */
  curBeginTime = 0;
  /** Milliseconds left of its time; -1 while none run. */
  @observable accessor fightCountDown = -1;
  /** The highest floor that is open. */
  maxPassDunId = 0;
  /** Free mop-ups: left today, and allowed a day. */
  @observable accessor freeMopCnt = 0;
  maxMopCnt = 0;
  /** Those of which the server has told. */
  private readonly floors = new Map<number, Dungeon>();
  private hasDetails = false;
  private fighting = false;

  readonly minDunId = 1;

  get maxDunId(): number {
    return Data.dungeon_config.keys.length;
  }

  init({ CurDunId, CurWaveCnt, CurBeginTime, MopInfo }: DungeonData): void {
    this.curDunId = CurDunId;
    this.curWaveCnt = CurWaveCnt;
    this.curBeginTime = CurBeginTime;
    if (MopInfo) this.updateDunMop(MopInfo);
  }

  updateBoss({ Items }: DungeonBoss): void {
    for (const { DunId, Bosses, MapId } of Items) {
      const floor = this.holdFloor(DunId);
      if (!floor) continue;
      floor.bosses = Bosses.map(({ Id, AffixIds }) => ({ id: Id, affixIds: AffixIds }));
      floor.mapId = MapId;
    }
  }

  /** Unless `quiet`, a floor that opens with this record counts as new. */
  updateDunTime({ DunId, Best, Last, Unlock }: DunTimeInfo, quiet = true): void {
    const floor = this.holdFloor(DunId);
    if (!floor) return;
    floor.bestPassTime = longToNumber(Best);
    floor.lastPassTime = longToNumber(Last);
    if (!quiet && Unlock && !floor.unlock) floor.newUnlock = true;
    floor.unlock = Unlock;
    if (Unlock) this.maxPassDunId = Math.max(this.maxPassDunId, DunId);
  }

  updateDunMop({ RestFreeCnt, MaxFreeCnt }: DungeonMopInfo): void {
    this.maxMopCnt = MaxFreeCnt;
    this.freeMopCnt = RestFreeCnt;
  }

  private holdFloor(id: number): Dungeon | undefined {
    const row = Data.dungeon_config.get(id);
    if (!row) Logger.warn('[DungeonMgr] unknown floor', id);
    else if (!this.floors.has(id)) this.floors.set(id, new Dungeon(row, this.floors));
    return this.floors.get(id);
  }

  /** Once all floors have been fetched, pushes keep them current. */
  async fetchDunDetails(dunId = ALL_FLOORS): Promise<void> {
    if (this.hasDetails) return;
    const reply = await requestReply('DungeonMgr.fetchDunDetails', MessageID.C2S_GET_DUN_INFO, {
      DunId: dunId,
    });
    if (!reply) return;
    if (reply.BossInfos) this.updateBoss(reply.BossInfos);
    for (const record of reply.TimeInfos?.Times ?? []) this.updateDunTime(record);
    if (dunId === ALL_FLOORS) this.hasDetails = true;
  }

  getDungeon(id: number): Dungeon | undefined {
    return this.floors.get(id);
  }

  /** By rising id. */
  getAllDungeons(): Dungeon[] {
    return [...this.floors.values()].sort((a, b) => a.dunId - b.dunId);
  }

  get canMopFree(): boolean {
    return BuffMgr.inst.isSVip() || this.freeMopCnt > 0;
  }

  async mop(dunId: number): Promise<boolean> {
    if (!this.canMopFree) return false;
    const reply = await requestReply('DungeonMgr.mop', MessageID.C2S_MOP_DUNGEON, { DunId: dunId });
    if (reply) await RewardCenter.inst.showWithBadgeRewards(reply.Reward, reply.ExpCardReward);
    return reply !== null;
  }

  /** Opens the floor's mop-up for coupons, and brings the rewards of one. */
  buyPass(dunId: number): Promise<boolean> {
    return claim('DungeonMgr.buyPass', MessageID.C2S_BUY_PASS_DUNGEON, { DunId: dunId });
  }

  // The battle of a floor

  /** 0, or the code of the refusal. */
  async beginBattle(dunId: number, waveCnt: number): Promise<number> {
    const { errcode, reply } = await rpcCall(MessageID.C2S_BOSS_BATTLE_BEGIN, {
      DunId: dunId,
      WaveCnt: waveCnt,
    });
    if (reply) {
      this.curDunId = reply.DunId;
      this.curWaveCnt = reply.WaveCnt;
      this.curBeginTime = reply.BeginTime;
    }
    return errcode;
  }

  async giveUp(): Promise<boolean> {
    const { errcode } = await rpcCall(MessageID.C2S_GIVEUP_BOSS_BATTLE);
    if (errcode === 0) this.end();
    return errcode === 0;
  }

  /** The bosses follow the last wave of monsters. */
  isBossWave(): boolean {
    return this.getDungeon(this.curDunId)?.maxWave === this.curWaveCnt - 1;
  }

  beginCd(): void {
    if (this.fighting) return;
    this.fighting = true;
    this.endCd();
    const floor = this.getDungeon(this.curDunId);
    if (!floor) return;
    const fought = Math.max(0, Math.floor(Player.inst.serverNow) - this.curBeginTime);
    this.fightCountDown = 1000 * Math.max(0, floor.timeLimit - fought);
    if (this.fightCountDown > 0) TimerService.inst.add(TICK_MS, -1, this.tick, this);
  }

  private tick(): void {
    this.fightCountDown = Math.max(0, this.fightCountDown - TICK_MS);
    if (this.fightCountDown === 0) this.endCd();
  }

  endCd(): void {
    TimerService.inst.remove(this.tick, this);
  }

  end(): void {
    this.curDunId = 0;
    this.curWaveCnt = 0;
    this.curBeginTime = -1;
    this.fighting = false;
    this.fightCountDown = -1;
    this.endCd();
  }
}
