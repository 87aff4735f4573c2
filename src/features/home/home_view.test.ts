import '../../kit/headless';
import { afterEach, beforeAll, beforeEach, describe, expect, test, vi } from 'vitest';
import { CombatFlow } from '../../battle/combat_flow';
import { useTables } from '../../core/config/testing';
import { ENDED } from '../../core/network/calls';
import * as rpc from '../../core/network/rpc';
import { runFrames, settle } from '../../engine/testing';
import { Deferred } from '../../framework/async';
import { ScreenManager } from '../../framework/screens';
import { testClock } from '../../framework/testing';
import { Leader } from '../../hero/role/leader';
import type { Button } from '../../kit/controls/button';
import { touch } from '../../kit/input/touch';
import { Component } from '../../kit/objects/component';
import { SoundMgr } from '../../screens/audio/sound_mgr';
import * as hint from '../../screens/hint';
import { loadScreens } from '../../screens/testing';
import { readTips } from '../../testing/watching';
import * as notice from '../notice';
import { toggleHomeView } from './home_mgr';
import { homePageKinds } from './home_page_kinds';
import { type HomePage, Tab } from './home_pages';
import { HomeView } from './home_view';

class Page extends Component implements HomePage {
  /**
   * Counts how often the page came into view.
   */
  focused = 0;
  init(): void {}
  onFocus(): void {
    this.focused++;
  }
}

/** All pages that were built, by tab. */
const built: [Tab, Page][] = [];
/** The answers of the network that are still to come, by tab. */
let loads: Partial<Record<Tab, Deferred<boolean>>> = {};
let tips: string[] = [];

/** A page that takes as long as the test wants. */
function offerPage(tab: Tab): void {
  vi.spyOn(homePageKinds[tab], 'load').mockImplementation(() => {
    const load = new Deferred<boolean>();
    // A repeated load replaces the earlier one, so `answer` settles the latest.
    loads[tab] = load;
    return load.promise;
  });
  vi.spyOn(homePageKinds[tab], 'create').mockImplementation(() => {
    const page = new Page();
    // Entries stand in the order in which loads were answered, not in which tabs were tapped.
    built.push([tab, page]);
    return page;
  });
}

function view(): HomeView {
  return ScreenManager.inst.getView<HomeView>(HomeView.URL) as HomeView;
}

function tap(tab: Tab): void {
  // In the order of `Tab`, so the tab's number is the index. Tab.Battle has no button of its own.
  const buttons: Button[] = [view().m_chk1, view().m_chk2, view().m_chk3, view().m_chk4, view().m_chk5];
  touch.tap(buttons[tab]);
}

async function answer(tab: Tab, success = true): Promise<void> {
  // Does nothing for a tab that has not asked to load; the frames afterwards let the waiting code
  // go on.
  loads[tab]?.resolve(success);
  await runFrames(testClock, 0.1);
}

/**
 * Pages that are built but overtaken stay hidden, and so do not count.
 */
const shownPages = () => built.filter(([, page]) => !page.hidden && !page.disposed).map(([tab]) => tab);

beforeAll(async () => {
  globalThis.support = { nativeSound: false, record: false, topMargin: 60, bottomMargin: 0 };
  await settle(loadScreens('basic', 'common', 'home', 'help'));
  hint.init();
  notice.init();
  useTables();
});

beforeEach(async () => {
  built.length = 0;
  loads = {};
  tips = readTips();
  for (const tab of [Tab.Home, Tab.Role, Tab.Trainer]) offerPage(tab);
  // Not awaited, because the load of the home page is answered only below.
  void toggleHomeView(true);
  await runFrames(testClock, 0.2);
  await answer(Tab.Home);
});

afterEach(async () => {
  await settle(ScreenManager.inst.closeAllExcept(''));
  // Drops the passed stages and the open battle that a test may have set.
  Leader.resetInst();
});

describe('the tabs', () => {
  test('show the page that was chosen last, however late the others come', async () => {
    tap(Tab.Role);
    tap(Tab.Trainer);
    tap(Tab.Role);
    // The trainer page is built now, but the later tap on Role has overtaken it, so Home stays in
    // view.
    await answer(Tab.Trainer);
    expect(shownPages()).toEqual([Tab.Home]);
    await answer(Tab.Role);
    expect(shownPages()).toEqual([Tab.Role]);

    tap(Tab.Trainer);
    // No answer is needed: the page was built above and only has to be shown.
    await runFrames(testClock, 0.1);
    expect(shownPages()).toEqual([Tab.Trainer]);
    // Role was tapped twice, yet built and focused once.
    expect(built.map(([tab, page]) => [tab, page.focused])).toEqual([
      [Tab.Home, 1],
      [Tab.Trainer, 1],
      [Tab.Role, 1],
    ]);
  });

  test('go back when a page cannot be had, and try again with the next tap', async () => {
    tap(Tab.Role);
    await answer(Tab.Role, false);
    expect(tips).toEqual(['加载失败，请检查网络']);
    expect(view().ctr_page.selectedIndex).toBe(Tab.Home);
    expect(shownPages()).toEqual([Tab.Home]);
    // The failed page was forgotten, so this tap loads anew and gets a fresh answer.
    tap(Tab.Role);
    await answer(Tab.Role);
    expect(shownPages()).toEqual([Tab.Role]);
  });
});

