/*
 * Checks rewards from text to window inside a running test game. The first group reads reward
 * strings and messages into items, the second follows single cells through costs, pooling and
 * taps, and the third drives whole result windows with a test clock. Small builders make the
 * messages, and errors that a test expects are collected with `takeErrors` and counted.
 */
import '../../testing';
import { create, type MessageInitShape, toBinary } from '@bufbuild/protobuf';
import { afterEach, beforeAll, describe, expect, test, vi } from 'vitest';
import { ResType } from '../../core/player/res_type';
import { runFrames } from '../../engine/testing';
import { BagMgr } from '../../equipment/bag/bag_mgr';
import { textColors } from '../../framework/geometry';
import { ScreenManager } from '../../framework/screens';
import { testClock } from '../../framework/testing';
import { TipToaster } from '../../framework/tips';
import { List } from '../../kit/lists/list';
import { EquipSchema } from '../../messages/equip_pb';
import { ItemUseCntInfoSchema } from '../../messages/item_pb';
import { type RewardListItemSchema, RewardListSchema } from '../../messages/reward_pb';
import { UI_desc_tips, UI_item_info } from '../../screen_bindings/common';
import { UI_equip_info, UI_rune_info_wnd } from '../../screen_bindings/equip';
import { UI_gem_item_info } from '../../screen_bindings/gem';
import { ended, enterGame, give, readTips, screenOf, takeErrors, waitFor } from '../../testing';
import { rewardsIn } from '../testing';
import { RewardView } from './results/reward_view';
import { StageRewardView } from './results/stage_reward_view';
import { RewardCenter } from './reward_center';
import { RewardItemCom } from './reward_item_com';
import { checkCosts, fillCostList } from './reward_lists';

type Entry = MessageInitShape<typeof RewardListItemSchema>;

const listOf = (...Rewards: Entry[]) => create(RewardListSchema, { Rewards });
/**
 * `more` is spread first, so it can add fields such as `Bonus` but cannot replace the type, the id
 * or the amount.
 */
const resource = (kind: ResType, amount: number, more?: Entry): Entry => ({
  ...more,
  Type: 'resource',
  Id: `${kind}`,
  Amount: BigInt(amount),
});
/**
 * A piece carries its own serialised `Equip` message. Pieces with different `Id` share the config
 * 10701 and are still separate things.
 */
const piece = (Id: number, TransRewards: Entry[] = []): Entry => {
  const Data = toBinary(EquipSchema, create(EquipSchema, { Id, ConfigId: 10701, Level: 1, Rare: 2 }));
  return { Type: 'equip', Id: '10701', Amount: 1n, Data, TransRewards };
};
const read = (text: string, multiplier?: number) => RewardCenter.inst.str2RewardItem(text, multiplier);

// The game is entered once for all tests here, not anew before each.
beforeAll(() => enterGame());
// Also undoes a spy whose test fails before its own `mockRestore`.
afterEach(() => vi.restoreAllMocks());

