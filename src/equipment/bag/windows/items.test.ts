import '../../../kit/headless';
import { beforeAll, beforeEach, describe, expect, test, vi } from 'vitest';
import { ResType } from '../../../core/player/res_type';
import { ResourceMgr } from '../../../core/player/resource_mgr';
import { runFrames, settle } from '../../../engine/testing';
import { ScreenManager } from '../../../framework/screens';
import { testClock } from '../../../framework/testing';
import { TipToaster } from '../../../framework/tips';
import type { Button } from '../../../kit/controls/button';
import { touch } from '../../../kit/input/touch';
import { UI_item_info, UI_reward_select_wnd } from '../../../screen_bindings/common';
import { loadScreens, TestItem } from '../testing';
import type { ItemInfoWnd } from './item_info_wnd';
import { outside, type RewardItem } from './outside';
import type { RewardSelectWnd } from './reward_select_wnd';

beforeAll(() => settle(loadScreens('basic', 'common', 'reward')));

const box = new TestItem('BX1', '宝箱');
const useItem = vi.fn(async (_id: string, _amount: number, _picks?: number[]) => true);
const tip = vi.fn();

beforeEach(async () => {
  await settle(ScreenManager.inst.closeAllExcept(''));
  vi.clearAllMocks();
  TipToaster.inst.tip = tip;
  box.amount = 12;
  outside.bagMgr = { getItem: id => (id === 'BX1' ? box : null), useItem };
});

describe('item information', () => {
  test.each([
    {
      what: 'an item of the bag',
      args: [box, 12, '', true],
      name: '宝箱',
      amount: '拥有：12',
      usable: [true, 1],
    },
    {
      what: 'the item of a reward',
      args: [box, 0, '', false],
      name: '宝箱',
      amount: '拥有：12',
      usable: [true, 0],
    },
    { what: 'a resource', args: [ResType.T_GOLD], name: '', amount: '拥有：5,000', usable: [false, 0] },
    {
      what: 'a picture',
      args: ['', 0, '一件', false, '装备', 3],
      name: '装备',
      amount: '',
      usable: [false, 0],
    },
  ])('shows $what', async ({ args, name, amount, usable }) => {
    ResourceMgr.inst.setResource(ResType.T_GOLD, 5000);
    const window = (await settle(ScreenManager.inst.open(UI_item_info.URL, ...args))) as ItemInfoWnd;
    expect([window.m_name.text, window.m_amount.text]).toEqual([name, amount]);
    expect([window.m_btn_seton.visible, window.ctr_useable.selectedIndex]).toEqual(usable);
  });

  test('uses one item for a press, and only what is owned', async () => {
    const own = (await settle(ScreenManager.inst.open(UI_item_info.URL, box, 12, '', true))) as ItemInfoWnd;
    touch.tap(own.m_btn_seton);
    touch.tap(own.m_btn_seton);
    expect(useItem.mock.calls).toEqual([['BX1', 1]]);
    box.amount = 11;
    expect(own.m_amount.text).toBe('拥有：11');
    box.amount = 0;
    expect(own.ctr_useable.selectedIndex).toBe(0);

    const other = (await settle(ScreenManager.inst.open(UI_item_info.URL, box))) as ItemInfoWnd;
    touch.tap(other.m_btn_seton);
    expect([useItem.mock.calls.length, tip.mock.lastCall]).toEqual([1, ['未拥有']]);
  });
});

describe('choosing rewards', () => {
  /** The third entry of the table is hidden. */
  const rewards = [
    reward('药水', 1),
    reward('剑', 2, { getEq: () => ({ isCareerFit: () => false }) }),
    reward('宝石', 4, { gem: { configId: 101, getAffixId: () => 7 } }),
    reward('别的宝石', 5, { gem: { configId: 101, getAffixId: () => 8 } }),
  ];

  function reward(name: string, tableIndex: number, handler: RewardItem['handler'] = {}): RewardItem {
    const isEquip = handler.getEq !== undefined;
    const words = { name, getName: () => name, getDesc: () => '' };
    return { id: name, amount: 1, rare: 1, isEquip, tableIndex, handler, ...words };
  }

  async function choose(count: number, ...places: number[]): Promise<RewardSelectWnd> {
    const window = (await settle(
      ScreenManager.inst.open(UI_reward_select_wnd.URL, 'BX1', 'table', count),
    )) as RewardSelectWnd;
    for (const place of places) touch.tap(window.m_list.cellAt(place - 1) as Button);
    return window;
  }

  const chosen = ({ m_list }: RewardSelectWnd) =>
    rewards.flatMap((_, index) =>
      (m_list.cellAt(index) as Button).controller('button')?.selectedIndex ? index + 1 : [],
    );

  beforeEach(async () => {
    outside.gemMgr = { getAllGem: () => [{ configId: 101, getAffixId: () => 7 }] };
    outside.rewards = {
      load: async () => true,
      smallRewardItemComPool: { getObject: () => null, returnObject: () => {} },
      rewardTbl2RewardItem: () => rewards,
      fillRewardItemCom: () => {},
    };
    await settle(ScreenManager.inst.open(UI_item_info.URL, box, 12, '', true));
  });

  test('lets go of the oldest, or of the one that is touched again', async () => {
    const window = await choose(2, 1, 2, 4);
    expect(chosen(window)).toEqual([2, 4]);
    touch.tap(window.m_list.cellAt(3) as Button);
    expect(chosen(window)).toEqual([2]);
    touch.tap(window.m_btn_confirm);
    expect([tip.mock.lastCall, useItem.mock.calls]).toEqual([['请选择2个奖励'], []]);
  });

  test('sends the places in the table and closes both windows', async () => {
    touch.tap((await choose(2, 4, 1)).m_btn_confirm);
    await runFrames(testClock, 0.5);
    expect(useItem.mock.calls).toEqual([['BX1', 1, [5, 1]]]);
    expect([UI_reward_select_wnd, UI_item_info].map(({ URL }) => ScreenManager.inst.getView(URL))).toEqual([
      null,
      null,
    ]);
  });

  test('refuses equipment of other careers, and goes on after a failure', async () => {
    const window = await choose(1, 2);
    touch.tap(window.m_btn_confirm);
    await runFrames(testClock, 0.05);
    expect(tip.mock.lastCall).toEqual(['不能选择非本职业装备！']);
    touch.tap(window.m_list.cellAt(0) as Button);
    useItem.mockResolvedValueOnce(false);
    touch.tap(window.m_btn_confirm);
    await runFrames(testClock, 0.1);
    expect([tip.mock.lastCall, chosen(window)]).toEqual([['使用失败'], [1]]);
  });

  test.each([true, false])('asks before it takes a gem that is owned already: %s', async accepted => {
    const ask = vi.spyOn(TipToaster.inst, 'confirm').mockResolvedValue(accepted);
    const window = await choose(1, 3);
    expect(
      [2, 3].map(index => (window.m_list.cellAt(index) as Button).controller('onwer')?.selectedIndex),
    ).toEqual([1, 0]);
    touch.tap(window.m_btn_confirm);
    await runFrames(testClock, 0.05);
    expect([ask.mock.calls.length, useItem.mock.calls.length]).toEqual([1, accepted ? 1 : 0]);
    if (!accepted) expect(chosen(window)).toEqual([]);
  });
});
