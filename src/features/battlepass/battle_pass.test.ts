/*
 * Runs the battle pass screens against a test world. The game is entered once, and the tests share
 * its world, view and pass, so each starts from what the one before has left: the third, for
 * example, counts on the tier that the second buys. They have to run in the written order. The
 * later ones also move the clock, first past the end of the season and then through hours without
 * frames.
 */
import '../../testing';
import { create } from '@bufbuild/protobuf';
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import type { World } from '../../../server/testing/world';
import { ENDED } from '../../core/network/calls';
import { ResType } from '../../core/player/res_type';
import { runFrames } from '../../engine/testing';
import { ScreenManager } from '../../framework/screens';
import { testClock } from '../../framework/testing';
import { TipToaster } from '../../framework/tips';
import { BpLevelDataSchema } from '../../messages/battlepass_pb';
import { MessageID } from '../../messages/message_id_pb';
import { RewardView } from '../../modes/reward/results/reward_view';
import type { RewardItemCom } from '../../modes/reward/reward_item_com';
import { closeRewards } from '../../modes/reward/testing';
import { DescTipsWnd } from '../../screens/common/desc_tips_wnd';
import { HintMgr } from '../../screens/hint/hint_mgr';
import { HintType } from '../../screens/hint/hint_type';
import { ended, enterGame, give, owned, readTips, refuseNext, screenOf, waitFor } from '../../testing';
import { homeButtonKinds } from '../home/home_buttons';
import { BattlePassMgr } from './battle_pass_mgr';
import { BattlePassView } from './battle_pass_view';
import { BpRwdStatus } from './bp_level_data';
import type { LevelItemCom } from './level_item_com';
import { PayConfirmWnd } from './pay_confirm_wnd';

const { UNFINISHED, UNLOCKED, REWARDED, LOCKED } = BpRwdStatus;
let world: World;
let view: BattlePassView;
let pass: BattlePassMgr;

/**
 * Levels count from 1 and the array from 0, so level 1 reads levels[0]. The statuses come in the
 * order free, advanced, collector.
 */
const statusOf = (level: number) => pass.jade.levels[level - 1].map(({ status }) => status);
/**
 * Raises the level on the client alone, by the same call that a level push makes; the world is not
 * told.
 */
const reach = (Level: number) => pass.updateLevelInfo(create(BpLevelDataSchema, { Level }));

function rowOf(level: number): LevelItemCom {
  // The list is virtual, so the row is scrolled into view before its cell is asked for.
  view.m_jade_com.m_list.scrollToItem(level - 1);
  return view.m_jade_com.m_list.cellAt(level - 1) as LevelItemCom;
}

beforeAll(async () => {
  world = await enterGame({ commands: ['pass 20', 'addres 106 350'] });
  // The next fetch of the pass is refused, yet the level must still arrive. Updates are dropped
  // until a fetch has succeeded, so the wait for a level above 0 ends only after a later fetch has
  // been answered.
  refuseNext(MessageID.C2S_FETCH_BATTLE_PASS, ENDED);
  void homeButtonKinds.btn_battlepass.open();
  view = await screenOf(BattlePassView);
  pass = BattlePassMgr.inst;
  await waitFor(() => pass.level > 0);
});
afterEach(() => vi.restoreAllMocks());

test('a reached level is claimed by a tap; one that lies ahead says why not', async () => {
  const tips = readTips();
  const next = pass.level + 1;
  expect([statusOf(1), statusOf(next)]).toEqual([
    [UNLOCKED, LOCKED, LOCKED],
    [UNFINISHED, LOCKED, LOCKED],
  ]);
  // Only the free tier is owned at this point, so each track is expected to hint one waiting
  // reward for each reached level.
  const { HtBattlePassGoldRwd, HtBattlePassJadeRwd } = HintType;
  const waiting = [HtBattlePassGoldRwd, HtBattlePassJadeRwd].map(type => HintMgr.inst.getHint(type));
  expect(waiting).toEqual([pass.level, pass.level]);
  // A tap on a waiting reward clicks its row, and the row is then tapped once more; level 1 must
  // still end as claimed, and level 2 as untouched.
  rowOf(1).m_item1.click();
  rowOf(1).click();
  await closeRewards();
  expect([statusOf(1)[0], statusOf(2)[0]]).toEqual([REWARDED, UNLOCKED]);

  rowOf(next).click();
  expect(tips).toEqual(['战令等级不足']);
  // A missing tier is decided before the level is looked at, so the advanced reward of a level
  // ahead speaks of the tier and not of the level.
  rowOf(next).m_item2.click();
  expect((await screenOf(DescTipsWnd)).m_text.text).toContain('激活高级战令后解锁');
  await ended(ScreenManager.inst.close(DescTipsWnd.URL));
});

