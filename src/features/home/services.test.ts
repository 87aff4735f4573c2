/*
 * Plays through the home's services in a running game: broadcasts, the combat score, renaming and
 * gift codes. The tests share one player and one main window, so what one leaves behind is there
 * for the next. Time passes only as far as `runFrames` moves the test clock or a helper waits.
 */
import '../../testing';
import { create } from '@bufbuild/protobuf';
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { encode } from '../../../server/link/protocol';
import { Player } from '../../core/player/player';
import { ResType } from '../../core/player/res_type';
import { ResourceMgr } from '../../core/player/resource_mgr';
import { runFrames } from '../../engine/testing';
import { ColorMarkup } from '../../framework/markup';
import { ScreenManager } from '../../framework/screens';
import { testClock } from '../../framework/testing';
import { Leader } from '../../hero/role/leader';
import {
  BroadcastCustomArgSchema,
  BroadcastEquipDataSchema,
  BroadcastGmPushArgSchema,
  BroadcastGoldDataSchema,
  BroadcastSchema,
  BroadcastType,
} from '../../messages/home_pb';
import { MessageID } from '../../messages/message_id_pb';
import { closeRewards } from '../../modes/reward/testing';
import {
  ended,
  enterGame,
  give,
  readTips,
  refuseNext,
  screenOf,
  serverHandlers,
  waitFor,
} from '../../testing';
import { BroadcastMgr } from './broadcast_mgr';
import { GiftCodeWnd } from './gift_code_wnd';
import { toggleHomeView } from './home_mgr';
import { HomeView } from './home_view';
import { ModifyNameWnd } from './modify_name_wnd';

/**
 * In seconds. Running the clock this far takes the view from one broadcast to the next.
 */
const LINE_S = 5.1;
let home: HomeView;

/**
 * Puts a broadcast straight into the manager, as the handler of the server's push does.
 */
function say(Content: string): void {
  const Arg = encode(BroadcastGmPushArgSchema, { Content });
  BroadcastMgr.inst.addBroadcast(create(BroadcastSchema, { Type: BroadcastType.GmPush, Arg }));
}

/**
 * Template broadcasts are wrapped twice: the data goes into a custom argument with its own type,
 * and that into the broadcast.
 */
function announce(Type: number, data: Uint8Array): void {
  const Arg = encode(BroadcastCustomArgSchema, { Type, Arg: data });
  BroadcastMgr.inst.addBroadcast(create(BroadcastSchema, { Type: BroadcastType.Template, Arg }));
}

/**
 * Null when the line is hidden, so a test can tell silence from a text.
 */
const line = () => (home.m_boardcast.visible ? home.m_boardcast.m_content.text : null);

beforeAll(async () => {
  await enterGame();
  home = await screenOf(HomeView);
});
// Takes back spies such as the one on the rename request before the next test.
afterEach(() => vi.restoreAllMocks());

test('broadcasts play one after another, and wait while the main window is hidden', async () => {
  for (const text of ['一', '', '二', '三']) say(text);
  const seen = [line()];
  await runFrames(testClock, LINE_S, 0.1);
  seen.push(line());
  await toggleHomeView(false);
  // The window stays hidden for 15.3 seconds, time enough for three lines. The third text must
  // still be waiting when the window returns.
  await runFrames(testClock, 3 * LINE_S, 0.1);
  await toggleHomeView(true);
  seen.push(line());
  await runFrames(testClock, LINE_S, 0.1);
  expect([...seen, line()]).toEqual(['一', '二', '三', null]);
});

test('a name in a broadcast is only letters, and news of an unknown piece is dropped', () => {
  announce(1, encode(BroadcastEquipDataSchema, { Name: '林', EqConfId: 1 }));
  // The name holds a right-to-left override and two kinds of markup, which must not take effect.
  announce(5, encode(BroadcastGoldDataSchema, { Name: '\u202e#cr[url=a]', Amount: 7 }));
  const shown = ColorMarkup.parse(line() ?? '');
  expect(shown).not.toMatch(/\[(color|url)/);
  // Zero-width spaces are taken out before comparing. What remains is the name as typed, but
  // without the override character.
  expect(shown.replaceAll('\u200b', '')).toBe('#cr[url=a]在藏宝洞窟中带回了7金币！');
});

test('the score comes up only for a change, and rolls to the new value', async () => {
  const { m_score: label } = home;
  expect(label.visible).toBe(false);
  // Expected values are built from this one, so the test does not depend on the hero's starting
  // strength.
  const before = Leader.inst.combatVal;
  Leader.inst.combatVal += 200;
  const risen = 0;
  expect([label.visible, label.ctr_type.selectedIndex]).toEqual([true, risen]);
  expect([label.m_value.text, label.m_score.text]).toEqual(['+200', `${before}`]);
  // 0.4 seconds outlast the roll of 320 ms, so the label must have reached the final value.
  await runFrames(testClock, 0.4);
  expect(label.m_score.text).toBe(`${before + 200}`);
});

test('a new name costs diamonds; without them nothing is sent', async () => {
  const tips = readTips();
  // The spy sits on the server's handler, so it counts requests that really arrive.
  const requests = vi.spyOn(serverHandlers, MessageID.C2S_MODIFY_NAME);
  void ScreenManager.inst.open(ModifyNameWnd);
  const window = await screenOf(ModifyNameWnd);
  const tryName = async (name: string) => {
    // Counted before the click, so the wait ends with a new tip and not with one from an earlier
    // name.
    const told = tips.length;
    window.m_name.text = name;
    window.m_btn_confirm.click();
    await waitFor(() => tips.length > told);
    await runFrames(testClock, 0.1);
  };
  await tryName('  ');
  // A good name, but the player cannot pay 50, so the client stops it before any request.
  await tryName('林中客');
  expect(requests).not.toHaveBeenCalled();
  // Covers the price, so the next two names get as far as the server.
  await give('addres 2 50');
  refuseNext(MessageID.C2S_MODIFY_NAME, 1);
  await tryName('坏名字');
  // The player had less than 50 before the gift and so less than 100 after it. This name could not
  // be paid for if the refused one had cost anything. Spaces and the zero-width space must fall
  // away, leaving one character.
  await tryName(' 林\u200b ');
  expect(tips.filter(tip => /名字|钻石|成功/.test(tip))).toEqual([
    '名字不能为空白',
    '你的钻石不足！',
    '名字有敏感词，请换一个吧！',
    '修改成功',
  ]);
  expect(Player.inst.name).toBe('林');
});

test('a gift code works once', async () => {
  const tips = readTips();
  const enter = async () => {
    void ScreenManager.inst.open(GiftCodeWnd);
    const window = await screenOf(GiftCodeWnd);
    // The code has a space on each side and must count all the same.
    window.m_id.text = ' SAMPLE ';
    window.m_btn_confirm.click();
  };
  await enter();
  // The first entry ends in a reward window, which has to go before the code is entered again.
  await closeRewards();
  expect(ResourceMgr.inst.getResource(ResType.T_JADE)).toBe(100);
  await enter();
  await waitFor(() => tips.includes('你已达兑换上限！'));
  // Leaves no gift code window open behind the test.
  await ended(ScreenManager.inst.close(GiftCodeWnd.URL));
});
