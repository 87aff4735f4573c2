/*
 * Plays the camp's screens against a test server: tavern, exploration, depot, enchanter and
 * collection book. One world, one home view and one row of doors serve the whole run, and
 * progress, money, pieces and daily counts carry over from test to test. The order therefore
 * matters, and several expected numbers rest on what earlier tests did. Each test collects its own
 * tips and ends back at home.
 */
import '../../testing';
import { create } from '@bufbuild/protobuf';
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import type { World } from '../../../server/testing/world';
import { Data } from '../../core/config/data';
import { rpcCall } from '../../core/network/rpc';
import { ResType } from '../../core/player/res_type';
import { EquipMgr } from '../../equipment/equip/equip_mgr';
import { Tab } from '../../features/home/home_pages';
import { HomeView } from '../../features/home/home_view';
import { ScreenManager } from '../../framework/screens';
import { testClock } from '../../framework/testing';
import { TipToaster } from '../../framework/tips';
import { Leader } from '../../hero/role/leader';
import type { Component } from '../../kit/objects/component';
import { CampDataSchema, CampTaskSchema, OfflineBonusSchema } from '../../messages/camp_pb';
import { MessageID } from '../../messages/message_id_pb';
import { RewardView } from '../../modes/reward/results/reward_view';
import { FuncResConfirmWnd } from '../../screens/common/func_res_confirm_wnd';
import { HintMgr } from '../../screens/hint/hint_mgr';
import { HintType } from '../../screens/hint/hint_type';
import { ended, enterGame, give, owned, readTips, screenOf, takeErrors, waitFor } from '../../testing';
import { amountsIn, cellsOf, goHome, pause, putRewardsAway, tipAfter } from '../testing';
import type { CampCom } from './camp_com';
import { CampMgr } from './camp_mgr';
import { IllustratedView } from './collection/illustrated_view';
import { DepositView } from './depot/deposit_view';
import { EnchanterView } from './enchanter/enchanter_view';
import { ExploreUpgradeWnd } from './explore/explore_upgrade_wnd';
import { ExploreView } from './explore/explore_view';
import { Task, TaskSt } from './tavern/task';
import type { TavenTaskCom } from './tavern/taven_task_com';
import { TavernView } from './tavern/tavern_view';

/**
 * In seconds, the unit of world.pass and of the exploration's counters.
 */
const HOUR = 3600;
const { T_GOLD: GOLD, T_JADE: JADE, T_JL: STAMINA, T_GEM_ENG: ENERGY } = ResType;
let world: World;
let tips: string[];
let home: HomeView;
let doors: Component[];

beforeAll(async () => {
  // Two pieces are given and one is moved to the depot, so bag and depot each start with one.
  world = await enterGame({
    commands: ['pass 10', 'addequip 5101 1 1', 'addequip 5101 1 1'],
    async play(client) {
      const { Equips } = await client.call(MessageID.C2S_FETCH_ROLE_EQUIP);
      await client.call(MessageID.C2S_PUT_EQ_TO_POOL, { EqId: Equips[0].Id });
    },
  });
  home = await screenOf(HomeView);
  doors = cellsOf(((await ended(home.turnTo(Tab.Camp))) as CampCom).m_func_list);
});

beforeEach(() => {
  tips = readTips();
});

afterEach(goHome);

/**
 * Gives undefined for a button without a dot, so an expected false also proves that the dot
 * exists.
 */
const hasDot = (button: Component) => button.child('red_hint')?.visible;

async function explore(): Promise<ExploreView> {
  // The promise of open isn't awaited; the helper waits for the screen itself to appear.
  void ScreenManager.inst.open(ExploreView);
  return screenOf(ExploreView);
}

test('the craftsmen open with their stages', async () => {
  // Read anew on each call, since the doors change while the test runs.
  const locks = () => doors.map(door => door.controller('lock')?.selectedIndex);
  // 1 is open and 0 is locked. Passing stage 12 opens the third door, while the fourth still waits
  // for stage 15.
  expect(locks()).toEqual([1, 1, 0, 0, 1]);
  expect(await tipAfter(tips, doors[3])).toBe('通过第15关开启');
  await give('pass 12');
  expect(locks()).toEqual([1, 1, 1, 0, 1]);
});

