/*
 * Runs the notices without a display, on a test clock, and reads the order and the life of the
 * lines from the list's cells.
 */
import '../../kit/headless';
import { beforeAll, expect, test } from 'vitest';
import { runFrames, settle } from '../../engine/testing';
import { testClock } from '../../framework/testing';
import { build } from '../../kit/packages/binding';
import { loadScreens } from '../../screens/testing';
import { init } from '.';
import { HintNoticeCom } from './hint_notice_com';
import type { HintNoticeItemCom } from './hint_notice_item_com';
import { NoticeMgr } from './notice_mgr';

beforeAll(async () => {
  await settle(loadScreens('basic', 'common'));
  // Registers the classes before `build` needs them.
  init();
});

test('notices stand in the order in which they came, each for five seconds', async () => {
  // Added before the list exists, to show that `init` picks it up.
  NoticeMgr.inst.addHintNote('早先的消息');
  const list = build(HintNoticeCom.URL, HintNoticeCom);
  list.init();
  const texts = () => list.m_list.children.map(cell => (cell as HintNoticeItemCom).m_title.text);
  expect(texts()).toEqual(['早先的消息']);
  // The notices come at 0, 2 and 3 seconds, so they expire at 5, 7 and 8.
  await runFrames(testClock, 2);
  NoticeMgr.inst.addHintNote('已装备：猎弓');
  await runFrames(testClock, 1);
  NoticeMgr.inst.addHintNote('已装备：皮盔');
  expect(texts()).toEqual(['早先的消息', '已装备：猎弓', '已装备：皮盔']);
  // Now at 5.5 seconds: the half second past the expiry gives the exit animation time to end. The
  // checks at 7.5 and 8.5 do the same.
  await runFrames(testClock, 2.5);
  expect(texts()).toEqual(['已装备：猎弓', '已装备：皮盔']);
  await runFrames(testClock, 2);
  expect(texts()).toEqual(['已装备：皮盔']);
  await runFrames(testClock, 1);
  expect(texts()).toEqual([]);
});
