import { runFrames } from '../../engine/testing';
import { ScreenManager } from '../../framework/screens';
import { testClock } from '../../framework/testing';
import { waitFor } from '../../testing/watching';
import { RewardView } from './results/reward_view';

/** Waits for the window of rewards and taps it away; ends when whoever has waited for it has gone on. */
export async function closeRewards(): Promise<void> {
  const view = await waitFor(() => ScreenManager.inst.getView<RewardView>(RewardView.URL));
  await runFrames(testClock, 0.4);
  view.m_bg.click();
  await waitFor(() => view.disposed);
  await runFrames(testClock, 0.05);
}
