// What every mode tells the server at the end of a range, and what it makes of the answer.
import { create } from '@bufbuild/protobuf';
import type { CombatResult } from '../battle/combat_arg';
import { CombatFlow } from '../battle/combat_flow';
import type { MapEventData } from '../battle/map/map_event_data';
import { MapMgr } from '../battle/map/map_mgr';
import { StatisticCollect } from '../battle/skills/statistics/statistic_collect';
import { ENDED } from '../core/network/calls';
import { type ArgOf, type CallId, type ReplyOf, rpcCall } from '../core/network/rpc';
import { Logger } from '../framework/logger';
import { type CombatCalcArg, CombatCalcArgSchema, type CombatCalcResult } from '../messages/battle_pb';
import { fetchOpenBattle, takeUp } from './open_battle';
import { RewardCenter } from './reward/reward_center';

export function reportOf(map: MapEventData, won: boolean, forceEnd = false): CombatCalcArg {
  const Dps = StatisticCollect.inst.dpsStat.getDps();
  return create(CombatCalcArgSchema, { Range: map.curRange, IsWin: won, Dps, ForceEnd: forceEnd });
}

/** The server's answer; null without one. */
export async function sendReport<K extends CallId>(
  name: string,
  id: K,
  report: ArgOf<K>,
): Promise<ReplyOf<K> | null> {
  const { errcode, reply } = await rpcCall(id, report, true, false);
  if (errcode === ENDED) await rejoin();
  else if (!reply) Logger.error(`[${name}] errcode =`, errcode);
  return reply;
}

/**
 * A report that was lost with its connection may have counted or not, so it is never sent again: the battle is set up
 * anew where the server has the run, unless that is over.
 */
async function rejoin(): Promise<void> {
  const { combat } = CombatFlow.inst;
  const setUp = await fetchOpenBattle();
  if (setUp && combat && CombatFlow.inst.combat === combat) takeUp(setUp);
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
