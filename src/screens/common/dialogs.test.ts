/*
 * Drives the shared dialogs from the call that asks to the answer that comes back, with the screen
 * packages and tables loaded. Most tests start a question without awaiting it, run frames until
 * its window stands, then tap or close something and look at the result. Awaiting the question
 * first would hang, since it is answered through the window. The player's belongings are reset
 * before each test, and the expected limits and marks follow from them.
 */
import '../../kit/headless';
import { create } from '@bufbuild/protobuf';
import { beforeAll, beforeEach, describe, expect, test, vi } from 'vitest';
import { confirmExchangeItem, confirmRes, showDescTipsWnd } from '../../core/misc/dialogs';
import { ResType } from '../../core/player/res_type';
import { ResourceMgr } from '../../core/player/resource_mgr';
import { runFrames, settle } from '../../engine/testing';
import { BagMgr } from '../../equipment/bag/bag_mgr';
import type { Item } from '../../equipment/bag/item';
import { loadTables } from '../../equipment/equip/testing';
import { LayerHost } from '../../framework/layers';
import { ScreenManager } from '../../framework/screens';
import { testClock } from '../../framework/testing';
import { TipToaster } from '../../framework/tips';
import { touch } from '../../kit/input/touch';
import { Component } from '../../kit/objects/component';
import type { KitObject } from '../../kit/objects/object';
import { Root } from '../../kit/objects/root';
import { ItemDataSchema } from '../../messages/item_pb';
import { UI_confirmMultiRsPanel, UI_confirmRsPanel } from '../../screen_bindings/basic';
import { UI_desc_tips } from '../../screen_bindings/common';
import { BaseView } from '../base_view';
import { loadScreens } from '../testing';
import type { AlertPanel } from './alert_panel';
import type { ConfirmResWnd } from './confirm_res_wnd';
import type { DescTipsWnd } from './desc_tips_wnd';
import type { ExchangeItemWnd } from './exchange_item_wnd';

beforeAll(() => settle(loadScreens('basic', 'common', 'reward')));

beforeAll(() => loadTables());

// Each test starts with 1000 of CL0011 and 50 jade. The prices below are chosen around these two
// numbers.
beforeEach(async () => {
  await settle(ScreenManager.inst.closeAllExcept(''));
  BagMgr.inst.updateItem(create(ItemDataSchema, { Id: 'CL0011', Amount: 1000 }));
  ResourceMgr.inst.setResource(ResType.T_JADE, 50);
});

const press = (button: KitObject) => button.click();

/** The window that the call opens, when it stands. */
async function windowOf<T>(url: string): Promise<T> {
  // The call that asks returns no window, so it is looked up by its URL after half a second of
  // frames.
  await runFrames(testClock, 0.5);
  return ScreenManager.inst.getView(url) as T;
}

/**
 * The amount of 2 is what one purchase gives, so a count of 3 reads as x6 in the title.
 */
const target = (id: string) => ({
  id,
  name: '宝箱',
  amount: 2,
  isGem: false,
  isResource: false,
  getName: () => '宝箱',
  getDesc: () => '装着宝石',
});

describe('a price', () => {
  test.each([
    { cost: ResType.T_JADE, amount: 60, mark: true, price: '60', short: 1 },
    { cost: ResType.T_JADE, amount: 60, mark: false, price: '60', short: 0 },
    { cost: 'CL0011', amount: 1500, mark: true, price: '1,500', short: 1 },
    { cost: 'CL0011', amount: 0, mark: true, price: '免费', short: 0 },
    { cost: 'unknown', amount: 5, mark: true, price: '5', short: 0 },
  ])('of $amount x $cost reads $price', async ({ cost, amount, mark, price, short }) => {
    const answer = confirmRes('#cy买#n吗？', cost, amount, mark);
    const window = await windowOf<ConfirmResWnd>(UI_confirmRsPanel.URL);
    const { m_res, ctr_enough } = window.m_acceptBtn;
    // Jade at 60 is more than the 50 owned, yet it is marked only in the row that asks for it. An
    // unknown cost has no holding to compare with and stays unmarked.
    expect([m_res.text, ctr_enough.selectedIndex]).toEqual([price, short]);
    // The tap goes through hit testing and returns what it hit, so this also proves that nothing
    // covers the button.
    expect(touch.tap(window.m_acceptBtn)).toBe(window.m_acceptBtn);
    // Accepting gives true in the rows with a shortage too: the mark is no refusal.
    expect(await settle(answer)).toBe(true);
    expect(window.disposed).toBe(true);
  });

  // Each row ends the question in another way, and all must lead to a single false. In the second
  // row the accept button is clicked after the cancel button and must not change the answer. In
  // the last row the same window is asked anew, which refuses the first question.
  test.each<[string, (window: ConfirmResWnd) => unknown]>([
    ['cancelling', window => window.m_cancelBtn.click()],
    ['cancelling before accepting', ({ m_cancelBtn, m_acceptBtn }) => [m_cancelBtn, m_acceptBtn].map(press)],
    ['closing all windows', () => ScreenManager.inst.closeAllExcept('')],
    ['a view that opens', () => new BaseView().open()],
    ['a second question', () => confirmRes('再问', 0)],
  ])('is refused once by %s', async (_, close) => {
    const answers = vi.fn();
    void confirmRes('买吗？', ResType.T_JADE, 1).then(answers);
    close(await windowOf<ConfirmResWnd>(UI_confirmRsPanel.URL));
    await runFrames(testClock, 0.5);
    // Compares the whole list of calls, so a second answer would fail as well as a wrong one.
    expect(answers.mock.calls).toEqual([[false]]);
  });
});

