/*
 * Tests the helpers for shortages, exchanges, links, animations, ids and popups, with animations
 * driven by frames of a test clock. Spies on the tips and stubs of the shop write into the shared
 * list `said`, so a test reads there, in order, what the player was told and which shop opened.
 * The list is emptied and the stubs are set anew before each test.
 */
import '../../kit/headless';
import { beforeAll, beforeEach, describe, expect, test, vi } from 'vitest';
import { lifecycle } from '../../engine/lifecycle';
import { runFrames, settle } from '../../engine/testing';
import { UnlockMgr } from '../../features/home/unlock_mgr';
import { Logger, LogLevel } from '../../framework/logger';
import { ScreenManager } from '../../framework/screens';
import { testClock } from '../../framework/testing';
import { TipToaster } from '../../framework/tips';
import { Root } from '../../kit/objects/root';
import { Window } from '../../kit/objects/window';
import { Loader } from '../../kit/pictures/loader';
import { buildItem } from '../../kit/testing';
import { SH_HIGHLIGHT } from '../../screens/shader/consts';
import { addShader } from '../../screens/shader/shader';
import { useTables } from '../config/testing';
import { Orientation, setOrientation } from '../define';
import { ResType } from '../player/res_type';
import { makePopupAlignToObj, playCardHighLightAni, playTrans } from './animations';
import { confirmExchangeItem } from './dialogs';
import { onClickLink, withoutDeadLinks } from './links';
import { outside } from './outside';
import { tipsAmountNotEnough } from './shortage';
import { randomPointInRing, stringToLong, wrapReason } from './values';

const said: string[] = [];

beforeAll(async () => {
  Logger.level = LogLevel.NONE;
  useTables();
});

beforeEach(() => {
  // Has to come first: it would also take away the two spies that are set below.
  vi.restoreAllMocks();
  said.length = 0;
  vi.spyOn(TipToaster.inst, 'tip').mockImplementation(text => void said.push(text));
  // Accepts at once, so that the way to the shop goes on; text and both labels end up in one
  // entry, parted by blanks.
  vi.spyOn(TipToaster.inst, 'confirm').mockImplementation(async (...texts) => {
    said.push(texts.join(' '));
    return true;
  });
  outside.shop = {
    openJadeWnd: async () => said.push('jade shop'),
    openCouponWnd: async () => said.push('coupon shop'),
    focusJadeSection() {},
    focusCouponSection() {},
  };
});

const reward = (id: string, kind: { isGem?: boolean; isResource?: boolean }) => ({
  id,
  name: '红宝石',
  isGem: false,
  isResource: false,
  ...kind,
});

describe('a shortage', () => {
  // A string is looked up as a bag item, so '8' finds none and nothing is told. The coupon reward
  // has a string id too, but `isResource` turns it into a number, which leads to the coupon
  // question.
  test.each([
    [ResType.T_GOLD, true, ['金币数量不足']],
    [ResType.T_JADE, false, ['你的钻石不足！']],
    [ResType.T_JADE, true, ['你的钻石不足！ 去兑换 返回', 'jade shop']],
    [
      reward(`${ResType.T_COUPON}`, { isResource: true }),
      true,
      ['你的辰汐刻印不足！ 去购买 返回', 'coupon shop'],
    ],
    [reward('101', { isGem: true }), true, ['红宝石数量不足']],
    ['CL0001', true, ['强化石数量不足']],
    ['8', true, []],
  ])('of %o, with the shop open: %s, is told', async (what, shopOpen, expected) => {
    vi.spyOn(UnlockMgr.inst, 'checkUnlock').mockReturnValue(shopOpen);
    tipsAmountNotEnough(what);
    // `tipsAmountNotEnough` returns before its question is answered; these frames let the answer
    // and the shop's window follow.
    await runFrames(testClock, 0.1);
    expect(said).toEqual(expected);
  });
});

// The window answers with [affordable, count]. A cancel is [false, 0] and stays silent, while
// [false, 1] means that one was wanted but could not be paid, so the shortage is told and the
// result is still 0.
test.each([
  ['accepted', [true, 3], 3, []],
  ['cancelled', [false, 0], 0, []],
  ['too dear', [false, 1], 0, ['金币数量不足']],
])('an exchange that is %s', async (_how, answer, count, tips) => {
  // The callback is the last argument of `open`; it gets the answer of the table without any
  // window being built.
  vi.spyOn(ScreenManager.inst, 'open').mockImplementation(async (_url, ...args) => args.at(-1)(...answer));
  expect(await confirmExchangeItem(reward('7', {}), ResType.T_GOLD, 10, 5)).toBe(count);
  expect(said).toEqual(tips);
});

