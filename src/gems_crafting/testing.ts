// For the tests of the gems', runes' and camp's screens: a player who taps, reads and puts rewards away.
import { expect } from 'vitest';
import { HomeView } from '../features/home/home_view';
import { ScreenManager } from '../framework/screens';
import { TimerService } from '../framework/timers';
import type { List } from '../kit/lists/list';
import type { KitObject } from '../kit/objects/object';
import type { RewardItemCom } from '../modes/reward/reward_item_com';
import { closeRewards } from '../modes/reward/testing';
import { ended, waitFor } from '../testing';

export function cellsOf<T extends KitObject>(list: List): T[] {
  return Array.from({ length: list.itemCount }, (_, index) => list.cellAt(index) as T);
}

/** What a list of reward cells shows, as amounts by id. */
export function amountsIn(list: List): Record<string, number> {
  return Object.fromEntries(cellsOf<RewardItemCom>(list).map(({ item }) => [item?.id, item?.amount]));
}

export function pause(ms = 150): Promise<void> {
  return ended(TimerService.inst.waitTime(ms));
}

/** Taps twice at once, as an impatient player does, and gives the tip that answers. */
export async function tipAfter(tips: string[], button: KitObject): Promise<string> {
  tips.length = 0;
  button.click();
  button.click();
  await waitFor(() => tips.length > 0);
  await pause(1);
  return tips[0];
}

/** And lets whoever waited for that go on. */
export async function putRewardsAway(): Promise<void> {
  await closeRewards();
  await pause(1);
}

/** Closes everything; the main window has to be back then. */
export async function goHome(): Promise<void> {
  await ended(ScreenManager.inst.closeAllExcept(HomeView.URL));
  expect(ScreenManager.inst.getView(HomeView.URL)?.hidden).toBe(false);
}
