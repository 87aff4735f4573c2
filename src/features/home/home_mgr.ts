import { CombatFlow } from '../../battle/combat_flow';
import { insistOn } from '../../core/res/screens';
import { ScreenManager } from '../../framework/screens';
import { Leader } from '../../hero/role/leader';
import { fetchOpenBattle } from '../../modes/open_battle';
import { Tab } from './home_pages';
import { HomeView } from './home_view';
import { load } from './package';

/** Shows or hides the main window; the first showing builds it. */
export async function toggleHomeView(show: boolean): Promise<void> {
  const view = ScreenManager.inst.getView<HomeView>(HomeView.URL);
  if (view) view.setVisible(show);
  else if (show) await openHomeView();
}

export async function closeAllAndShowHome(): Promise<void> {
  await ScreenManager.inst.closeAllExcept(HomeView.URL);
  await toggleHomeView(true);
}

/** Turns the main window, if it is open, to the home page. */
export async function pageToHomeCom(): Promise<void> {
  await ScreenManager.inst.getView<HomeView>(HomeView.URL)?.turnTo(Tab.Home);
}

/** The player cannot go on without it. */
async function openHomeView(): Promise<void> {
  await insistOn(load);
  const view = await ScreenManager.inst.open(HomeView);
  await resumeCombat();
  view.touchable = true;
}

/** Goes on with the battle that the server still holds open, before the player can begin another. */
async function resumeCombat(): Promise<void> {
  if (Leader.inst.combatId <= 0) return;
  const setUp = await fetchOpenBattle();
  if (setUp) CombatFlow.inst.loadCombat(setUp.CType, setUp.Data);
}