// The mail address is encoded, so "?bcc=d" stays part of the address and adds no field to the
// mail. "constructor" finds nothing because the actions are kept in a Map, where an object's
// inherited names do not count.
test.each([
  ['url:nav:example.org/page', 'https://example.org/page'],
  ['url:open_mail:a@b.c?bcc=d', 'mailto:a%40b.c%3Fbcc%3Dd'],
  ['url:nav:', undefined],
  ['url:qqgroup_quorlend:', undefined],
  ['url:constructor:x', undefined],
  ['text:nav:example.org', undefined],
])('the link %s opens %s, and looks like one only then', (link, address) => {
  const opened = vi.spyOn(lifecycle, 'openUrl').mockImplementation(() => {});
  onClickLink(link);
  // No waiting is needed, as the address is opened before the first await gives way. For a dead
  // link there is no call, and the optional chain gives the expected undefined.
  expect(opened.mock.calls[0]?.[0]).toBe(address);
  const text = `[url=${link}][color=#3aa9ff]这里[/color][/url]`;
  expect(withoutDeadLinks(text)).toBe(address ? text : '这里');
});

test.each([
  [0.3, []],
  [0.8, ['height']],
  [1.2, ['height', 'done']],
])('a card that is disposed after %d s of its flash has told %j', async (seconds, told) => {
  // Reading the shader takes real time, which frames do not count.
  await addShader(new Loader(), SH_HIGHLIGHT);
  const card = new Loader();
  // `push` gives the new length, so this callback returns true.
  const atHeight = () => said.push('height') > 0;
  void playCardHighLightAni(card, atHeight, 1000, 6, () => said.push('done'));
  await runFrames(testClock, seconds);
  card.dispose();
  // Time enough for the callbacks that were still due: after a disposal at 0.8 s, 'done' must not
  // come any more.
  await runFrames(testClock, 1);
  expect(said).toEqual(told);
});

test('only whole numbers are ids', () => {
  // The first is the largest value of 64 bits, which is still accepted.
  expect([stringToLong('18446744073709551615'), stringToLong('12a'), stringToLong('')]).toEqual([
    2n ** 64n - 1n,
    null,
    null,
  ]);
  expect([wrapReason('60155'), wrapReason('3级解锁'), wrapReason('shop')]).toEqual([
    '登录失败',
    '3级解锁',
    'shop',
  ]);
});

test('points of a ring keep their distance', () => {
  for (let count = 0; count < 200; count++) {
    const distance = randomPointInRing({ x: 5, y: 9 }, 40, 80).distance({ x: 5, y: 9 } as never);
    // Roots and sines round, so a point on the very edge may miss it by a trifle.
    expect(distance).toBeGreaterThanOrEqual(40 - 1e-9);
    expect(distance).toBeLessThanOrEqual(80 + 1e-9);
  }
});

describe('a popup', () => {
  const place = (x: number, y: number) => {
    const target = buildItem({ size: [40, 40] });
    Root.inst.addChild(target).setPosition(x, y);
    const popup = new Window();
    popup.setSize(200, 300);
    makePopupAlignToObj(popup, target);
    target.dispose();
    return [popup.x, popup.y, popup.pivotX, popup.pivotY];
  };

  test('hangs below its object, or stands above it near the bottom', () => {
    setOrientation(Orientation.PORTRAIT);
    // 140 is the lower edge of the object, 100 + 40, where the popup's top is held by pivot 0. In
    // the next case 700 is the object's upper edge, and pivot 1 holds the popup's bottom there.
    expect(place(10, 100)).toEqual([240, 140, 0.5, 0]);
    expect(place(10, 700)).toEqual([240, 700, 0.5, 1]);
    setOrientation(Orientation.LANDSCAPE);
    expect(place(10, 100)).toEqual([100, 140, 0.5, 0]);
  });
});

test('waiting for a transition ends at its label, and when it is stopped', async () => {
  const steps = [
    { for: 1, alpha: [1, 0] as [number, number] },
    { at: 0.5, label: 'half' },
  ];
  const move = buildItem({ transitions: { move: { steps } } }).transition('move');
  if (!move) throw new Error('no transition');
  const begun = testClock.now();
  await settle(playTrans(move, 'half'));
  // The label stands at 0.5 s and the transition ends at 1 s, so 700 tells the two apart and
  // leaves room for whole frames.
  expect(testClock.now() - begun).toBeLessThan(700);
  const stopped = playTrans(move);
  move.stop();
  // Comes back only if stopping also ends the wait.
  await settle(stopped);
});
