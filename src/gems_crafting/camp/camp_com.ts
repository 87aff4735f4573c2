/*
 * Leads the player from the camp page to the building screens. A door in the page's list and a row
 * of the buildings table belong together by index alone, so the press handler and the lock display
 * both use the door's position to find the row. The lock display follows the hero's highest passed
 * stage, while a press asks UnlockMgr afresh.
 */
import type { HomePage } from '../../features/home/home_pages';
import { UnlockFuncId } from '../../features/home/unlock_func_id';
import { UnlockMgr } from '../../features/home/unlock_mgr';
import { ModelBinding, observes } from '../../framework/binding';
import { type Screen, type ScreenClass, ScreenManager } from '../../framework/screens';
import { Leader } from '../../hero/role/leader';
import { Component } from '../../kit/objects/component';
import { build } from '../../kit/packages/binding';
import { StageMgr } from '../../modes/stage/stage_mgr';
import { UI_camp_com } from '../../screen_bindings/home';
import type { RedHintCom } from '../../screens/hint/red_hint_com';
import { setOwnPage, setOwnText } from '../../screens/own_members';
import { onPress } from '../../screens/press';
import { ArtisanView } from './artisan/artisan_view';
import { CampMgr } from './camp_mgr';
import { IllustratedView } from './collection/illustrated_view';
import { DepositView } from './depot/deposit_view';
import { EnchanterView } from './enchanter/enchanter_view';
import { TavernView } from './tavern/tavern_view';

interface Building {
  /**
   * A function, so the class is read when the door is pressed and not while this module loads.
   */
  readonly view: () => ScreenClass<Screen & { open(): Promise<unknown> }>;
  /** It looks locked until this function opens. */
  readonly func?: UnlockFuncId;
  /** And lets the player in all the same. */
  readonly alwaysOpens?: boolean;
}

/** In the order of the page's list. */
const buildings: readonly Building[] = [
  { view: () => TavernView },
  { view: () => DepositView, func: UnlockFuncId.DEPOT, alwaysOpens: true },
  { view: () => EnchanterView, func: UnlockFuncId.ENCHANTER },
  { view: () => ArtisanView, func: UnlockFuncId.ARTISAN },
  { view: () => IllustratedView },
];

async function enter({ view, func, alwaysOpens }: Building): Promise<void> {
  // A row without func opens at once, and alwaysOpens skips the unlock check, so the depot opens
  // even while its door looks locked.
  if (!func || alwaysOpens || UnlockMgr.inst.checkUnlock(func, true)) await ScreenManager.inst.open(view());
}

/** The camp page of the main window: each building leads to its screen. */
export class CampCom extends UI_camp_com implements HomePage {
  static override create(): CampCom {
    return build(CampCom.URL, CampCom);
  }

  init(): void {
    const { doors } = this;
    for (const [index, door] of doors.entries()) onPress(door, () => enter(buildings[index]));
    // The first door has to stay the tavern's, because it carries the hints of CampMgr.
    doors[0].child<RedHintCom>('red_hint')?.addHintTypes(CampMgr.inst.hintTypes);
    ModelBinding.bind(this, Leader.inst.stage);
  }

  private get doors(): Component[] {
    // Children that are not components are dropped before the indexes are given out. There must be
    // no more doors than rows in buildings, since showLocks reads a row for each door.
    return this.m_func_list.children.filter(child => child instanceof Component);
  }

  @observes(() => StageMgr, 'maxPassedStageId')
  protected showLocks(): void {
    for (const [index, door] of this.doors.entries()) {
      const { func } = buildings[index];
      // Page 1 is the open look, which a row without func gets at any stage.
      setOwnPage(door, 'lock', !func || UnlockMgr.inst.checkUnlock(func) ? 1 : 0);
      if (func) setOwnText(door, '_opens', UnlockMgr.inst.getUnlockHint(func));
    }
  }
}
