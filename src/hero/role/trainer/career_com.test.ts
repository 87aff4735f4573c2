/*
 * Drives the career track of an opened CareerLevelView through its button and reads back tips,
 * rows and the leader's level. The tests share the one leader entered below, and each takes up the
 * level that the test before left: 1 in the first, 6 after five taps, then 12 and the top. They
 * therefore need their order.
 */
import '../../../testing';
import { expect, test } from 'vitest';
import { ResType } from '../../../core/player/res_type';
import { ResourceMgr } from '../../../core/player/resource_mgr';
import { runFrames } from '../../../engine/testing';
import { ScreenManager } from '../../../framework/screens';
import { testClock } from '../../../framework/testing';
import { touch } from '../../../kit/input/touch';
import { MessageID } from '../../../messages/message_id_pb';
import { enterGame, give, readTips, refuseNext, screenOf, takeErrors, waitFor } from '../../../testing';
import { Leader } from '../leader';
import type { CareerItemCom } from './career_item_com';
import { CareerLevelView } from './career_level_view';

await enterGame({ career: 3 });
void ScreenManager.inst.open(CareerLevelView);
const track = (await screenOf(CareerLevelView)).m_career_com;

/** What the player reads after pressing the button, once the track has come to rest. */
async function buy(): Promise<string | undefined> {
  // Collected from before the press, so that the wait below cannot end on the tip of an earlier
  // purchase.
  const tips = readTips();
  track.m_btn_forge.click();
  await waitFor(() => tips.length > 0);
  await runFrames(testClock, 0.5);
  return tips.at(-1);
}

/** The rows in view by their titles. */
function rows(): Map<string, CareerItemCom> {
  return new Map((track.m_list_forge.children as CareerItemCom[]).map(row => [row.m_level.text, row]));
}

test('a level needs the role level first, then gold, then the server', async () => {
  ResourceMgr.inst.setResource(ResType.T_GOLD, 0);
  expect(await buy()).toBe('角色等级到达2后解锁');
  const next = rows().get('等级2');
  expect([next?.ctr_status.selectedIndex, next?.m_lock.text]).toEqual([3, '需要角色等级2']);
  await give('addres 100 10000000');
  expect(await buy()).toBe('金币数量不足');
  await give('addres 1 100000');
  refuseNext(MessageID.C2S_CAREER_LEVEL_UP, 1);
  // The refused request leaves the level at 1 and one error, which is taken here. The array is
  // evaluated in order, so both are read after the purchase has ended.
  expect([await buy(), Leader.inst.clevel, takeErrors().length]).toEqual(['职业等级提升失败', 1, 1]);
});

test('taps that are quicker than the server buy a level each', async () => {
  const tips = readTips();
  // No tap waits for the one before, so five purchases start from level 1 and bring it to 6.
  for (let taps = 0; taps < 5; taps++) touch.tap(track.m_btn_forge);
  await waitFor(() => tips.length === 5);
  await runFrames(testClock, 0.5);
  expect(Leader.inst.clevel).toBe(6);
});

test('the track keeps the next level in its middle, up to the top', async () => {
  while (Leader.inst.clevel < 12) expect(await buy()).toBe('职业等级提升成功');
  const { scroll } = track.m_list_forge;
  const next = rows().get('等级13');
  expect(next && scroll && next.y + next.height / 2 - scroll.y - scroll.viewHeight / 2).toBe(0);
  expect(['等级12', '等级13', '等级14'].map(row => rows().get(row)?.ctr_status.selectedIndex)).toEqual([
    2, 1, 0,
  ]);
  expect([track.m_main.text, track.m_res.text]).toEqual(['智力：+17', '480']);

  while (Leader.inst.clevel < Leader.inst.maxCLevel) expect(await buy()).toBe('职业等级提升成功');
  // No row lies above the top one: onFocus limits the distance to 0, and the list comes to rest at
  // its start.
  expect([await buy(), track.m_res.text, scroll?.y]).toEqual(['职业等级已达到最高等级', '已满级', 0]);
});
