import { create, fromBinary, toBinary } from '@bufbuild/protobuf';
import type { Combat } from '../../battle/combat';
import type { CombatResult } from '../../battle/combat_arg';
import { CombatFlow } from '../../battle/combat_flow';
import type { MapEventData } from '../../battle/map/map_event_data';
import { SkillCd } from '../../battle/skills/cooldowns/skill_cd';
import { StatusHb } from '../../battle/skills/statuses/status_hb';
import { Data } from '../../core/config/data';
import type { AdventureConfigRow } from '../../core/config/rows';
import { requestReply } from '../../core/network/request';
import { ResType } from '../../core/player/res_type';
import { ResourceMgr } from '../../core/player/resource_mgr';
import { thousands } from '../../framework/text';
import { TipToaster } from '../../framework/tips';
import { Leader } from '../../hero/role/leader';
import type { PropDict } from '../../hero/role/prop_dict';
import {
  AdventureCombatDataSchema,
  type AdventureData,
  AdventureType,
  type EndAdventureCombatResp,
  RefreshDunOptRespSchema,
  StartAdventureCombatArgSchema,
} from '../../messages/adventure_pb';
import { AdvertInfo_AdvertPointType as AdvertPoint } from '../../messages/advert_pb';
import { type CombatData, CombatDataSchema } from '../../messages/battle_pb';
import { MessageID } from '../../messages/message_id_pb';
import { AdvertMgr } from '../../platforms/advert/advert_mgr';
import { moveOn, reportOf, resultOf, sendReport } from '../range_report';
import { RewardCenter } from '../reward/reward_center';
import { AdvDun, AdvGold } from './adventures';
import { DunBuff } from './dun_buff';
import { outside } from './outside';

const NO_PICK = 0;

/** Null for an adventure that the tables do not know. */
function adventureOf<A>(type: AdventureType, Adventure: new (row: AdventureConfigRow) => A): A | null {
  const row = Data.adventure_config.get(type);
  return row ? new Adventure(row) : null;
}

/** The gold and the dungeon adventure: their runs, their mop-ups, and what a run's buffs do to the hero. */
export class AdventureMgr {
  /** The run in progress. */
  curType = AdventureType.None;
  readonly gold = adventureOf(AdventureType.Gold, AdvGold);
  readonly dun = adventureOf(AdventureType.Dungeon, AdvDun);
  /** To the report that is under way. */
  private answer: Promise<EndAdventureCombatResp | null> | null = null;

  get curAdventure(): AdvGold | AdvDun | null {
    return this.curType === AdventureType.Gold ? this.gold : this.runningDun;
  }

  get curMapData(): MapEventData | undefined {
    return this.curAdventure?.mapData;
  }

  private get runningDun(): AdvDun | null {
    return this.curType === AdventureType.Dungeon ? this.dun : null;
  }

  update({ CurType, GoldAdv, DunAdv }: AdventureData): void {
    this.curType = CurType;
    if (GoldAdv) this.gold?.update(GoldAdv);
    if (DunAdv) this.dun?.update(DunAdv);
  }

  /**
   * News that no report has asked for. A run that ends with them has no result screen, so the player reads what he got.
   * When they have only overtaken the answer to its last report, it has one.
   */
  async onPushed(data: AdventureData): Promise<void> {
    const { curAdventure: run } = this;
    const [kind, amount] =
      run instanceof AdvDun ? [ResType.T_GEM_ENG, run.cumuEng] : [ResType.T_GOLD, run?.cumuGold];
    this.update(data);
    if (amount && !this.curAdventure && !(await this.answer)?.Result?.Reset)
      TipToaster.inst.tip(`已获得${ResourceMgr.resType2Name(kind)}x${thousands(amount)}`);
  }

  /** The skills that the run's buffs give the hero. */
  getSkillIds(): number[] {
    return this.runningDun?.buffs.map(buff => buff.skillId) ?? [];
  }

  /** Adds what the run's buffs give the hero. */
  calculate(props: PropDict): void {
    for (const buff of this.runningDun?.buffs ?? []) buff.calculate(props);
  }

