/*
 * Drives `PayMgr` and the real `AndroidPay` behind it, with the server's order and the host's
 * `platform.pay` replaced by mocks. The tests follow a payment from the order to the host's answer
 * and watch the mask, the result and the log. Others stop it at the host, at the server or at a
 * check before the order. The setup before each test matters, as the singletons live on from one
 * test to the next.
 */
import '../../testing';
import { create, toBinary } from '@bufbuild/protobuf';
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { FunctionMgr } from '../../core/config/function_mgr';
import { GlobalConfig } from '../../core/config/global_config';
import type { HostAnswer } from '../../engine/host';
import { Deferred } from '../../framework/async';
import { DeviceInfo } from '../../framework/device';
import { LayerHost } from '../../framework/layers';
import { Logger } from '../../framework/logger';
import type { Layer } from '../../kit/objects/layer';
import { FatigueErrcode } from '../../messages/login_pb';
import { MessageID } from '../../messages/message_id_pb';
import { SdkPayType, WechatCreateOrderDataSchema } from '../../messages/payment_pb';
import { ended, enterGame, readTips, refuseNext, serverHandlers, takeErrors, waitFor } from '../../testing';
import { PayMgr } from './pay_mgr';

const signed = create(WechatCreateOrderDataSchema, {
  MchId: 'm',
  PrepayId: 'p',
  NonceStr: 'n',
  Timestamp: '1',
  Sign: 'secret',
});
/**
 * `Data` is encoded as the server would send it, so the real decoder has to read it.
 */
const order = {
  CpOrderId: 'ours',
  ChannelOrderId: 'theirs',
  Data: toBinary(WechatCreateOrderDataSchema, signed),
};

const pay = (goodsId = 1) => PayMgr.inst.pay(goodsId, SdkPayType.Wechat);
const isMasked = () => (LayerHost.inst.mask as Layer).child('$netMask')?.shown ?? false;
/**
 * Spying again on a method that is already spied on gives the same spy, so this both sets the
 * reply and later shows the calls.
 */
const orders = () => vi.spyOn(serverHandlers, MessageID.C2S_SDK_CREATE_ORDER);

beforeAll(() => enterGame());

// The Android app on a channel that takes money.
beforeEach(() => {
  // Set afresh each time, because restoring the mocks does not undo plain assignments such as
  // version 3 in the last test.
  Object.assign(GlobalConfig.inst, { channel: 'vaskor_quorlend', apkVersionCode: 4 });
  vi.spyOn(DeviceInfo, 'isAndroid', 'get').mockReturnValue(true);
  vi.spyOn(FunctionMgr.inst, 'isPayMethodSupported').mockImplementation(type => type === SdkPayType.Wechat);
  orders().mockReturnValue(order);
  // Must follow the lines above: `init` picks the back end from the channel and `isAndroid` as
  // they are now.
  PayMgr.inst.init();
});
afterEach(() => vi.restoreAllMocks());

test('the host gets the signed order once, under the mask, and no log does', async () => {
  const log = vi.spyOn(Logger, 'log');
  // Left open so that the test can look at the game while the host's screen is up.
  const hostScreen = new Deferred<HostAnswer>();
  const host = vi.spyOn(platform, 'pay').mockReturnValue(hostScreen.promise);
  const first = pay();
  await waitFor(() => host.mock.calls.length > 0);
  expect(isMasked()).toBe(true);
  // The first payment still runs, so this one is turned away with an empty reason and makes no
  // order.
  expect(await pay()).toEqual({ success: false, reason: '' });
  hostScreen.resolve({ success: true, reason: '' });

  expect(await ended(first)).toEqual({ success: true, reason: '' });
  expect(isMasked()).toBe(false);
  expect(orders()).toHaveBeenCalledOnce();
  expect(host).toHaveBeenCalledExactlyOnceWith('1', 6, 1, 'ours', {
    payType: SdkPayType.Wechat,
    productId: '1',
    productName: '60辰汐刻印',
    orderId: 'ours',
    channelOrderId: 'theirs',
    currency: 'CNY',
    partnerid: 'm',
    prepayid: 'p',
    package: 'Sign=WXPay',
    noncestr: 'n',
    timestamp: '1',
    sign: 'secret',
  });
  expect(JSON.stringify(log.mock.calls)).not.toContain('secret');
});

// The last column counts logged errors. Only a rejection reaches the `catch` of `PayMgr`, which
// logs it; a cancelled payment or a null answer is an ordinary refusal.
test.each([
  ['is cancelled', async () => ({ success: false, reason: '已取消' }), '已取消', 0],
  ['gets no answer', async () => null, '支付失败', 0],
  ['breaks', () => Promise.reject(new Error('bridge')), '支付失败', 1],
])('a payment that %s leaves no mask', async (_, hostPay, reason, errors) => {
  vi.spyOn(platform, 'pay').mockImplementation(hostPay);
  expect(await ended(pay())).toEqual({ success: false, reason });
  expect(isMasked()).toBe(false);
  expect(takeErrors()).toHaveLength(errors);
});

test('a refused order is explained and never reaches the host', async () => {
  const tips = readTips();
  const host = vi.spyOn(platform, 'pay');
  refuseNext(MessageID.C2S_SDK_CREATE_ORDER, FatigueErrcode.FePayOver50);
  expect((await ended(pay())).reason).toBe('生成支付订单失败');
  // The tip names the limit, while the result above carries only the general reason.
  expect(tips.at(-1)).toContain('不得超过50元');
  expect([isMasked(), host.mock.calls.length]).toEqual([false, 0]);
});

// Each row fails at a later check than the one before: version 3 is below the required 4, Alipay
// is not among the supported methods, the channel has no payment, and pack 99 is not in the shop.
test.each([
  [{ apkVersionCode: 3 }, 1, SdkPayType.Wechat, '支付功能未开启，请下载最新版本后再试'],
  [{}, 1, SdkPayType.Alipay, '不支持该支付方式，请下载最新版本。'],
  [{ channel: 'vaskor_inner' }, 1, SdkPayType.Wechat, '未开启支付功能'],
  [{}, 99, SdkPayType.Wechat, '商品不存在'],
])('%o, pack %i, method %i: no order is made', async (settings, goodsId, method, reason) => {
  Object.assign(GlobalConfig.inst, settings);
  expect(await PayMgr.inst.pay(goodsId, method)).toEqual({ success: false, reason });
  expect(orders()).not.toHaveBeenCalled();
});