// Against Max 3 and RwdMax 1, a count of 4 is still just finished, and a reward already taken
// outweighs a count of 0. Only the finished state has a dot.
test.each([
  [{ Cnt: 2, RwdCnt: 0 }, TaskSt.UNFINISHED, 0],
  [{ Cnt: 4, RwdCnt: 0 }, TaskSt.FINISHED, 1],
  [{ Cnt: 0, RwdCnt: 1 }, TaskSt.REWARDED, 0],
])('a task of 3 steps with %o has the state %i', (progress, state, dot) => {
  const task = new Task(99);
  task.update(create(CampTaskSchema, { ...progress, Max: 3, RwdMax: 1 }));
  expect([task.st, HintMgr.inst.getHint(task.hintType), task.desc]).toEqual([state, dot, '']);
});

test('the tavern gives its gift once, pays a finished task, and has a dot only while something waits', async () => {
  expect([hasDot(home.m_chk5), hasDot(doors[0])]).toEqual([true, true]);
  doors[0].click();
  const page = (await screenOf(TavernView)).m_com;
  const stamina = owned(STAMINA);
  // The second press comes before the first has been answered, and must not pay another 10.
  page.m_btn_tl.click();
  page.m_btn_tl.click();
  await putRewardsAway();
  expect(owned(STAMINA) - stamina).toBe(10);
  // Twelve hours, or a little less if the clock has moved on since the gift.
  expect(page.m_time.text).toMatch(/^下次领取：1(2:00:00|1:59:\d\d)$/);
  expect([hasDot(home.m_chk5), hasDot(doors[0])]).toEqual([false, false]);
  expect(await tipAfter(tips, page.m_btn_tl)).toBe('今日已领取');
  expect(await tipAfter(tips, page.m_btn_daily)).toBe('还没完成悬赏任务');

  const cell = cellsOf<TavenTaskCom>(page.m_task_list)[2];
  expect(await tipAfter(tips, cell.m_btn_reward)).toBe('未完成委托');
  await give('addres 1 600', 'additem CL0001 6', 'addequip 10701 1 3');
  const piece = await waitFor(() => EquipMgr.inst.getRoleEquips()[0]);
  // Each upgrade counts one step, so three of them fill the task.
  for (let step = 0; step < 3; step++) await ended(EquipMgr.inst.upgradeEquip(piece));
  expect([hasDot(home.m_chk5), hasDot(cell.m_btn_reward), cell.m_pro.value]).toEqual([true, true, 3]);
  const jade = owned(JADE);
  cell.m_btn_reward.click();
  await putRewardsAway();
  // The dot on the home tab goes too, as neither gift nor task is waiting any more.
  expect([owned(JADE) - jade, cell.ctr_daily.selectedIndex, hasDot(home.m_chk5)]).toEqual([20, 2, false]);
});

// With 2 of 3 rewards taken the button asks the server, which refuses; with 3 of 3, or a state of
// 2, the client answers by itself. The last column stands for the dot as well as for the request.
test.each([
  [{ XsSt: 1, XsRwdCnt: 2 }, '操作失败', true],
  [{ XsSt: 1, XsRwdCnt: 3 }, '今日已领取完所有悬赏奖励', false],
  [{ XsSt: 2, XsRwdCnt: 3 }, '今日已领取', false],
])('the bounty with %o answers %s', async (state, tip, asksServer) => {
  doors[0].click();
  const page = (await screenOf(TavernView)).m_com;
  // The server knows that no keystone has been spent.
  CampMgr.inst.update(create(CampDataSchema, { ...state, XsCumuCnt: 20, XsCumuMax: 20, XsRwdMaxCnt: 3 }));
  expect(page.m_xs_desc.text).toBe(`每消耗20个钥石（每日3次，已领取${state.XsRwdCnt}次）`);
  expect([hasDot(page.m_btn_daily), await tipAfter(tips, page.m_btn_daily)]).toEqual([asksServer, tip]);
  // The refused request logs one error, which is taken out here; the local answers must log none.
  expect(takeErrors()).toHaveLength(asksServer ? 1 : 0);
});

test('the exploration counts on by the clock, has its dot from one hour, and stops at its cap', async () => {
  // A manager of its own keeps this short cap away from the one that the screens use.
  const camp = new CampMgr();
  const dot = () => HintMgr.inst.getHint(HintType.HtOfflineBonus);
  // One second short of an hour: 3599 with a cap of 3605. A second later it reads 3600 and the dot
  // appears; nine more would make 3609, but it stops at 3605.
  camp.updateOfflineBonus(create(OfflineBonusSchema, { Sec: HOUR - 1, MaxSec: HOUR + 5, Level: 1 }));
  expect(dot()).toBe(0);
  await pause(1000);
  expect([camp.exploreSec, dot()]).toEqual([HOUR, 1]);
  // Out of sight the game gets no frames.
  testClock.advance(9000);
  await pause(1);
  expect([camp.exploreSec, camp.isExploring]).toEqual([HOUR + 5, false]);
});