describe('reading', () => {
  // `toMatchObject` compares just the listed properties. Gold's priority of 6,020,001 contains the
  // 20,001 that `ResHandler` adds for rarity 2 and kind 1, and the random rows show the change of
  // rarity for the cell, from 5 to 6 and from 6 to 9.
  test.each([
    ['resource:1:3000', { amount: 3000, priority: 6_020_001, ownAmount: 1000, key: 'resource#1' }],
    ['item:CL0011:5:note', { amount: 5, isItem: true, ownAmount: 0, args: { ext: 'note' } }],
    ['buff:svip:7200', { amount: 1, name: '特权卡(2.0小时)', rare: 4 }],
    ['gem:101:1', { name: '随机效果', isGem: true, canMerge: false }],
    ['spequip:10701_5_3:1', { rare: 3, isEquip: true, priority: 0 }],
    ['sp_gem:101_2001:1', { isGem: true, handler: { gem: { affixs: [expect.anything()] } } }],
    ['affbook:1001_5:1', { rare: 6, name: expect.stringMatching(/·随机$/) }],
    ['randomEquip:4:1', { rare: 4, priority: 40_000 }],
    ['randomAffbook:5:1', { rare: 6, canMerge: false }],
    ['randomServitor:6:1', { rare: 9, name: '使魔' }],
  ])('"%s"', (text, item) => expect(read(text)).toMatchObject(item));

  test('an amount is cut to a whole number before and after its multiplier', () => {
    // 12.9 is cut to 12. `13x` is read as 13, and 13 times 1.5 is 19.5, which is cut to 19.
    expect([read('resource:1:12.9')?.amount, read('resource:1:13x', 1.5)?.amount]).toEqual([12, 19]);
  });

  // Among the causes are a missing amount, an amount without digits, and ids that a handler's
  // constructor refuses, such as resource 77.
  test.each([
    'resource:1',
    'resource:1:x',
    'lgdgem:1:1',
    'resource:77:1',
    'item:none:1',
    'gem:7:1',
    'equip:10701:1',
    'affbook:1001:1',
  ])('"%s" is logged and left out', text => {
    // The good entry after the bad one has to survive: one failure must not cost the player the
    // rest of the list.
    expect(RewardCenter.inst.rewardList2RewardItems([text, 'resource:2:1'])).toMatchObject([{ id: '2' }]);
    expect(takeErrors()).toHaveLength(1);
  });

  test('equal rewards are summed without a change to the given ones; pieces and cards of other lengths are not', () => {
    // Gold comes twice, to be summed with its bonus, and luck is there because `ResHandler` marks
    // it as hidden: it is missing from the merged result.
    const list = listOf(
      resource(ResType.T_GOLD, 100, { Bonus: 10n }),
      resource(ResType.T_LUCK, 1),
      piece(1),
      piece(2),
      resource(ResType.T_GOLD, 50, { Bonus: 5n }),
    );
    const given = RewardCenter.inst.rewardList2RewardItems(list, false, false);
    // The length is part of a card's key, so the two of 3600 seconds become one entry of 2 and the
    // one of 7200 stays apart.
    const cards = ['buff:vip:3600', 'buff:vip:7200', 'buff:vip:3600'];
    const merged = RewardCenter.inst.rewardList2RewardItems([...given, ...cards], true);
    // Gold adds up to 100 + 50 with a bonus of 10 + 5. The order counts too: gold was given first
    // and comes out last.
    expect(merged.map(({ type, amount, bonus }) => `${type} ${amount}+${bonus}`)).toEqual([
      'equip 1+0',
      'equip 1+0',
      'buff 2+0',
      'buff 1+0',
      'resource 150+15',
    ]);
    // Merging has to sum into a copy, or the first gold item would now say 150.
    expect(given[0].amount).toBe(100);
  });

  // Of 10 uses, 3 leave 7 to go, while 9 leave 1, which is worded as this very time.
  test.each([
    [3, '还有7次必出'],
    [9, '本次必出'],
  ])('a box that has been opened %i of 10 times says "%s"', (UseCnt, promise) => {
    BagMgr.inst.updateItemUseInfo(create(ItemUseCntInfoSchema, { Id: 'BX0004', UseCnt, BonusCnt: 10 }));
    expect(read('item:BX0004:1')?.getDesc()).toContain(promise);
  });
});

describe('a cell', () => {
  test('follows the holding as a cost, and comes back clean from its pool', async () => {
    const tips = readTips();
    const list = new List();
    // Costs may be given as split parts or as one string, and both forms are mixed here.
    const costs = [['item', 'CL0001', '5'], 'resource:1:10'];
    fillCostList(list, costs);
    // Taken once, before the holding changes, so the checks below show that the same cell updates
    // itself.
    const [cell] = list.children.filter(child => child instanceof RewardItemCom);
    await give('additem CL0001 3');
    // 3 of the 5 needed: the holding turns red and the check fails. Two more make it exactly 5,
    // which is enough.
    expect([cell.m_cost.text, cell.m_amount.color, checkCosts(costs)]).toEqual(['3', textColors.red, false]);
    expect(tips.at(-1)).toBe('强化石数量不足');
    await give('additem CL0001 2');
    expect([cell.m_cost.text, cell.m_amount.color, checkCosts(costs)]).toEqual(['5', textColors.white, true]);

    // Leaves the cell with a click handler, a pending appearance and a grey look, so that emptying
    // the list has something to clean up.
    const chosen = vi.fn();
    cell.enableOnClick(true, chosen);
    cell.appearAfter(100);
    cell.grayed = true;
    list.itemCount = 0;
    // Neither a change of the holding nor a click may reach the cell once it has left the list.
    await give('additem CL0001 1');
    cell.click();
    expect(cell).toMatchObject({ item: null, grayed: false, alpha: 1, ctr_mode: { selectedIndex: 0 } });
    expect(chosen).not.toHaveBeenCalled();
  });

  test.each([
    ['resource:1:5', UI_item_info.URL],
    ['randomGem:3:1', UI_item_info.URL],
    ['spequip:10701_5_3:1', UI_equip_info.URL],
    ['gem:101:1', UI_gem_item_info.URL],
    ['affbook:1001_5:1', UI_rune_info_wnd.URL],
    ['buff:vip:3600', UI_desc_tips.URL],
  ])('explains "%s" when it is tapped', async (reward, url) => {
    const cell = RewardItemCom.create('small');
    cell.fillReward(reward);
    cell.click();
    await waitFor(() => ScreenManager.inst.getView(url)?.isShow());
    // Each case closes its window, so that the next one does not find it still open.
    await ended(ScreenManager.inst.close(url));
  });
});

