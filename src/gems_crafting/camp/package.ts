/*
 * Gathers what the camp area needs before its screens can open and puts it behind one loader. That
 * loader is given the camp package with its bindings, the register function and the runes' own
 * load, and load() runs it. Registration has three parts: whole windows go to registerView,
 * components that sit inside windows go to the factory under their URL, and the pools of list
 * cells are initialised.
 */
import { areaLoader, registerView } from '../../core/res/screens';
import { factory } from '../../kit/packages/factory';
import { bindUI } from '../../screen_bindings/camp';
import { load as loadRunes } from '../affbook';
import { ArtisanView } from './artisan/artisan_view';
import { ForgeCom } from './artisan/forge_com';
import { forgeItemComPool } from './artisan/forge_item_com';
import { ForgeLevelUpWnd } from './artisan/forge_level_up_wnd';
import { HardenCom } from './artisan/harden_com';
import { RefitCom } from './artisan/refit_com';
import { refitItemComPool } from './artisan/refit_item_com';
import { RefitSplitWnd } from './artisan/refit_split_wnd';
import { IllustratedView } from './collection/illustrated_view';
import { DepositView } from './depot/deposit_view';
import { EnchanterView } from './enchanter/enchanter_view';
import { LevelupCom } from './enchanter/levelup_com';
import { MagicCom } from './enchanter/magic_com';
import { RefineAffixCom, refineAffixComPool } from './enchanter/refine_affix_com';
import { RefineCom } from './enchanter/refine_com';
import { RefinePoolWnd } from './enchanter/refine_pool_wnd';
import { RefineShopCom } from './enchanter/refine_shop_com';
import { ExploreUpgradeWnd } from './explore/explore_upgrade_wnd';
import { ExploreView } from './explore/explore_view';
import { TavenTaskCom } from './tavern/taven_task_com';
import { TavernView } from './tavern/tavern_view';

function register(): void {
  registerView(TavernView);
  registerView(ExploreView);
  registerView(ExploreUpgradeWnd);
  registerView(ArtisanView);
  registerView(ForgeLevelUpWnd);
  registerView(RefitSplitWnd);
  registerView(EnchanterView);
  registerView(RefinePoolWnd);
  registerView(DepositView);
  registerView(IllustratedView);
  const pages = [ForgeCom, HardenCom, RefitCom, LevelupCom, RefineCom, MagicCom, RefineShopCom];
  // These are parts of a screen rather than windows to open, so each class is tied to the address
  // of its component instead. A new page or cell class needs its entry here, or the factory is not
  // told which class belongs to that URL.
  for (const component of [...pages, RefineAffixCom, TavenTaskCom])
    factory.register(component.URL, component);
  for (const pool of [forgeItemComPool, refitItemComPool, refineAffixComPool]) pool.init();
}

// The runes bring the equipment, the gems and the rewards, whose cells the camp shows.
const loader = areaLoader([['camp', bindUI]], register, [() => loadRunes()]);

/** Brings the screens of the camp and of the exploration. */
export function load(): Promise<boolean> {
  return loader.run();
}
