/*
 * Plays the shop through its real cells and windows against a test server. `beforeAll` enters the
 * game once, and the tests share that world, player and page, so purchases carry over and the
 * order matters: the test without coupons has to run before the one that buys them, and the
 * monthly card is paid from what that one leaves. Most tests press a button, wait for a window or
 * a text, and then compare the player's holdings.
 */
import '../../testing';
import { create } from '@bufbuild/protobuf';
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { payment } from '../../../server/handlers/payment';
import type { Player as ServerPlayer } from '../../../server/player';
import type { World } from '../../../server/testing/world';
import { LaunchMgr } from '../../core/launch/launch_mgr';
import { confirmJadeNotEnoughAndGotoRecharge } from '../../core/misc/shortage';
import { Player } from '../../core/player/player';
import { ResType } from '../../core/player/res_type';
import { runFrames } from '../../engine/testing';
import { BagMgr } from '../../equipment/bag/bag_mgr';
import { EquipMgr } from '../../equipment/equip/equip_mgr';
import { Deferred } from '../../framework/async';
import { ScreenManager } from '../../framework/screens';
import { testClock } from '../../framework/testing';
import { TipToaster } from '../../framework/tips';
import { BuffMgr } from '../../hero/buff/buff_mgr';
import { Leader } from '../../hero/role/leader';
import type { Component } from '../../kit/objects/component';
import { BuffItemSchema, BuffType } from '../../messages/buff_pb';
import { MessageID } from '../../messages/message_id_pb';
import { SdkCreateOrderArgSchema } from '../../messages/payment_pb';
import { ExchangeGoodsItemSchema } from '../../messages/shop_pb';
import { closeRewards } from '../../modes/reward/testing';
import { ConfirmResWnd } from '../../screens/common/confirm_res_wnd';
import { ExchangeItemWnd } from '../../screens/common/exchange_item_wnd';
import { HintMgr } from '../../screens/hint/hint_mgr';
import {
  ended,
  enterGame,
  give,
  owned,
  readTips,
  refuseNext,
  screenOf,
  serverHandlers,
  takeErrors,
  waitFor,
} from '../../testing';
import { Tab } from '../home/home_pages';
import { HomeView } from '../home/home_view';
import { SVipItemCom } from './cards/s_vip_item_com';
import { VipCom } from './cards/vip_com';
import { YuekaItemCom } from './cards/yueka_item_com';
import { ExchangeGemWnd } from './exchange/exchange_gem_wnd';
import { ExchangeGiftCom } from './exchange/exchange_gift_com';
import { ExchangeItemCom } from './exchange/exchange_item_com';
import { CouponItemCom } from './recharge/coupon_item_com';
import { CouponWnd } from './recharge/coupon_wnd';
import { JadeItemCom } from './recharge/jade_item_com';
import { ShopCom } from './shop_com';
import { ShopMgr } from './shop_mgr';

const DAY = 86_400;
/**
 * Ids in the table of goods, to be looked up with `offerOf`.
 */
const Offer = { dailyGift: 2, gemBox: 3, goldBox: 5, stamina: 7, late: 8, dust: 10, materials: 15 };

let world: World;
let home: HomeView;
let shop: ShopCom;

/**
 * Throws for an unknown id, so that a changed table is noticed here and not as an undefined offer
 * later.
 */
function offerOf(id: number) {
  const offer = [...ShopMgr.inst.goodsItems, ...ShopMgr.inst.giftItems].find(other => other.id === id);
  if (!offer) throw new Error(`no offer ${id}`);
  return offer;
}

/**
 * Makes a cell that is not on the page, so a test need not know where the offer stands there;
 * `all` does not find it.
 */
function cellFor(id: number): ExchangeItemCom {
  const cell = ExchangeItemCom.create();
  cell.setItem(offerOf(id));
  return cell;
}

/** All objects of a class on the shop page, from top to bottom. */
function all<T>(kind: new () => T, parent: Component = shop): T[] {
  // A match is not searched any further; other children are entered in their order.
  return parent.children.flatMap(child => {
    if (child instanceof kind) return [child];
    return 'children' in child ? all(kind, child as Component) : [];
  });
}

beforeAll(async () => {
  world = await enterGame({ commands: ['pass 20', 'addres 2 420'] });
  home = await screenOf(HomeView);
  const page = await ended(home.turnTo(Tab.Shop));
  // If the tab gave another page, `shop` would stay unset and the tests that search it would fail.
  if (page instanceof ShopCom) shop = page;
});
// Takes back the spies, such as a confirmation that is answered with yes, before they reach the
// next test.
afterEach(() => vi.restoreAllMocks());

