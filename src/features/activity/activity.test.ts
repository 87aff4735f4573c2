/*
 * Drives the activity windows in an entered game, after one test of a bare Activity. The other
 * tests share one open view with its group page and activity page, looked up once at the start.
 * They depend on their order: rewards are claimed and an exchange is made, then activity 2 ends,
 * and finally activity 1 gets a new brief. Spies are restored after each test, but the state of
 * the game is carried on.
 */
import '../../testing';
import { create } from '@bufbuild/protobuf';
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { rpcCall } from '../../core/network/rpc';
import { BagMgr } from '../../equipment/bag/bag_mgr';
import { TipToaster } from '../../framework/tips';
import {
  ActBriefListSchema,
  ActBriefSchema,
  ActDataSchema,
  ActItemSchema,
  ActItemStatus,
  ActStatus,
} from '../../messages/activity_pb';
import { MessageID } from '../../messages/message_id_pb';
import { closeRewards } from '../../modes/reward/testing';
import { HintMgr } from '../../screens/hint/hint_mgr';
import { answerWith, ended, enterGame, give, readTips, screenOf, waitFor } from '../../testing';
import { homeButtonKinds } from '../home/home_buttons';
import type { ActGroupCom } from './act_group_com';
import { Activity } from './activity';
import type { ActivityCom } from './activity_com';
import { ActivityMgr } from './activity_mgr';
import { ActivityView } from './activity_view';
import { ExchangeItemCom } from './exchange_item_com';
import { RwdItemCom } from './rwd_item_com';

const { UNFINISH, FINISH, REWARDED } = ActItemStatus;
let view: ActivityView;
let group: ActGroupCom;
let page: ActivityCom;

const tapTab = (index: number) => group.m_page_list.cellAt(index)?.click();
/**
 * The list fills only when a detail has come, and its rows are of two kinds, so this waits until
 * the first cell is of the wanted kind.
 */
const firstRow = <T>(kind: new () => T) =>
  waitFor(() => {
    const row = page.m_list.cellAt(0);
    return row instanceof kind && row;
  });

beforeAll(async () => {
  await enterGame({ commands: ['pass 21'] });
  void homeButtonKinds.btn_activity.open();
  view = await screenOf(ActivityView);
  group = view.m_holder.childAt(0) as ActGroupCom;
  page = group.m_event_detail.childAt(0) as ActivityCom;
});
afterEach(() => vi.restoreAllMocks());

test('items stand by their state, and one appears when the item before it is finished', () => {
  const activity = new Activity(create(ActBriefSchema, { Id: 9 }));
  const Items = [
    { Id: 1, St: REWARDED },
    { Id: 2, St: UNFINISH },
    { Id: 3, St: UNFINISH, DepItemId: 2 },
    { Id: 4, St: FINISH, DepItemId: 77 },
  ];
  const ids = () => activity.getAllItems().map(({ id }) => id);
  activity.updateData(create(ActDataSchema, { Items }));
  // Priorities are 4 + 0, 2 + 1000 and 1 + 2000. Item 3 is hidden while item 2 is unfinished; item
  // 4 is shown because there is no item 77 to wait for.
  expect(ids()).toEqual([4, 2, 1]);
  activity.updateItems([create(ActItemSchema, { Id: 2, St: FINISH })]);
  // Item 2 now counts 2 + 0 and comes before 4; item 3 appears with 3 + 1000, still ahead of the
  // claimed item at 2001.
  expect(ids()).toEqual([2, 4, 3, 1]);
});

test('a late answer for another tab changes nothing, and a claimed reward goes to the end', async () => {
  const tips = readTips();
  tapTab(1);
  // Both taps come before anything is awaited, so the first tab is chosen again before an answer
  // for the second can be handled. The ping then allows a round trip for that answer to arrive.
  tapTab(0);
  await ended(rpcCall(MessageID.C2S_PING));
  const row = await firstRow(RwdItemCom);
  expect([page.m_time.text, row.m_title.text]).toEqual(['活动时间：永久', '累计登录1天（1/1）']);
  row.m_btn_reward.click();
  await closeRewards();
  const next = await firstRow(RwdItemCom);
  expect(next.m_title.text).toBe('累计登录3天（1/3）');
  // These are the two hints of activity 1: 100 + 1 for waiting rewards and 200 + 1 for not having
  // been looked at.
  expect([101, 201].map(id => HintMgr.inst.getHint(id))).toEqual([0, 0]);
  next.m_btn_reward.click();
  await waitFor(() => tips.includes('未满足领取条件'));
});

test('an exchange needs its price and the consent of the player', async () => {
  const tips = readTips();
  // The spy answers yes in the player's place. Its single call at the end shows that the first
  // press, stopped by the shortage, did not ask.
  const question = vi.spyOn(TipToaster.inst, 'confirm').mockResolvedValue(true);
  tapTab(1);
  const row = await firstRow(ExchangeItemCom);
  row.m_btn_exchange.click();
  expect([tips.at(-1), row.m_btn_exchange.ctr_enough.selectedIndex]).toEqual([
    expect.stringContaining('数量不足'),
    1,
  ]);
  await give('additem CL0002 12');
  expect(row.m_btn_exchange.ctr_enough.selectedIndex).toBe(0);
  row.m_btn_exchange.click();
  await closeRewards();
  // Of the 12 given, 2 are left after the exchange.
  expect([question.mock.calls.length, BagMgr.inst.getItem('CL0002')?.amount]).toEqual([1, 2]);
  expect(page.activity?.getAllItems().at(-1)?.status).toBe(REWARDED);
});

test('an activity that ends gives way to the first one left; one without a group gets a tab of its own', async () => {
  const Briefs = [
    { Id: 2, St: ActStatus.TERMIMATE },
    { Id: 7, NameId: 1100002 },
  ];
  // Activity 2 leaves its group with one tab. Activity 7 names no group, so its own id makes a
  // second one, and more than one group sets ctr_type to 1.
  ActivityMgr.inst.updateBriefList(create(ActBriefListSchema, { Briefs }));
  await firstRow(RwdItemCom);
  expect([view.ctr_type.selectedIndex, group.m_page_list.itemCount]).toEqual([1, 1]);
  expect(ActivityMgr.inst.getGroups().map(({ name }) => name)).toEqual(['福利活动', '材料兑换']);
});

test('an open activity shows its new detail when the server has changed it', async () => {
  // The answer has to be in place before the brief, which marks the detail as old and so makes the
  // open page fetch at once. An end other than 0 gives the time text its "~".
  answerWith(MessageID.C2S_FETCH_ACT_DATA, { EndTime: 86_400, Items: [{ Id: 1 }] });
  ActivityMgr.inst.updateBriefList(create(ActBriefListSchema, { Briefs: [{ Id: 1, NameId: 1100001 }] }));
  await waitFor(() => page.m_list.itemCount === 1 && page.m_time.text.includes('~'));
});