  /** The set-up for the battle flow; null when the server refuses. */
  async beginCombat(type: AdventureType, difficulty = 0): Promise<CombatData | null> {
    const request = { AdvType: type, Difficulty: difficulty };
    const reply = await requestReply(
      'AdventureMgr.beginCombat',
      MessageID.C2S_START_ADVENTURE_COMBAT,
      request,
    );
    return reply && this.enter(reply);
  }

  /** A gold run that is paid by watching an advertisement. */
  async adsGoldCombat(): Promise<CombatData | null> {
    const request = create(StartAdventureCombatArgSchema, { AdvType: AdventureType.Gold });
    const { rdata } = await AdvertMgr.inst.adsPlay(
      AdvertPoint.GoldAdv,
      toBinary(StartAdventureCombatArgSchema, request),
    );
    return rdata ? this.enter(fromBinary(CombatDataSchema, rdata.Data)) : null;
  }

  /** Takes the set-up of a battle that is about to begin. */
  enter(setUp: CombatData): CombatData {
    const { AdvData } = fromBinary(AdventureCombatDataSchema, setUp.Data);
    if (AdvData) this.update(AdvData);
    Leader.inst.combatId = setUp.CombatId;
    return setUp;
  }

  /** Reports the end of a range, with the buff that the player picks for it; null when that fails. */
  async notifyCombatResult(won: boolean): Promise<CombatResult | null> {
    const { combat } = CombatFlow.inst;
    const adventure = this.curAdventure;
    if (!combat || !adventure) return null;
    const CalcArg = reportOf(adventure.mapData, won);
    const pick = won ? await this.pickBuff(combat) : NO_PICK;
    if (CombatFlow.inst.combat !== combat) return null;
    // Taken now: with the end of the run the server's totals begin anew.
    const gathered =
      adventure instanceof AdvGold ? { cumuGold: adventure.cumuGold } : { cumuEng: adventure.cumuEng };
    const request = { AdvType: adventure.type, DunBuffChooseIdx: pick, CalcArg };
    this.answer = sendReport('AdventureMgr.notifyCombatResult', MessageID.C2S_END_ADVENTURE_COMBAT, request);
    const reply = await this.answer;
    this.answer = null;
    if (!reply) return null;
    const result = { ...resultOf(reply.Result), ...gathered };
    if (reply.AdvData) {
      this.update(reply.AdvData);
      moveOn(this.curMapData);
      if (this.runningDun) Leader.inst.recalculate();
    }
    return result;
  }

  /** Cool-downs and statuses stand still while the player thinks. */
  private async pickBuff({ world }: Combat): Promise<number> {
    const options = this.runningDun?.buffOpts ?? [];
    if (options.length === 0) return NO_PICK;
    const timed = [world.getSystem(SkillCd), world.getSystem(StatusHb)].filter(system => system != null);
    for (const system of timed) system.pause = true;
    try {
      return (await outside.screens?.chooseBuff(options)) ?? options[0].place;
    } finally {
      for (const system of timed) system.pause = false;
    }
  }

  checkChooseDunBuff(place: number): boolean {
    return this.runningDun?.buffOpts.some(option => option.place === place) ?? false;
  }

  /** Other options for the price of an advertisement; null when there are none. */
  async adsRefreshDunBuffOpts(): Promise<readonly DunBuff[] | null> {
    const dun = this.runningDun;
    if (!dun) return null;
    const { rdata } = await AdvertMgr.inst.adsPlay(AdvertPoint.RefreshDunAdvOpt);
    if (!rdata) return null;
    dun.buffOpts = DunBuff.readAll(fromBinary(RefreshDunOptRespSchema, rdata.Data).Opts);
    return dun.buffOpts;
  }

  /** Brings the player back to where he has started the run. */
  async afterCombat(type: AdventureType): Promise<void> {
    await outside.screens?.returnToAdventure(type);
  }

  /** Ends when the player has seen the rewards. */
  async mop(type: AdventureType, difficulty = 0, useTicket = true): Promise<boolean> {
    const request = { AdvType: type, Difficulty: difficulty, UseTicket: useTicket };
    const reply = await requestReply('AdventureMgr.mop', MessageID.C2S_MOP_ADVENTURE, request);
    if (reply) await RewardCenter.inst.showWithBadgeRewards(reply.Reward, reply.ExpCardReward);
    return reply !== null;
  }
}
