/*
 * Feeds the resource manager lists of amounts and checks what it stores, reports to the analytics,
 * tells its observers and writes as descriptions. Every test starts from a new manager with 500 of
 * five kinds, so an amount of 300 means that 200 were spent. The leader, the shop and the
 * analytics spy are shared by the tests.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { ShopMgr } from '../../features/shop/shop_mgr';
import { Logger } from '../../framework/logger';
import { testClock } from '../../framework/testing';
import { Leader } from '../../hero/role/leader';
import { fillData } from '../config/data';
import { readTables } from '../config/testing';
import * as analytics from '../native/analytics';
import { outside } from './outside';
import { ResType } from './res_type';
import { ResourceMgr } from './resource_mgr';

const { T_GOLD, T_JADE, T_EXP, T_JL, T_COUPON, T_C_EXP, T_SP } = ResType;
const reported = vi.spyOn(analytics, 'sdkStatisticBehavior').mockImplementation(() => {});
const showExpGain = vi.fn();

beforeEach(() => {
  // setResource writes through the properties that init defines; without them no amount would
  // reach the dictionary that getResource reads.
  ResourceMgr.init();
  ResourceMgr.inst = new ResourceMgr();
  ResourceMgr.inst.updateResource(
    [T_GOLD, T_JADE, T_EXP, T_COUPON, T_SP].map(Type => ({ Type, Amount: 500 })),
  );
  outside.showExpGain = showExpGain;
  // Has to follow the filling: from the second test on, the 500 experience given there count as a
  // gain and call showExpGain.
  vi.clearAllMocks();
});

// Text ids are a base plus the look of the kind: 1000001 names gold (look 1), 2000010 describes
// stamina (look 10). The reason 77 has a text, 78 has none.
fillData(readTables(), {
  text: { 77: { cn: '锻造' }, 1000001: { cn: '金币' }, 2000010: { cn: '进入关卡' } },
});

// The rows without a report each break one condition: the amount must fall, notice must be wanted,
// a reason given and the kind listed in spendBehaviors.
test.each([
  ['a gain', T_GOLD, 700n, '77', true, null],
  ['an unchanged amount', T_GOLD, 500n, '77', true, null],
  ['a spend without notice', T_GOLD, 300n, '77', false, null],
  ['a spend without reason', T_GOLD, 300n, '', true, null],
  ['a spend of another kind', T_SP, 300n, '77', true, null],
  ['a reason with a text', T_GOLD, 300n, '77', true, ['Gold_consumption', '锻造']],
  ['a reason without one', T_JADE, 300n, '78', true, ['Diamond_consumption', '78']],
  ['a reason in words', T_COUPON, 300n, '3级礼包', true, ['Coupon_consumption', '3级礼包']],
])('analytics: %s', (_, Type, Amount, reason, notify, expected) => {
  ResourceMgr.inst.updateResource([{ Type, Amount }], reason, notify);
  expect(ResourceMgr.inst.getResource(Type)).toBe(Number(Amount));
  const [behavior, consumption_type] = expected ?? [];
  const arg = expect.objectContaining({ consumption_type, consumption_quantity: 200 });
  expect(reported.mock.calls).toEqual(expected ? [[behavior, arg]] : []);
});

test('the first coupons that are spent are told from later ones', () => {
  Leader.inst.level = 12;
  Leader.inst.stage.maxUnlockStageId = 34;
  // The first report reads this flag and clears it, so of the two spends of 100 only the first is
  // a first pay.
  ShopMgr.inst.isFirstCouponPay = true;
  const spend = (Amount: number) => ResourceMgr.inst.updateResource([{ Type: T_COUPON, Amount }], 'x', true);
  spend(400);
  spend(300);
  expect(reported.mock.calls.map(([, arg]) => arg)).toMatchObject([
    { first_pay: '是', level_id: 34, Level_stp_sentiment: '12级' },
    { first_pay: '否' },
  ]);
});

test('observers, listeners and the hero hear of updates; an unknown kind disturbs nobody', () => {
  const errors = vi.spyOn(Logger, 'error').mockImplementation(() => {});
  const checkHint = vi.spyOn(Leader.inst, 'checkCareerLevelHint');
  const heard: unknown[] = [];
  const owner = {};
  const { inst } = ResourceMgr;
  inst.watchPropImmediate('gold', value => heard.push(['observer', value]), owner);
  inst.addResListener(T_GOLD, (...values) => heard.push(['listener', ...values]), owner);
  // 9999 is logged and the loop goes on. Gold stays at 500 and is still announced, by the property
  // and then by the event, which brings no values. Experience gains 620 - 500 = 120.
  inst.updateResource([
    { Type: 9999, Amount: 5 },
    { Type: T_GOLD, Amount: 500 },
    { Type: T_EXP, Amount: 620 },
  ]);
  expect(heard).toEqual([
    ['observer', 500],
    ['listener', T_GOLD, 500, 500],
    ['observer', 500],
    ['listener', undefined],
  ]);
  expect(errors).toHaveBeenCalledWith(expect.stringContaining("can't find"), 9999);
  expect(showExpGain.mock.calls).toEqual([[120]]);
  expect(checkHint).not.toHaveBeenCalled();
  inst.updateResource([{ Type: T_GOLD, Amount: 1 }]);
  expect(checkHint).toHaveBeenCalledTimes(1);
});

test('kinds are described, stamina with the time to the next one', () => {
  expect(ResourceMgr.resType2DetailWithTimer(T_GOLD)).toBe('金币\n');
  expect(ResourceMgr.resType2Icon(T_C_EXP)).toBe('icon/item/rs1003');
  expect([ResourceMgr.resType2Icon(0), ResourceMgr.resType2Name(0), ResourceMgr.resType2Rare(0)]).toEqual([
    '',
    '',
    0,
  ]);
  const now = vi.spyOn(testClock, 'date');
  // In local time 59 * 60 + 30 = 3570 seconds of the hour have passed, so 30 are left. At the full
  // hour none have passed, and a whole hour shows instead of zero.
  now.mockReturnValue(new Date(2025, 5, 1, 10, 59, 30).getTime());
  expect(ResourceMgr.resType2DescWithTimer(T_JL)).toBe('进入关卡\n\n下次恢复：00:00:30');
  now.mockReturnValue(new Date(2025, 5, 1, 11).getTime());
  expect(ResourceMgr.resType2DescWithTimer(T_JL)).toMatch(/01:00:00$/);
  now.mockRestore();
});
