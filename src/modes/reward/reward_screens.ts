// Opens the result windows. Each call ends when the player is done with its window, or when there can be none.
import { LocalStorageKey } from '../../core/define';
import { type Asking, ask } from '../../core/misc/dialogs';
import { openLoaded } from '../../core/res/screens';
import type { ScreenClass } from '../../framework/screens';
import { LocalStore } from '../../framework/store';
import { DungeonChooseWnd, DungeonPage } from '../stage/dungeons/dungeon_choose_wnd';
import { load as loadStage } from '../stage/package';
import { load } from './package';
import { BossRewardView } from './results/boss_reward_view';
import { DungeonRewardView } from './results/dungeon_reward_view';
import { OfflineRewardView } from './results/offline_reward_view';
import { RewardView } from './results/reward_view';
import type { RunOutcome } from './results/run_outcome';
import { StageRewardView } from './results/stage_reward_view';
import type { RewardItem } from './reward_item';

type Items = readonly RewardItem[];

/** The window's `open` gets the arguments, followed by the callback that it runs when it closes. */
export async function showAndWait<A extends unknown[]>(
  view: ScreenClass<Asking<A, []>>,
  ...args: A
): Promise<void> {
  // A failed load skips the window but still resolves, so callers go on as if it had been closed.
  // Nothing here tells them the difference.
  if (await load()) await ask(view, [], ...args);
}

export function showRewards(items: Items): Promise<void> {
  return showAndWait(RewardView, items);
}

export function showOfflineRewards(offlineSec: number, items: Items): Promise<void> {
  return showAndWait(OfflineRewardView, offlineSec, items);
}

export function showMopRewards(items: Items, extraItems: Items): Promise<void> {
  // No battle report is passed with these rewards, hence the null result; `won` is fixed to true
  // for the window that finished runs also use.
  const outcome: RunOutcome = { won: true, result: null, items, extraItems };
  return showAndWait(StageRewardView, outcome);
}

export function showBossRewards(items: Items): Promise<void> {
  return showAndWait(BossRewardView, items);
}

/**
 * The next-floor choice must come after the await, or it would open while the rewards are still
 * being looked at.
 */
export async function showDungeonRewards(
  items: Items,
  extra: Items,
  finishSec: number,
  dunId: number,
): Promise<void> {
  await showAndWait(DungeonRewardView, items, extra, finishSec, dunId);
  // An unset key counts as false, so the choice of floors opens unless the setting is on. It also
  // opens when the reward window could not be loaded.
  if (!LocalStore.get(LocalStorageKey.LSK_AUTO_DUN_FORWARD)) await chooseNext(DungeonPage.Floors);
}

/**
 * Realms share the boss window. Unlike dungeons they don't consult the stored setting, so the
 * choice of realms follows each time.
 */
export async function showRealmRewards(items: Items): Promise<void> {
  await showBossRewards(items);
  await chooseNext(DungeonPage.Realms);
}

async function chooseNext(page: DungeonPage): Promise<void> {
  // This window belongs to the stage area, so it is given that area's loader instead of the reward
  // one used above.
  await openLoaded(loadStage, DungeonChooseWnd, page);
}