describe('a battle', () => {
  // Runs after the outer setup, when the main window is already open.
  beforeEach(() => offerPage(Tab.Battle));

  test('takes the place of the home page, and goes on behind the others', async () => {
    view().onCombatStart();
    await answer(Tab.Battle);
    expect(shownPages()).toEqual([Tab.Battle]);
    const battle = built.at(-1)?.[1];
    tap(Tab.Role);
    await answer(Tab.Role, false);
    // The battle stands in the place of the home page, so a failed change goes back to the Home
    // tab.
    expect(view().ctr_page.selectedIndex).toBe(Tab.Home);
    tap(Tab.Role);
    await answer(Tab.Role);
    expect(shownPages()).toEqual([Tab.Role]);

    const silence = vi.spyOn(SoundMgr.inst, 'stopBgMusic');
    view().onCombatEnd();
    expect(silence).toHaveBeenCalled();
    await runFrames(testClock, 0.1);
    // The battle ended behind the Role page. Its own page is kept until Home comes into view,
    // which is when HomePages drops it.
    expect([shownPages(), battle?.disposed]).toEqual([[Tab.Role], false]);
    // The same home page as at the start: it was only hidden during the battle.
    expect(await view().turnTo(Tab.Home)).toBe(built[0][1]);
    expect([shownPages(), battle?.disposed]).toEqual([[Tab.Home], true]);
  });

  test('gets a page of its own, also when it begins in the frame in which the last one ends', async () => {
    view().onCombatStart();
    await answer(Tab.Battle);
    const first = built.at(-1)?.[1];
    view().onCombatEnd();
    // No frame runs between end and start, so the new battle must not be given the page of the old
    // one.
    view().onCombatStart();
    await answer(Tab.Battle);
    expect([shownPages(), first?.disposed]).toEqual([[Tab.Battle], true]);
  });

  test('whose page did not load is tried again by a tap on its tab', async () => {
    view().onCombatStart();
    await answer(Tab.Battle, false);
    expect(shownPages()).toEqual([Tab.Home]);
    // While a battle runs, the Home tab stands for the battle page, so this tap loads that one
    // again.
    tap(Tab.Home);
    await answer(Tab.Battle);
    expect(shownPages()).toEqual([Tab.Battle]);
  });

  test('that the server holds open goes on before the player can touch anything, also after a lost answer', async () => {
    // The window from the setup has to go, because only the first showing of a new one resumes a
    // battle.
    await settle(ScreenManager.inst.closeAllExcept(''));
    const reply = { CType: 2, Data: new Uint8Array([7]), CombatId: 5 };
    // The first call ends without a reply and the later ones succeed, so the battle is found only
    // if the request is repeated.
    vi.spyOn(rpc, 'rpcCall')
      .mockResolvedValueOnce({ errcode: ENDED, reply: null, payload: null })
      .mockResolvedValue({ errcode: 0, reply, payload: null });
    const loadCombat = vi.spyOn(CombatFlow.inst, 'loadCombat');
    // Notes in `succ` whether the window was still untouchable at the moment of the call.
    loadCombat.mockImplementation(() => ({ succ: !view().touchable, reason: '' }));
    // Anything above 0 means that a battle is open; otherwise nothing would be fetched.
    Leader.inst.combatId = 5;
    void toggleHomeView(true);
    await runFrames(testClock, 0.2);
    await answer(Tab.Home);
    expect(loadCombat.mock.calls).toEqual([[2, reply.Data]]);
    expect(loadCombat).toHaveReturnedWith({ succ: true, reason: '' });
    expect(view().touchable).toBe(true);
  });
});

test('a tab opens by itself with the stage of its function', () => {
  const tab = view().m_chk1;
  // One stage short of the fifth: the tab names the stage it needs and cannot be touched.
  Leader.inst.stage.maxPassedStageId = 4;
  expect([tab.title, tab.touchable]).toEqual(['5关解锁', false]);
  Leader.inst.stage.maxPassedStageId = 5;
  expect([tab.title, tab.touchable]).toEqual(['商团', true]);
});

test('the page lies between the tabs and a top bar that reaches below the notch', () => {
  const [[, page]] = built;
  // The page starts at 70 and is 664 high, so it ends at 734 and leaves the lowest 66 of 800 to
  // the tabs.
  expect([page.y, page.height]).toEqual([40 + 30, 800 - 66 - 40 - 30]);
});

test('a main window closed while a page loads keeps nothing of it', async () => {
  tap(Tab.Role);
  await settle(ScreenManager.inst.closeAllExcept(''));
  // The load succeeds after the window has closed, so the page is still created, but finds no
  // place and is disposed.
  await answer(Tab.Role);
  expect(built.every(([, page]) => page.disposed)).toBe(true);
});
