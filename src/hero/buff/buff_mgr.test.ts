/*
 * Checks through BuffMgr how a privilege runs out, renews and counts down on the test clock. The
 * one test is a single timeline: each step starts from the time and the models that the previous
 * one left.
 */
import { create, toBinary } from '@bufbuild/protobuf';
import { expect, test } from 'vitest';
import { runFrames } from '../../engine/testing';
import { testClock } from '../../framework/testing';
import { BuffItemSchema, BuffType, VipBuffDataSchema } from '../../messages/buff_pb';
import { HintMgr } from '../../screens/hint/hint_mgr';
import { BuffMgr } from './buff_mgr';

function record(Type: BuffType, RestTime: number, IsDuration = true, Rewards: string[] = []) {
  const Data = toBinary(VipBuffDataSchema, create(VipBuffDataSchema, { Rewards, CumuDays: 2 }));
  return create(BuffItemSchema, { Type, RestTime, IsDuration, Data });
}

test('a privilege ends when its time is over, one without an end does not', async () => {
  const manager = new BuffMgr();
  const records = [record(BuffType.Vip, 3, true, ['resource:2:100']), record(BuffType.SVip, 0, false)];
  manager.init(records);
  // The repeated records leave the hint at 1, for one reward is set as a count, not added.
  manager.init(records);
  expect(HintMgr.inst.getHint(100061)).toBe(1);
  await runFrames(testClock, 2.5);
  // Of 3 seconds 0.5 are left, which duration shows as 1.
  expect([manager.isVip(), manager.getBuff(BuffType.Vip)?.duration]).toEqual([true, 1]);
  await runFrames(testClock, 1);
  expect([manager.isVip(), manager.isSVip(), manager.isExp()]).toEqual([false, true, false]);
  expect(manager.getBuff(BuffType.Vip)?.expired).toBe(true);
  manager.updateBuff(record(BuffType.Vip, 60));
  expect([manager.isVip(), manager.getBuff(BuffType.Vip)?.expired]).toEqual([true, false]);
  // One frame, as after the page was hidden.
  await runFrames(testClock, 45, 45);
  // 60 seconds less the 45 of that single frame.
  expect(manager.getBuff(BuffType.Vip)?.duration).toBe(15);
});
