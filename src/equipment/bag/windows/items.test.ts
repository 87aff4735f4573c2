/*
 * Tests the item window and the reward choice against a game entered once for the whole file. The
 * bag is shared, so the order of the tests matters: the boxes are used up in the first group, and
 * one choice item is spent in the second. Before each test the other windows are closed and the
 * tips are read afresh. The later reward tests put a fixed set of three rewards in place of the
 * table.
 */
import '../../../testing';
import { beforeAll, beforeEach, describe, expect, test, vi } from 'vitest';
import { refusal } from '../../../core/misc/outcome';
import { ResType } from '../../../core/player/res_type';
import { HomeView } from '../../../features/home/home_view';
import { Deferred } from '../../../framework/async';
import { ScreenManager } from '../../../framework/screens';
import { TipToaster } from '../../../framework/tips';
import { GemMgr } from '../../../gems_crafting/gem/gem_mgr';
import type { Button } from '../../../kit/controls/button';
import { MessageID } from '../../../messages/message_id_pb';
import { GemHandler } from '../../../modes/reward/handlers/gem_handlers';
import { RewardCenter } from '../../../modes/reward/reward_center';
import { ended, enterGame, readTips, refuseNext, screenOf, takeErrors, waitFor } from '../../../testing';
import { BagMgr } from '../bag_mgr';
import { Item } from '../item';
import { ItemInfoWnd } from './item_info_wnd';
import { RewardSelectWnd } from './reward_select_wnd';

const [BOX, CHOICE] = ['BX0001', 'ZX0001'];
/**
 * An item that is not in the bag is replaced by a new `Item`, so that its amount can still be
 * read.
 */
const item = (id: string) => BagMgr.inst.getItem(id) ?? new Item(id);
let tips: string[];

beforeAll(() => enterGame({ commands: [`additem ${BOX} 2`, `additem ${CHOICE} 5`] }));

beforeEach(async () => {
  await ended(ScreenManager.inst.closeAllExcept(HomeView.URL));
  tips = readTips();
});

type Args = Parameters<ItemInfoWnd['open']>;

async function inform(...args: Args): Promise<ItemInfoWnd> {
  await ended(ScreenManager.inst.open(ItemInfoWnd, ...args));
  return screenOf(ItemInfoWnd);
}

describe('item information', () => {
  // The arguments are functions because this table is built before `beforeAll` has entered the
  // game, when the bag cannot be asked yet. `usable` holds the button's visibility and then the
  // page of `ctr_useable`.
  test.each<{ what: string; args: () => Args; amount: string; usable: unknown[] }>([
    { what: 'an own item', args: () => [item(BOX), 0, '', true], amount: '拥有：2', usable: [true, 1] },
    { what: 'the item of a reward', args: () => [item(BOX)], amount: '拥有：2', usable: [true, 0] },
    { what: 'a resource', args: () => [ResType.T_GOLD], amount: '拥有：1,000', usable: [false, 0] },
    { what: 'a picture', args: () => ['', 0, '一件', false, '装备', 3], amount: '', usable: [false, 0] },
  ])('shows $what', async ({ args, amount, usable }) => {
    const window = await inform(...args());
    expect(window.m_amount.text).toBe(amount);
    expect([window.m_btn_seton.visible, window.ctr_useable.selectedIndex]).toEqual(usable);
  });

  test('uses one item for a press, and only what is owned; the last one leaves the bag', async () => {
    const window = await inform(item(BOX), 0, '', true);
    const use = vi.spyOn(BagMgr.inst, 'useItem');
    // Two clicks in a row must cost one box, so the two boxes go 2, 1, 0 over the two rounds.
    for (const left of [1, 0]) {
      window.m_btn_seton.click();
      window.m_btn_seton.click();
      // Waits for the calls that the spy has recorded so far, so the amount is read after the
      // answers.
      await ended(Promise.all(use.mock.results.map(({ value }) => value)));
      expect(window.m_amount.text).toBe(`拥有：${left}`);
    }
    // With nothing left, the window itself refuses and shows its tip at once, so there is no
    // answer to wait for.
    window.m_btn_seton.click();
    expect(tips.at(-1)).toBe('未拥有');
    expect(BagMgr.inst.getCollectedItems().map(({ id }) => id)).toEqual([CHOICE]);
  });
});

