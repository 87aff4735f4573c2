// What every mode tells the server at the end of a range, and what it makes of the answer.
import { create } from '@bufbuild/protobuf';
import type { CombatResult } from '../battle/combat_arg';
import type { MapEventData } from '../battle/map/map_event_data';
import { MapMgr } from '../battle/map/map_mgr';
import { StatisticCollect } from '../battle/skills/statistics/statistic_collect';
import { type CombatCalcArg, CombatCalcArgSchema, type CombatCalcResult } from '../messages/battle_pb';
import { RewardCenter } from './reward/reward_center';

export function reportOf(map: MapEventData, won: boolean, forceEnd = false): CombatCalcArg {
  const Dps = StatisticCollect.inst.dpsStat.getDps();
  return create(CombatCalcArgSchema, { Range: map.curRange, IsWin: won, Dps, ForceEnd: forceEnd });
}

/** Tells of the range that was just fought, so it is read before the map moves on. Without an answer nothing follows. */
export function resultOf(answer?: CombatCalcResult): CombatResult {
  RewardCenter.inst.reportGemCnt(answer?.Rewards, answer?.ExpCardReward);
  return {
    canRevive: answer?.CanRevive ?? false,
    shouldQuit: answer?.Reset ?? false,
    returnTl: answer?.ReturnTl ?? false,
    rewards: answer?.Rewards,
    expCardReward: answer?.ExpCardReward,
    curEvtIdx: MapMgr.inst.curEvtIdx,
    totalEvtCnt: MapMgr.inst.eventCnt,
    cumuGold: 0,
    cumuEng: 0,
  };
}

/** Moves the battle's map to where the server says that the run stands now. */
export function moveOn(map: MapEventData | undefined): void {
  MapMgr.inst.setNext(map?.curRange ?? 0, map?.curEvent ?? 0);
}