test('the page lists its own offers once, and later ones when their stage is passed', async () => {
  // Leaves out hidden cells: an offer whose stage is not passed yet may have a cell, but an
  // invisible one.
  const names = () => all(ExchangeItemCom).flatMap(cell => (cell.visible ? cell.m_name.text : []));
  const before = names();
  expect(before).toContain(offerOf(Offer.gemBox).rewardItem.name);
  expect(before).not.toContain(offerOf(Offer.dust).rewardItem.name);
  await give('pass 22');
  // Passing stage 22 must bring exactly one new name.
  expect(names().filter(name => !before.includes(name))).toEqual([offerOf(Offer.late).rewardItem.name]);
  expect(new Set(names()).size).toBe(names().length);
});

test('a free gift is taken once a day, also by two taps, and comes back', async () => {
  const tips = readTips();
  const cell = cellFor(Offer.dailyGift);
  expect([cell.m_limit.text, cell.m_red_hint.visible]).toEqual(['每日限购：1/1', true]);
  cell.m_buy.click();
  // The second tap comes before the first is answered. The amount of 1 below shows that only one
  // gift was given.
  cell.m_buy.click();
  await closeRewards();
  expect(BagMgr.inst.getItem('LB0002')?.amount).toBe(1);
  expect([cell.m_limit.text, cell.m_red_hint.visible]).toEqual(['1天后刷新', false]);
  cell.m_buy.click();
  // Exactly one tip: it belongs to the third tap, so the second one was dropped without a word.
  expect(tips).toEqual(['当前已售罄']);

  // The server's day passes; the cell must then change by itself, without a new `setItem`.
  world.pass(DAY);
  await waitFor(() => cell.m_limit.text === '每日限购：1/1');
  expect(cell.m_red_hint.visible).toBe(true);
});

test('gem boxes are bought by the accept button only, up to their limit', async () => {
  const cell = cellFor(Offer.gemBox);
  const jade = owned(ResType.T_JADE);
  cell.m_buy.click();
  await screenOf(ExchangeGemWnd);
  // Closing the window without accepting has to count as buying nothing.
  await ended(ScreenManager.inst.closeAllExcept(HomeView.URL));
  await runFrames(testClock, 0.2);
  expect(owned(ResType.T_JADE)).toBe(jade);

  cell.m_buy.click();
  const picker = await screenOf(ExchangeGemWnd);
  // Meant to press beyond the limit: afterwards the offer is sold out, with 250 spent by one
  // accept.
  for (let i = 0; i < 9; i++) picker.m_addBtn.click();
  picker.m_acceptBtn.click();
  await closeRewards();
  expect([jade - owned(ResType.T_JADE), offerOf(Offer.gemBox).isSoldOut]).toEqual([250, true]);
});

test('what is sold out names the same day, whenever the server has told of it', async () => {
  // `RestCnt` is left out and so is 0, which means sold out; type 2 is Weekly, so the cell counts
  // down to the next period.
  const sellOut = (id: number, RefreshTime: number) =>
    offerOf(id).update(create(ExchangeGoodsItemSchema, { LimitType: 2, MaxCnt: 1, RefreshTime }));
  // After 3 seconds, 86,402 have become 86,399, the same as the second offer is given. Both round
  // up to 1 day; without taking off the time that has passed, the first would read 2.
  sellOut(Offer.goldBox, DAY + 2);
  await runFrames(testClock, 3);
  sellOut(Offer.dust, DAY - 1);
  const texts = [Offer.goldBox, Offer.dust].map(id => cellFor(id).m_limit.text);
  expect(texts).toEqual(['1天后刷新', '1天后刷新']);
  // An empty record has the type None, so both offers can be bought without limit in the tests
  // that follow.
  for (const id of [Offer.goldBox, Offer.dust]) offerOf(id).update(create(ExchangeGoodsItemSchema));
});

test('a refused purchase is told', async () => {
  const tips = readTips();
  refuseNext(MessageID.C2S_EXCHANGE_GOODS, 5);
  cellFor(Offer.goldBox).m_buy.click();
  (await screenOf(ExchangeItemWnd)).m_acceptBtn.click();
  await waitFor(() => tips.includes('兑换失败'));
  // The refusal also leaves one error behind, which is taken out here.
  expect(takeErrors()).toHaveLength(1);
});