test('a bought tier opens the levels that are reached', async () => {
  await give('addres 200 300');
  view.m_jade_com.m_btn_300.click();
  const offer = await screenOf(PayConfirmWnd);
  expect((offer.m_list_item.cellAt(0) as RewardItemCom).item?.amount).toBe(300);
  offer.m_btn_pay.click();
  await waitFor(() => offer.disposed);
  // Level 1 was claimed while only its free tier was owned, so the advanced reward waits now. The
  // gold track keeps its own tiers and stays locked.
  expect(statusOf(1)).toEqual([REWARDED, UNLOCKED, LOCKED]);
  expect(pass.gold.levels[0][1].status).toBe(LOCKED);
});

test('a level that is reached while the rewards of all others are shown is not lost', async () => {
  const { level } = pass;
  view.m_btn_all.click();
  await screenOf(RewardView);
  // The claim has marked its levels before the window opened. Were they marked after it closed,
  // level + 1 would be unlocked by then and be recorded as claimed without its rewards having been
  // given.
  reach(level + 1);
  await closeRewards();
  expect([statusOf(level), statusOf(level + 1)]).toEqual([
    [REWARDED, REWARDED, LOCKED],
    [UNLOCKED, UNLOCKED, LOCKED],
  ]);
});

test('the season can be reset when the diamond track is finished', async () => {
  vi.spyOn(TipToaster.inst, 'confirm').mockResolvedValue(true);
  await give('addres 106 9000');
  // The last level alone does not allow a reset, because rewards of the jade track still wait.
  expect(view.ctr_reset.selectedIndex).toBe(0);
  view.m_btn_all.click();
  await closeRewards();
  // The gold track still has a free reward waiting at each level, and that does not hinder the
  // reset.
  expect([view.ctr_reset.selectedIndex, pass.gold.canRewardCnt]).toEqual([1, pass.maxLevel]);
  view.m_btn_reset.click();
  await waitFor(() => pass.jade.resetCnt === 1);
  // A reset takes the level back but leaves the bought tier owned, hence UNFINISHED and not LOCKED
  // for the advanced reward.
  expect([view.ctr_reset.selectedIndex, statusOf(1)]).toEqual([0, [UNFINISHED, UNFINISHED, LOCKED]]);
});

test('an offer that has outlived its season buys nothing of the next one', async () => {
  const tips = readTips();
  await give('addres 200 1000');
  view.m_jade_com.m_btn_980.click();
  const offer = await screenOf(PayConfirmWnd);
  // 28 days pass between the opening of the offer and the press, so the window still holds the old
  // season's number.
  world.pass(28 * 86_400);
  offer.m_btn_pay.click();
  await waitFor(() => tips.includes('本期战令已结束，请重新选择') && offer.disposed);
  // All 1000 coupons are left, and the advanced tier of the last season is locked again.
  expect([owned(ResType.T_COUPON), statusOf(1)]).toEqual([1000, [UNFINISHED, LOCKED, LOCKED]]);
});

test('the season runs on while no frames do, and while the device sleeps, and its clock with it', async () => {
  const before = pass.restTime ?? 0;
  await runFrames(testClock, 3600, 3600);
  // A precision of -1 accepts a difference of less than 5 seconds.
  expect(before - (pass.restTime ?? 0)).toBeCloseTo(3600, -1);
  world.pass(7200);
  // The 3600 seconds from before and these 7200 make 10,800.
  await waitFor(() => before - (pass.restTime ?? 0) >= 10_800);
});