describe('an exchange', () => {
  // The maximum is what can be paid, cut by the limit and by 100. 1000 / 300 gives 3; 1000 / 3
  // gives 333 and is cut to 100, or to 5 by a limit of 5. Jade at 10 gives 50 / 10 = 5, and the
  // gem box starts at that maximum. Jade at 60 gives 0, which is raised to 1.
  test.each([
    { what: 'as many as can be paid', id: 'a', cost: 'CL0011', price: 300, limit: -1, max: 3, count: 1 },
    { what: 'at most 100', id: 'a', cost: 'CL0011', price: 3, limit: 0, max: 100, count: 1 },
    { what: 'at most the limit', id: 'a', cost: 'CL0011', price: 3, limit: 5, max: 5, count: 1 },
    {
      what: 'all gem boxes at once',
      id: 'BX0002',
      cost: ResType.T_JADE,
      price: 10,
      limit: 0,
      max: 5,
      count: 5,
    },
    { what: 'one that is too dear', id: 'a', cost: ResType.T_JADE, price: 60, limit: 9, max: 1, count: 1 },
  ])('offers $what', async ({ id, cost, price, limit, max, count }) => {
    void confirmExchangeItem(target(id), cost, price, limit);
    const { m_slid, m_title, m_acceptBtn, ctr_status } = await windowOf<ExchangeItemWnd>(
      UI_confirmMultiRsPanel.URL,
    );
    expect([m_slid.min, m_slid.max, m_slid.value]).toEqual([1, max, count]);
    expect(m_title.text).toBe(`确定兑换 宝箱x${2 * count} 吗？\n\n装着宝石`);
    expect(ctr_status.selectedIndex).toBe(max > 1 ? 1 : 0);
    // Only the jade row at 60 cannot pay for a single one; the other rows start with a count that
    // is covered.
    expect(m_acceptBtn.ctr_enough.selectedIndex).toBe(price > 50 && cost === ResType.T_JADE ? 1 : 0);
  });

  test.each<[string, number, (window: ExchangeItemWnd) => unknown]>([
    ['accepted', 3, window => touch.tap(window.m_acceptBtn)],
    ['cancelled', 0, window => touch.tap(window.m_cancelBtn)],
    ['covered by a view', 0, () => new BaseView().open()],
  ])('%s buys %i', async (_, bought, end) => {
    const answer = confirmExchangeItem(target('a'), 'CL0011', 300, 0);
    const window = await windowOf<ExchangeItemWnd>(UI_confirmMultiRsPanel.URL);
    // The count starts at 1 and goes 2, 3, 3, 2, 3. The third tap has no effect because 1000 pays
    // for three at 300 each.
    for (const button of [
      window.m_addBtn,
      window.m_addBtn,
      window.m_addBtn,
      window.m_subBtn,
      window.m_addBtn,
    ])
      touch.tap(button);
    // Three at 300 each. Had the third tap counted beyond the maximum, the later ones would end at
    // 4 and 1,200.
    expect(window.m_acceptBtn.m_res.text).toBe('900');
    end(window);
    // Without the accept button the answer is 0, although the slider still stands at 3.
    expect(await settle(answer)).toBe(bought);
  });

  test('is judged by what the player owns when he accepts', async () => {
    const answer = confirmExchangeItem(target('a'), ResType.T_JADE, 60, 0);
    const window = await windowOf<ExchangeItemWnd>(UI_confirmMultiRsPanel.URL);
    // The window was opened with 50 jade, too little for one at 60. The button compares again when
    // it is tapped, so the new amount counts.
    ResourceMgr.inst.setResource(ResType.T_JADE, 60);
    touch.tap(window.m_acceptBtn);
    expect(await settle(answer)).toBe(1);
  });
});

