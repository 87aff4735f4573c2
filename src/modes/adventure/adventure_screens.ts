/*
 * Opens the adventures' windows and asks for a dungeon buff. Each path waits for the package to
 * load before it opens a window, and gives up quietly when loading fails: openAdventure opens
 * nothing, chooseBuff answers with the first option.
 */
import { CombatFlow } from '../../battle/combat_flow';
import { ask } from '../../core/misc/dialogs';
import { pageToHomeCom } from '../../features/home/home_mgr';
import { ScreenManager } from '../../framework/screens';
import { TimerService } from '../../framework/timers';
import { Leader } from '../../hero/role/leader';
import { AdventureType } from '../../messages/adventure_pb';
import { resultDismissed } from '../reward/show_result';
import type { DunBuff } from './dun_buff';
import { load } from './package';
import { AdventureDungeonBuffChooseWnd } from './screens/adventure_dungeon_buff_choose_wnd';
import { AdventureDungeonInfoWnd } from './screens/adventure_dungeon_info_wnd';
import { AdventureGoldInfoWnd } from './screens/adventure_gold_info_wnd';

/** The player sees the last monster fall before he is asked. */
const BREATHER_MS = 1000;

export async function openAdventure(type: AdventureType): Promise<void> {
  const { gold, dun } = Leader.inst.adventure;
  if (!(await load())) return;
  // An adventure that the tables do not know is null and opens no window.
  if (type === AdventureType.Gold && gold) await ScreenManager.inst.open(AdventureGoldInfoWnd, gold);
  if (type === AdventureType.Dungeon && dun) await ScreenManager.inst.open(AdventureDungeonInfoWnd, dun);
}

export async function returnToAdventure(type: AdventureType): Promise<void> {
  await pageToHomeCom();
  await resultDismissed();
  await openAdventure(type);
}

/** The place of the option that the player picks; the first where he cannot be asked. */
export async function chooseBuff(options: readonly DunBuff[]): Promise<number> {
  // Kept from before the waits, to tell afterwards whether the same battle still runs.
  const { combat } = CombatFlow.inst;
  // The options must not be empty; AdventureMgr.pickBuff returns before it asks when they are.
  const first = options[0].place;
  // Both waits run side by side, so a load of 400 ms still means 1000 in all, and one of 1500 adds
  // no further pause.
  const [loaded] = await Promise.all([load(), TimerService.inst.waitTime(BREATHER_MS)]);
  if (!loaded || CombatFlow.inst.combat !== combat) return first;
  const [place] = await ask(AdventureDungeonBuffChooseWnd, [first], options);
  return place;
}
