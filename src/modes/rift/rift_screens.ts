/*
 * Leads the player through the windows around a rift battle, from a floor's details and the
 * blessings to the boss's announcement and the return. The steps are promises, so a caller can
 * hold the battle back until one has ended.
 */
import type { SkillDef } from '../../battle/skills/skill_def';
import { ask } from '../../core/misc/dialogs';
import { openLoaded } from '../../core/res/screens';
import { pageToHomeCom } from '../../features/home/home_mgr';
import { HomeView } from '../../features/home/home_view';
import { ScreenManager } from '../../framework/screens';
import { Leader } from '../../hero/role/leader';
import { resultDismissed } from '../reward/show_result';
import { load } from './package';
import { RiftInfoWnd } from './rift_info_wnd';
import { RiftSkillWnd } from './rift_skill_wnd';

/** At the highest floor that is open. */
export async function openRift(): Promise<void> {
  // While no floor is open this is undefined, and no window appears.
  const floor = Leader.inst.rift.maxUnlockRift;
  if (floor) await openLoaded(load, RiftInfoWnd, floor);
}

export async function returnToRift(): Promise<void> {
  await pageToHomeCom();
  // The ladder must wait for this, or it would open while the result is still up.
  await resultDismissed();
  await openRift();
}

/** Ends when the player is ready. */
export async function showBlessings(blessings: readonly SkillDef[]): Promise<void> {
  // If the package fails to load, this ends at once without asking.
  if (await load()) await ask(RiftSkillWnd, [], blessings);
}

export async function announceBoss(): Promise<void> {
  // Without a home view or its rift component there is nothing to await, and the boss comes
  // unannounced.
  await ScreenManager.inst.getView<HomeView>(HomeView.URL)?.getRiftCom()?.showBoss();
}