test('nothing is bought at another price than the picker shows', async () => {
  const tips = readTips();
  await give('addres 1 100000');
  // Noted after the gift of gold, so any difference at the end could only come from the purchase.
  const gold = owned(ResType.T_GOLD);
  cellFor(Offer.materials).m_buy.click();
  const picker = await screenOf(ExchangeItemWnd);
  // The hero rises a level meanwhile.
  await give('addres 100 200');
  // The request carries the price from before the new level, which the server no longer accepts.
  picker.m_acceptBtn.click();
  await waitFor(() => tips.includes('价格已变化，请重新兑换'));
  expect(owned(ResType.T_GOLD)).toBe(gold);
});

test('an advert offer cools down, and its red dot waits for that', async () => {
  const tips = readTips();
  const offer = offerOf(Offer.stamina);
  const cell = cellFor(Offer.stamina);
  cell.m_buy.click();
  await closeRewards();
  // While the advert cools down, the hint is set to 0 even though purchases are left.
  expect([cell.ctr_cd.selectedIndex, HintMgr.inst.getHint(offer.hintType)]).toEqual([1, 0]);
  cell.m_buy.click();
  expect(tips.at(-1)).toBe('冷却还未结束');
  await runFrames(testClock, 60, 60);
  // With the cool-down over, the hint holds the purchases that are left, here 2.
  expect([cell.ctr_cd.selectedIndex, HintMgr.inst.getHint(offer.hintType)]).toEqual([0, 2]);
  expect(home.m_chk1.child('red_hint')?.visible).toBe(true);
});

test('a gift cell shows what its box holds, at a price that grows with the hero', () => {
  const cell = ExchangeGiftCom.create();
  cell.setItem(offerOf(Offer.materials));
  // Changed after `setItem`, so the new text must come from the observer of the level: 30 times
  // 700.
  Leader.inst.level = 30;
  expect([cell.m_list_reward.itemCount, cell.m_price.text, cell.m_discount.text]).toEqual([
    2,
    '21,000',
    '7折',
  ]);
});

test('a reused cell keeps nothing of its former offer', () => {
  // Chosen as opposites: the first offer is paid by an advert and has a red dot, the second has a
  // price, no dot and by now no limit.
  const cell = cellFor(Offer.stamina);
  cell.setItem(offerOf(Offer.goldBox));
  expect([cell.m_red_hint.visible, cell.ctr_type.selectedIndex, cell.ctr_limit.selectedIndex]).toEqual([
    false,
    0,
    0,
  ]);
});

test('without coupons nothing is sent, and the way leads to their window', async () => {
  // The spy only counts; requests would still reach the real handler.
  const requests = vi.spyOn(serverHandlers, MessageID.C2S_BUY_GOODS);
  vi.spyOn(TipToaster.inst, 'confirm').mockResolvedValue(true);
  all(JadeItemCom)[0].click();
  (await screenOf(ConfirmResWnd)).m_acceptBtn.click();
  // Waits until the coupon window has come up, then closes it for the next test.
  await ended(ScreenManager.inst.closeView(await screenOf(CouponWnd)));
  expect(requests).not.toHaveBeenCalled();
});

test('coupons buy diamonds, twice as many the first time; who pays more is offered more', async () => {
  const tiers = all(JadeItemCom).length;
  // Both payments together give 1040 coupons and raise the player's total, which uncovers three
  // more tiers of diamonds.
  for (const pack of [2, 0]) {
    all(CouponItemCom)[pack].click();
    await closeRewards();
  }
  expect([owned(ResType.T_COUPON), all(JadeItemCom).length]).toEqual([1040, tiers + 3]);

  const [cell] = all(JadeItemCom);
  const jade = owned(ResType.T_JADE);
  cell.click();
  const question = await screenOf(ConfirmResWnd);
  expect(question.m_title.text).toContain('双倍钻石');
  question.m_acceptBtn.click();
  await closeRewards();
  // 1200 is twice the pack's 600, and page 1 shows that the offer no longer counts as a first
  // purchase.
  expect([owned(ResType.T_JADE) - jade, cell.ctr_double.selectedIndex]).toEqual([1200, 1]);
});