describe('a result window', () => {
  test('shows what it knows, closes by itself, and gives way to the next', async () => {
    // The `mount` entry is expected to fail and be logged once, while the jade beside it is still
    // shown.
    const first = RewardCenter.inst.showGetRewardWnd(
      listOf({ Type: 'mount', Id: '1', Amount: 1n }, resource(ResType.T_JADE, 3)),
    );
    expect(rewardsIn((await screenOf(RewardView)).m_list_item)).toEqual(['resource:2:3']);
    expect(takeErrors()).toHaveLength(1);
    // Asked for while the first window is still up, so it has to wait for its turn. An empty list
    // still gets a window.
    const second = RewardCenter.inst.showGetRewardWnd([]);
    await ended(first);
    const view = await screenOf(RewardView);
    // The count-down starts at 15, and 14 steps of the clock leave 1.
    await runFrames(testClock, 14);
    expect(view.m_tips.text).toBe('1秒后自动返回');
    // While a question is open, each tick below 15 starts the count-down again, so the text is
    // back at 15 after three more steps.
    const asking = vi.spyOn(TipToaster.inst, 'isAsking', 'get').mockReturnValue(true);
    await runFrames(testClock, 3);
    expect(view.m_tips.text).toBe('15秒后自动返回');
    // Without this the count-down would keep starting anew, and the window would not close by
    // itself.
    asking.mockRestore();
    await ended(second);
  });

  test('that is confirmed during its fanfare shows what was dismantled, and then ends', async () => {
    const tips = readTips();
    const parts = [resource(ResType.T_GOLD, 7), resource(ResType.T_GEM_ENG, 8), resource(ResType.T_JADE, 9)];
    // `presentRun` drops experience from the main list but not from the extra one, so the 50 is
    // missing below and the 10 is shown.
    const rewards = listOf(piece(1, parts), resource(ResType.T_EXP, 50), resource(ResType.T_MOP_TICKET, 1));
    const shown = RewardCenter.inst.showMopRewardWnd(rewards, listOf(resource(ResType.T_EXP, 10)));
    const view = await waitFor(() => ScreenManager.inst.getView<StageRewardView>(StageRewardView.URL));
    expect([rewardsIn(view.m_list_reward), rewardsIn(view.m_list_vip)]).toEqual([
      ['equip:10701:1', 'resource:117:1'],
      ['resource:100:10'],
    ]);
    // Clicked twice on purpose: the second click must not repeat the dismantling or its tip.
    view.m_btn_confirm.click();
    view.m_btn_confirm.click();
    // The list starts with two cells. The piece gives way to its three parts, which makes four, in
    // the place where the piece was.
    await waitFor(() => view.m_list_reward.itemCount > 2);
    expect(rewardsIn(view.m_list_reward)).toEqual([
      'resource:1:7',
      'resource:105:8',
      'resource:2:9',
      'resource:117:1',
    ]);
    await ended(shown);
    // The whole list of tips is compared, so a dismantling tip shown twice would fail here.
    expect(tips).toEqual(['#cy霜岚徽章#n额外奖励', '部分装备已自动分解！']);
  });
});