describe('alerts and questions', () => {
  // Three requests are made at once, but one panel shows at a time; the next appears after the one
  // before is answered.
  test('stand one after another, also while views open, and each gets its own answer', async () => {
    const answers: unknown[] = [];
    void TipToaster.inst.alert('#cr维护#n', '知道了').then(() => answers.push('read'));
    void TipToaster.inst.confirm('一').then(yes => answers.push(yes));
    void TipToaster.inst.confirm('二', '好').then(yes => answers.push(yes));
    await runFrames(testClock, 0.5);
    const shown = () => LayerHost.inst.top as unknown as Component;
    // Finds the panel by its `getTitle` method among the children of the top layer. Once the queue
    // is empty there is none, and this gives undefined.
    const panel = () =>
      shown().children.find(child => child instanceof Component && 'getTitle' in child) as AlertPanel;
    expect([panel().getTitle().text, panel().getAcceptBtn().title]).toEqual(['#cr维护#n', '知道了']);
    // A window would be closed by this. The panel has to stay and keep its question.
    await new BaseView().open();
    touch.tap(panel().getAcceptBtn());
    await runFrames(testClock, 0.5);
    // This question was asked without a label for its button, so the default one shows.
    expect([panel().getTitle().text, panel().getAcceptBtn().title]).toEqual(['一', '确定']);
    touch.tap(panel().child('cancelBtn') as KitObject);
    await runFrames(testClock, 0.5);
    expect(panel().getTitle().text).toBe('二');
    touch.tap(panel().getAcceptBtn());
    await runFrames(testClock, 0.5);
    // The order shows that the answers came one by one, and the values that none went to a
    // neighbour: the alert was read, the first question refused, the second accepted.
    expect(answers).toEqual(['read', false, true]);
    expect(panel()).toBeUndefined();
  });

  test('tips float one below the other without stopping touches', async () => {
    TipToaster.inst.tip('一');
    TipToaster.inst.tip('二');
    await runFrames(testClock, 0.4);
    // Taken once and read again after the tips are gone, so the last check relies on this being
    // the layer's own list and not a copy.
    const tips = (LayerHost.inst.top as unknown as Component).children;
    expect(tips).toHaveLength(2);
    expect(tips[0].y).toBeLessThan(tips[1].y);
    // The tip must not be what the touch hits, or it would block the controls beneath.
    expect(touch.tap(tips[0])).not.toBe(tips[0]);
    await runFrames(testClock, 3);
    expect(tips).toHaveLength(0);
  });
});

describe('an explanation', () => {
  // Its lower edge lies at 100 + 20 = 120, the height at which the popup is expected.
  const anchor = () => {
    const object = Root.inst.addChild(new Component());
    object.setSize(50, 20);
    object.setPosition(10, 100);
    return object;
  };

  // The first text is no id and appears unchanged, "0" is not looked up either, and an item
  // becomes its coloured name above its description.
  test.each([
    ['12级解锁', '12级解锁'],
    ['0', '0'],
    [{ name: '图纸', desc: '一箱宝石' } as Item, '#cy图纸#n\n一箱宝石'],
  ])('of %s stands below what it explains until a touch beside it', async (what, text) => {
    const window = (await settle(showDescTipsWnd(what, anchor()))) as DescTipsWnd;
    expect([window.m_text.text, window.y]).toEqual([text, 120]);
    // Near the lower left corner, away from both the anchor and the popup below it.
    touch.begin(1, 5, 790);
    touch.end(1);
    await runFrames(testClock, 0.5);
    expect(ScreenManager.inst.getView(UI_desc_tips.URL)).toBeNull();
  });

  test('of stamina counts down until the back key closes it', async () => {
    const window = (await settle(showDescTipsWnd(ResType.T_JL, anchor()))) as DescTipsWnd;
    const before = window.m_text.text;
    // Just over the 1000 milliseconds of the timer, so the text has been written anew once.
    await runFrames(testClock, 1.1);
    expect(window.m_text.text).not.toBe(before);
    // True means that a screen has taken the key for itself.
    expect(ScreenManager.inst.handleBackKey()).toBe(true);
    await runFrames(testClock, 0.5);
    expect(window.disposed).toBe(true);
  });
});