test('the monthly card gathers rewards, which are claimed on it', async () => {
  const [card] = all(YuekaItemCom);
  card.m_buy.click();
  (await screenOf(ConfirmResWnd)).m_acceptBtn.click();
  await waitFor(() => card.ctr_status.selectedIndex > 0);
  world.pass(2 * DAY);
  // Two days later there are three rewards, as the day of the purchase counts too.
  await waitFor(() => card.m_days.text === '已累积3天');
  card.m_btn_reward.click();
  await closeRewards();
  // Page 2 is Running: the rewards are gone but the time goes on. Only the days are compared,
  // since the rest of the text keeps changing.
  expect([card.ctr_status.selectedIndex, card.m_time.text.slice(0, 3)]).toEqual([2, '27天']);
});

test('the carousel turns every five seconds, however often the page was visited, but not under a finger', async () => {
  const [carousel] = all(VipCom);
  // If each visit started a timer of its own, the page would turn more than once in the 6 seconds
  // below.
  for (let i = 0; i < 3; i++) shop.onFocus();
  await runFrames(testClock, 6, 0.25);
  expect(carousel.ctr_page.selectedIndex).toBe(1);
  carousel.emit('touchBegin');
  await runFrames(testClock, 6, 0.25);
  expect(carousel.ctr_page.selectedIndex).toBe(1);
  carousel.emit('touchEnd');
  // Eleven seconds hold two turns, from page 1 over the last page back to page 0.
  await runFrames(testClock, 11, 0.25);
  expect(carousel.ctr_page.selectedIndex).toBe(0);
});

test('a shortage of diamonds leads to their stall', async () => {
  vi.spyOn(TipToaster.inst, 'confirm').mockResolvedValue(true);
  await ended(home.turnTo(Tab.Home));
  await ended(confirmJadeNotEnoughAndGotoRecharge(undefined, false));
  await runFrames(testClock, 1);
  // The upper edge of the first diamond cell must lie near the top of the screen, which proves
  // that the page has scrolled and not just opened.
  const { y } = all(JadeItemCom)[0].toRoot();
  expect([home.ctr_page.selectedIndex, y > 0 && y < 200]).toEqual([Tab.Shop, true]);
});

test('equipment is sold only as far as the bag has room', async () => {
  const tips = readTips();
  // This offer has no limit of its own by now, so the mocked room of 3 alone sets the end of the
  // slider.
  const offer = offerOf(Offer.goldBox);
  vi.spyOn(offer, 'isEquip').mockReturnValue(true);
  const room = vi.spyOn(EquipMgr.inst, 'restBagSize').mockReturnValue(3);
  const cell = cellFor(Offer.goldBox);
  cell.m_buy.click();
  const picker = await screenOf(ExchangeItemWnd);
  expect(picker.m_slid.max).toBe(3);
  await ended(ScreenManager.inst.closeView(picker));
  // With no room left, the press must end in the tip, before any picker opens.
  room.mockReturnValue(0);
  cell.m_buy.click();
  expect(tips).toEqual(['装备背包已满，请先清理背包！']);
});

test('a card shows its privilege whenever the server tells of it', () => {
  const [card] = all(SVipItemCom);
  // Fed straight into the client's manager, as if the server had sent it, without a purchase
  // before.
  BuffMgr.inst.updateBuff(create(BuffItemSchema, { Type: BuffType.SVip, RestTime: DAY, IsDuration: true }));
  expect(card.ctr_status.selectedIndex).toBe(1);
});

test('a payment that the server reports during the launch is shown after it', async () => {
  // Stays open until `resolve`, so the test decides when the launch ends.
  const launch = new Deferred();
  const waiting = vi.spyOn(LaunchMgr.inst, 'waitLaunch').mockReturnValue(launch.promise);
  // Replaces the server's command handler, so that the `give` below makes a payment and pushes its
  // result.
  vi.spyOn(serverHandlers, MessageID.C2S_GM_COMMAND).mockImplementation(payer => {
    const player = payer as ServerPlayer;
    const result = payment[MessageID.C2S_TEST_RECHARGE](
      player,
      create(SdkCreateOrderArgSchema, { GoodsId: 1 }),
    );
    player.push(MessageID.S2C_NOTIFY_SDK_RECHARGE_RESULT, result);
  });
  const paid = Player.inst.totalRecharge;
  await give('pay');
  // The result has arrived and is waiting for the launch, but has not been counted yet.
  expect([waiting.mock.calls.length, Player.inst.totalRecharge]).toEqual([1, paid]);
  launch.resolve();
  await closeRewards();
  // Only now does the payment count, and just once: the total rises by 6.
  expect(Player.inst.totalRecharge).toBe(paid + 6);
});
