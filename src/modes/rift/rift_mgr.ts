import { fromBinary } from '@bufbuild/protobuf';
import type { CombatResult } from '../../battle/combat_arg';
import { SkillDef } from '../../battle/skills/skill_def';
import { Data } from '../../core/config/data';
import { requestReply } from '../../core/network/request';
import { CountDown } from '../../framework/count_down';
import { Logger } from '../../framework/logger';
import { ObservableModel, observable } from '../../framework/model';
import { Leader } from '../../hero/role/leader';
import type { CombatData } from '../../messages/battle_pb';
import { MessageID } from '../../messages/message_id_pb';
import { RiftCombatDataSchema, type RiftData, type RiftItem } from '../../messages/rift_pb';
import { highestUnlocked } from '../battleground';
import { moveOn, reportOf, resultOf, sendReport } from '../range_report';
import { outside } from './outside';
import { Rift } from './rift';

/** The ladder of the rift, the blessings of the week, and the rift's side of its battles. */
export class RiftMgr extends ObservableModel {
  /** The floor of the running or the last battle. */
  curRiftId = 0;
  maxUnlockRiftId = 0;
  /** The blessings: passive skills that the hero has in every rift battle. */
  @observable accessor skIds: readonly number[] = [];
  /** Seconds until they change. */
  @observable accessor refreshTime = 0;
  readonly untilRefresh = new CountDown(left => {
    this.refreshTime = left;
  });
  /** Kills towards the boss, as the battle counts them. */
  phaseOneMax = 0;
  @observable accessor phaseOneCur = 0;
  private readonly rifts = new Map<number, Rift>();

  constructor() {
    super();
    for (const id of Data.rift_config.keys) {
      const row = Data.rift_config.get(id);
      if (row) this.rifts.set(id, new Rift(row, this.rifts.get(id - 1)));
    }
  }

  update({ CurRiftId, BuffIds, RefreshTime, Rifts }: RiftData): void {
    this.curRiftId = CurRiftId;
    this.skIds = BuffIds.flatMap(id => Data.rift_buff.get(id)?.sk ?? []);
    this.untilRefresh.start(RefreshTime);
    for (const record of Rifts) this.updateRift(record);
    this.maxUnlockRiftId = highestUnlocked(this.rifts);
  }

  updateRift(record: RiftItem): void {
    const rift = this.rifts.get(record.RiftId);
    if (rift) rift.update(record);
    else Logger.warn('[RiftMgr] unknown floor', record.RiftId);
  }

  getRift(id: number): Rift | undefined {
    return this.rifts.get(id);
  }

  get curRift(): Rift | undefined {
    return this.getRift(this.curRiftId);
  }

  get maxUnlockRift(): Rift | undefined {
    return this.getRift(this.maxUnlockRiftId);
  }

  /** The blessings as the player reads of them. */
  get skills(): SkillDef[] {
    return this.skIds.flatMap(id => SkillDef.getSkillDef(id) ?? []);
  }

  /** The set-up for the battle flow; null when the server refuses. */
  async beginCombat(riftId: number): Promise<CombatData | null> {
    const reply = await requestReply('RiftMgr.beginCombat', MessageID.C2S_START_RIFT_COMBAT, {
      RiftId: riftId,
    });
    if (reply) this.enter(reply);
    return reply;
  }

  /** Takes the set-up of a battle that is about to begin. */
  enter(setUp: CombatData): void {
    const { RiftId, Data: map } = fromBinary(RiftCombatDataSchema, setUp.Data);
    this.curRiftId = RiftId;
    this.curRift?.updateMap(map);
    Leader.inst.combatId = setUp.CombatId;
    this.phaseOneCur = 0;
  }

  /** The battle begins when the player has seen his blessings. */
  async prepareBegin(): Promise<void> {
    await outside.screens?.showBlessings(this.skills);
  }

  /** The boss comes when it has been announced. */
  async prepareBoss(): Promise<void> {
    await outside.screens?.announceBoss();
  }

  /** Reports the end of the boss or of the hero; null when that fails. */
  async notifyCombatResult(won: boolean): Promise<CombatResult | null> {
    const rift = this.curRift;
    if (!rift) return resultOf();
    const request = { RiftId: rift.riftId, CalcArg: reportOf(rift.mapData, won, true) };
    const reply = await sendReport('RiftMgr.notifyCombatResult', MessageID.C2S_END_RIFT_COMBAT, request);
    if (!reply) return null;
    const result = { ...resultOf(reply.Result), passTime: reply.LastPassTime, unlockNext: reply.Passed };
    if (reply.CurRift) {
      rift.update(reply.CurRift);
      moveOn(rift.mapData);
    }
    this.maxUnlockRiftId = highestUnlocked(this.rifts);
    return result;
  }

  /** Brings the player back to the ladder. */
  async afterCombat(): Promise<void> {
    await outside.screens?.returnToRift();
  }
}