describe('choosing rewards', () => {
  // Gives the places of the selected cells, counted from 1. The children need not stand in the
  // order of the list, hence the sorting.
  const chosen = ({ m_list }: RewardSelectWnd) =>
    m_list.children
      .flatMap(cell => ((cell as Button).controller('button')?.selectedIndex ? m_list.indexOf(cell) + 1 : []))
      .sort();

  /** A box, a mage's staff and a gem; the table's third entry is hidden. */
  async function choose(count: number, ...places: number[]): Promise<RewardSelectWnd> {
    const center = RewardCenter.inst;
    const rewards = center.rewardList2RewardItems(
      [`item:${BOX}:1`, 'spequip:10405_1_5:1', 'gem:101:1'],
      false,
      false,
    );
    // The table indices are 1, 2 and 4, so the gem's place in the list, 3, differs from its index
    // in the table.
    for (const [index, reward] of rewards.entries()) reward.tableIndex = [1, 2, 4][index];
    // The window gets these rewards for its next look into the table, whatever the name `table`
    // would yield.
    vi.spyOn(center, 'rewardTbl2RewardItem').mockReturnValueOnce(rewards);
    // Makes the gem among the rewards count as owned, which is what leads to the question when it
    // is chosen.
    const owned = rewards.flatMap(({ handler }) => (handler instanceof GemHandler ? handler.gem : []));
    vi.spyOn(GemMgr.inst, 'getAllGem').mockReturnValue(owned);
    await ended(ScreenManager.inst.open(RewardSelectWnd, CHOICE, 'table', count));
    const window = await screenOf(RewardSelectWnd);
    // Places count from 1 and cells from 0.
    for (const place of places) window.m_list.cellAt(place - 1)?.click();
    return window;
  }

  test('gives what was chosen, and closes both windows', async () => {
    const info = await inform(item(CHOICE), 0, '', true);
    info.m_btn_seton.click();
    const window = await screenOf(RewardSelectWnd);
    // Takes the second reward of the real table. One of the five choice items is spent and one
    // `BX0004` arrives.
    window.m_list.cellAt(1)?.click();
    window.m_btn_confirm.click();
    await waitFor(() => window.disposed && info.disposed);
    expect([item(CHOICE).amount, item('BX0004').amount]).toEqual([4, 1]);
  });

  test('lets go of the oldest, or of the one that is touched again', async () => {
    const window = await choose(2, 1, 2, 3);
    // Two may be chosen, so the third click pushes out place 1.
    expect(chosen(window)).toEqual([2, 3]);
    // Cell 2 is place 3, which is selected already, so this click deselects it. One choice of two
    // is left, and confirming brings the tip.
    window.m_list.cellAt(2)?.click();
    window.m_btn_confirm.click();
    expect([chosen(window), tips]).toEqual([[2], ['请选择2个奖励']]);
  });

  test('refuses equipment of other careers, and goes on after a failure', async () => {
    // Place 2 is the staff, which belongs to another career than the player's.
    const window = await choose(1, 2);
    window.m_btn_confirm.click();
    await ended(Promise.resolve());
    expect(tips).toEqual(['不能选择非本职业装备！']);
    window.m_list.cellAt(0)?.click();
    // Makes the server refuse the use. The window must survive that with its choice intact, and
    // the one logged error is taken away here.
    refuseNext(MessageID.C2S_USE_ITEM, 1);
    window.m_btn_confirm.click();
    await waitFor(() => tips.includes('使用失败'));
    expect([chosen(window), takeErrors().length]).toEqual([[1], 1]);
  });

  test.each([true, false])(
    'asks before it takes an owned gem, and names its place in the table: %s',
    async yes => {
      const ask = vi.spyOn(TipToaster.inst, 'confirm').mockResolvedValue(yes);
      // The use is answered with a refusal, so nothing is spent, and its tip shows that the
      // confirmed path has run to its end.
      const use = vi.spyOn(BagMgr.inst, 'useItem').mockClear().mockResolvedValueOnce(refusal('使用失败'));
      const window = await choose(1, 3);
      window.m_btn_confirm.click();
      // Agreement is complete when a tip appears; a no is complete when the question was asked and
      // the choice is cleared.
      await waitFor(() => (yes ? tips.length > 0 : ask.mock.calls.length > 0 && chosen(window).length === 0));
      // The last argument is the table index 4, not the place 3. After a no there must be no call.
      expect(use.mock.calls).toEqual(yes ? [[CHOICE, 1, [4]]] : []);
    },
  );

  test('uses nothing when it was closed behind its question', async () => {
    // Holds the question open, so that the window can be closed before the answer comes.
    const answer = new Deferred<boolean>();
    vi.spyOn(TipToaster.inst, 'confirm').mockReturnValue(answer.promise);
    // Drops calls that earlier tests may have left on the spy, which would spoil the final check.
    const use = vi.spyOn(BagMgr.inst, 'useItem').mockClear();
    const window = await choose(1, 3);
    window.m_btn_confirm.click();
    await ended(ScreenManager.inst.closeView(window));
    // The yes arrives after the window is gone and must not spend the item.
    answer.resolve(true);
    await ended(answer.promise);
    expect(use).not.toHaveBeenCalled();
  });
});