test('after hours in which the device slept, and its clock with it, the exploration pays the whole hours that it shows, and keeps the rest', async () => {
  const view = await explore();
  expect(await tipAfter(tips, view.m_btn_get)).toBe('探险奖励需至少累积1小时');
  // Two and a half hours count as two whole ones, worth 1200 gold and 40 energy.
  world.pass(2.5 * HOUR);
  await waitFor(() => CampMgr.inst.exploredHours);
  expect(CampMgr.inst.exploredHours).toBe(2);
  expect(amountsIn(view.m_list_reward)).toMatchObject({ [GOLD]: 1200, [ENERGY]: 40 });

  const [gold, energy] = [owned(GOLD), owned(ENERGY)];
  // Pressed twice, paid once.
  view.m_btn_get.click();
  view.m_btn_get.click();
  await putRewardsAway();
  expect([owned(GOLD) - gold, owned(ENERGY) - energy, view.disposed]).toEqual([1200, 40, true]);
  expect(HintMgr.inst.getHint(HintType.HtOfflineBonus)).toBe(0);
  // The half hour beyond the two paid ones must survive the claim, though it is too short for a
  // dot.
  expect(CampMgr.inst.exploreSec).toBeGreaterThanOrEqual(HOUR / 2);
});

// Both rows run on the same day, so the second starts from the 2 that the first left and ends at
// 1.
test.each([
  ['tells', 2],
  ['does not tell', 1],
])('a payout for jade counts once when the server %s the new count', async (told, left) => {
  // Swallows the server's count once, so the client has to count this purchase itself.
  if (told !== 'tells') vi.spyOn(Leader.inst, 'updateBuyInfo').mockImplementationOnce(() => {});
  await give('addres 2 50');
  const view = await explore();
  const jade = owned(JADE);
  view.m_btn_acc.click();
  await putRewardsAway();
  // The jade spent is compared with the price written on the button.
  expect([`${jade - owned(JADE)}`, view.m_buy_cnt.text]).toEqual([
    view.m_btn_acc.m_res.text,
    `今日剩余：${left}/3`,
  ]);
});

test('an advert pays once, and then has to cool down', async () => {
  const view = await explore();
  const gold = owned(GOLD);
  view.m_btn_advert.click();
  await putRewardsAway();
  expect([owned(GOLD) - gold, view.m_btn_advert.m_count.text]).toEqual([1200, '今日剩余：4/5']);
  expect(await tipAfter(tips, view.m_btn_advert)).toBe('广告还在冷却中');
});

test('who can raise the party is asked to before he claims', async () => {
  world.pass(HOUR);
  // Logging in again fetches the hour that has passed on the server.
  await ended(Leader.inst.onRelogin());
  await give('addres 1 5000');
  const view = await explore();
  // Gold alone isn't enough; the dot comes only with the item.
  expect(hasDot(view.m_btn_level)).toBe(false);
  await give('additem CL0011 1');
  expect(hasDot(view.m_btn_level)).toBe(true);

  // Answers the question with yes, so the press leads to the upgrade window and not to the claim.
  vi.spyOn(TipToaster.inst, 'confirm').mockResolvedValueOnce(true);
  view.m_btn_get.click();
  const wnd = await screenOf(ExploreUpgradeWnd);
  // The upgrade doubles the gold from 600 to 1200, which the view behind must show afterwards too.
  expect([amountsIn(wnd.m_list_now)[GOLD], amountsIn(wnd.m_list_new)[GOLD]]).toEqual([600, 1200]);
  expect(await tipAfter(tips, wnd.m_acceptBtn)).toBe('升级成功！当前探险等级2');
  expect([amountsIn(view.m_list_reward)[GOLD], hasDot(view.m_btn_level)]).toEqual([1200, false]);

  // The highest level, told when the answer has come already.
  CampMgr.inst.exploreLevel = Data.offline_explore_config.keys.length;
  await waitFor(() => wnd.disposed);
  // Set back to the level that was really bought, for the tests that follow.
  CampMgr.inst.exploreLevel = 2;
});

