/*
 * Turns the report of a finished battle into reward items and opens the window for its combat
 * type, with adventures split further by their own type. The promise of the latest window is kept
 * in `showing`, so code that did not open it can still wait for it to close.
 */
import type { EndReport } from '../../battle/outside';
import { formatStr } from '../../core/misc/values';
import { ResType } from '../../core/player/res_type';
import { load as loadSkill } from '../../hero/skill';
import { AdventureType } from '../../messages/adventure_pb';
import { CombatType } from '../../messages/battle_pb';
import { AdventureDunRewardView } from './results/adventure_dun_reward_view';
import { AdventureGoldRewardView } from './results/adventure_gold_reward_view';
import { RiftRewardView } from './results/rift_reward_view';
import type { RunOutcome } from './results/run_outcome';
import { StageRewardView } from './results/stage_reward_view';
import { RewardCenter } from './reward_center';
import { RewardItem } from './reward_item';
import { showAndWait } from './reward_screens';

/**
 * Starts out resolved, so waiting before any result has been shown ends at once.
 */
let showing = Promise.resolve();

/** Shows how a run has ended, in the window of its mode, and ends when that has closed. */
export function showResult(end: EndReport): Promise<void> {
  if (end.type !== CombatType.ADVENTURE) showing = showRun(end);
  else showing = end.adventure === AdventureType.Dungeon ? showDungeonAdventure(end) : showGoldAdventure(end);
  return showing;
}

/** A result that the player leaves open outlasts its battle. */
export function resultDismissed(): Promise<void> {
  return showing;
}

function dropped({ result }: EndReport): RewardItem[] {
  // Neither sorted nor merged: two drops of the same item stay two entries, in the order of the
  // report.
  return RewardCenter.inst.rewardList2RewardItems(result.rewards, false, false);
}

function gathered(kind: ResType, amount: number): RewardItem[] {
  // Nothing gathered gives an empty list, not an entry of 0.
  return amount > 0 ? [RewardItem.resource(kind, amount)] : [];
}

function showRun(end: EndReport): Promise<void> {
  const { won, result } = end;
  // The toast for the badge goes up here, before the window has been loaded. Unlike the drops,
  // these extras come back merged and sorted.
  const extraItems = RewardCenter.inst.announceBadgeRewards(result.expCardReward);
  const outcome: RunOutcome = { won, result, items: dropped(end), extraItems };
  return showAndWait(end.type === CombatType.RIFT ? RiftRewardView : StageRewardView, outcome);
}

function showGoldAdventure({ won, result }: EndReport): Promise<void> {
  // A lost run does not count the event it ended on: lost at index 5 of 10 it reads 4/10, won
  // there 5/10.
  const rounds = formatStr('{0}/{1}', result.curEvtIdx - (won ? 0 : 1), result.totalEvtCnt);
  return showAndWait(AdventureGoldRewardView, won, rounds, gathered(ResType.T_GOLD, result.cumuGold));
}

async function showDungeonAdventure(end: EndReport): Promise<void> {
  const items = [...dropped(end), ...gathered(ResType.T_GEM_ENG, end.result.cumuEng)];
  // This window also needs the skill area; if that fails to load, the promise ends without a
  // window.
  if (await loadSkill()) await showAndWait(AdventureDunRewardView, end.won, end.buffs, items);
}