test('a payout whose rewards are put away after midnight is none of the new day', async () => {
  const nextDay = async () => {
    // A new day is recognised by the purchases being back at 3.
    world.pass(24 * HOUR);
    await waitFor(() => Leader.inst.restBuyOffBonusCnt === 3);
  };
  // The jade tests have used up purchases, so this one begins with a fresh day.
  await nextDay();
  await give('addres 2 50');
  const view = await explore();
  view.m_btn_acc.click();
  await screenOf(RewardView);
  // Midnight passes while the rewards are still on screen. Putting them away must not take one
  // from the new day's three.
  await nextDay();
  await putRewardsAway();
  expect(view.m_buy_cnt.text).toBe('今日剩余：3/3');
});

test('the depot follows what is stored, and grows for its price', async () => {
  doors[1].click();
  const view = await screenOf(DepositView);
  // The bag holds the piece left from the start and the one that the tavern test added; the depot
  // holds the piece stored at the start.
  await waitFor(() => view.m_list_equip.itemCount === 2 && view.m_list_depot.itemCount === 1);
  const [stored] = EquipMgr.inst.getPublicEquipIds().flatMap(id => EquipMgr.inst.getEquip(id) ?? []);
  await ended(EquipMgr.inst.withdrawEquip(stored));
  expect([view.m_amount.text, view.m_hint.visible]).toEqual(['0/20', true]);
  await ended(EquipMgr.inst.depositEquip(EquipMgr.inst.getRoleEquips()[0]));
  await pause();
  // One piece came out and one went in, so the counts are 1 and 2 again, and the hint for an empty
  // depot is gone.
  expect([view.m_list_depot.itemCount, view.m_list_equip.itemCount, view.m_hint.visible]).toEqual([
    1,
    2,
    false,
  ]);

  await give('addres 1 2000');
  const gold = owned(GOLD);
  view.m_btn_add.click();
  const question = await screenOf(FuncResConfirmWnd);
  // Read from the question before it is accepted, to be compared with the gold that is really
  // taken.
  const price = amountsIn(question.m_list_cost)[GOLD];
  expect(await tipAfter(tips, question.m_acceptBtn)).toBe('扩充成功！当前仓库容量为：40');
  expect([gold - owned(GOLD), view.m_amount.text]).toEqual([price, '1/40']);
});

test('the main window stays away while the enchanter comes and goes above the depot', async () => {
  doors[1].click();
  await screenOf(DepositView);
  await ended(ScreenManager.inst.open(EnchanterView));
  await ended(ScreenManager.inst.close(EnchanterView.URL));
  // Closing the enchanter uncovers the depot, which still covers the home window.
  expect(home.hidden).toBe(true);
});

test('the collection book lists by position what the career can find', async () => {
  doors[4].click();
  const view = await screenOf(IllustratedView);
  const all = view.m_list_equip.itemCount;
  expect(view.m_pro.text).toBe(`已激活：0/${all}`);
  let byPosition = 0;
  // Page 0 shows everything, so the sum starts at page 1 and has to come to the same total.
  for (let page = 1; page < view.ctr_type.pageCount; page++) {
    view.ctr_type.selectedIndex = page;
    byPosition += view.m_list_equip.itemCount;
  }
  expect([all > 0, byPosition]).toEqual([true, all]);
});

// Last, since its battles fill the bag.
test('the bounty pays what it shows for the keystones that battles have cost', async () => {
  doors[0].click();
  const page = (await screenOf(TavernView)).m_com;
  // Twenty battles fill the 20 keystones that one bounty asks for.
  for (let battle = 0; battle < 20; battle++) {
    await ended(rpcCall(MessageID.C2S_START_STAGE_COMBAT, { StageId: 1 }));
    // Ten seconds go by on the server between the start and the end of a battle.
    world.pass(10);
    await ended(
      rpcCall(MessageID.C2S_END_STAGE_COMBAT, { StageId: 1, CalcArg: { Range: 1, IsWin: true, Dps: 20 } }),
    );
  }
  expect([hasDot(doors[0]), hasDot(page.m_btn_daily)]).toEqual([true, true]);
  const jade = owned(JADE);
  page.m_btn_daily.click();
  await putRewardsAway();
  // The payment matches the reward list, the progress starts again from 0, and one of the day's
  // three bounties is used.
  expect([owned(JADE) - jade, hasDot(page.m_btn_daily), page.m_daily_pro.value, page.m_xs_desc.text]).toEqual(
    [amountsIn(page.m_list_reward)[JADE], false, 0, '每消耗20个钥石（每日3次，已领取1次）'],
  );
});
