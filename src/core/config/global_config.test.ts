/*
 * Runs the client's start settings against faked devices and checks what channel, host and page
 * make of them. Each case goes through `configure`, which swaps in a fresh GlobalConfig;
 * FunctionMgr reads that instance at every call and so follows along. Device and stubbed globals
 * are shared by the whole process and are put back after each test.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { DeviceInfo } from '../../framework/device';
import { SdkPayType } from '../../messages/payment_pb';
import { NativeMsgCenter } from '../native/native_msg_center';
import { FunctionMgr } from './function_mgr';
import { GlobalConfig, type NativeGameConfig } from './global_config';

/**
 * The device has to be set before the settings are filled, because the app is asked only when
 * `isNative` is true. On a page or in a mini-game `config` is therefore ignored, whatever a case
 * passes.
 */
async function configure(device: object, config: NativeGameConfig = {}): Promise<GlobalConfig> {
  DeviceInfo.override(device);
  vi.spyOn(NativeMsgCenter.inst, 'sendAndWaitNativeMessage').mockResolvedValue(config);
  GlobalConfig.inst = new GlobalConfig();
  await GlobalConfig.inst.initGlobalConfig();
  return GlobalConfig.inst;
}

const miniGame = { isMiniGame: true, isBrowser: false };
const android = { isNative: true, isBrowser: false, isAndroid: true, isIOS: false };
const iPhone = { isNative: true, isBrowser: false, isIOS: true };

afterEach(() => {
  DeviceInfo.override({});
  vi.unstubAllGlobals();
});

test.each([
  [
    'a page',
    {},
    '',
    '',
    { channel: 'debug', tdChannel: 'debug', subChannel: 'debug', isMixLogin: true, isMultiLan: true },
  ],
  [
    'a page with a channel',
    {},
    'test',
    '',
    { channel: 'test', subChannel: 'h5', isTestChannel: true, isMixLogin: false },
  ],
  [
    'an operators’ page',
    {},
    'my_gm',
    '?a=1&ext=x%20y',
    { channel: 'my_gm', subChannel: 'gm_x y', isTestChannel: false },
  ],
  [
    'WeChat',
    { ...miniGame, isWeChat: true },
    '',
    '',
    { channel: 'vaskor_wxgame', subChannel: 'wxgame', isMixLogin: true, isSDKPay: false },
  ],
  [
    'Douyin',
    { ...miniGame, isDouyin: true },
    '',
    '',
    { tdChannel: 'vaskor_ttgame', subChannel: 'ttgame', isMixLogin: false },
  ],
])('settings on %s', async (_, device, channel, search, expected) => {
  // An empty channel is falsy, so the page names none and the build's or the mini-game's stays.
  // With 'my_gm' the sub-channel starts as 'gm', and the decoded `ext` makes it 'gm_x y'.
  vi.stubGlobal('__channel', channel);
  vi.stubGlobal('location', { search });
  expect(await configure(device)).toMatchObject({ ...expected, version: '1.1.1', apkVersionCode: -1 });
});

test('the native app tells its settings, and some of them may be odd', async () => {
  // No sub-channel comes from the app, and the traits of vaskor_quorlend have none either, which
  // leaves 'unknown'.
  const config = await configure(android, {
    channel: 'vaskor_quorlend',
    topMargin: '40',
    bottomMargin: 'none',
    versionCode: 4,
    supportFunc: { tapRep: '1', alipay: true, splitRes: 2 },
  });
  expect(config).toMatchObject({
    subChannel: 'unknown',
    isSDKPay: true,
    isPkgSplitRes: false,
    apkVersionCode: 4,
  });
  // The top margin is scaled, 40 * 1.5 = 60; text that is no number counts as 0.
  expect(globalThis.support).toMatchObject({ topMargin: 60, bottomMargin: 0 });
  const supported = ['tapRep', 'alipay', 'splitRes', 'advertise'].filter(name =>
    config.isFuncSupported(name),
  );
  // '1' and true both convert to 1. The 2 does not count, nor does a name that the app left out.
  expect(supported).toEqual(['tapRep', 'alipay']);
  expect(await configure(android, {})).toMatchObject({ channel: 'debug' });
});

/**
 * The expected lists below must keep this order, since filtering preserves it.
 */
const functions = [
  'isAdvertOpen',
  'isSkipAdvert',
  'isTapMomentSupported',
  'isTapRepSupported',
  'isShareMiniProgramSupported',
] as const;

test.each([
  ['a page for tests', {}, 'debug', ['isAdvertOpen', 'isSkipAdvert']],
  [
    'the Android app',
    android,
    'dremit_quorlend',
    ['isAdvertOpen', 'isTapMomentSupported', 'isTapRepSupported'],
  ],
  [
    'the Android app for tests',
    android,
    'debug',
    ['isAdvertOpen', 'isTapMomentSupported', 'isTapRepSupported'],
  ],
  ['the iOS app', iPhone, 'dremit_quorlend_ios', ['isAdvertOpen']],
  [
    'a mini-game',
    { ...miniGame, isQQ: true },
    '',
    ['isAdvertOpen', 'isSkipAdvert', 'isShareMiniProgramSupported'],
  ],
])('functions on %s', async (_, device, channel, open) => {
  // The app never reports wechatShareMiniProgram here, so sharing is open on the mini-game alone.
  await configure(device, { channel, supportFunc: { advertise: 1, tapRep: 1 } });
  expect(functions.filter(name => FunctionMgr.inst[name]())).toEqual(open);
});

test.each([
  ['debug', android, [true, true, true]],
  ['dremit_quorlend', android, [false, true, true]],
  ['debug', iPhone, [false, false, false]],
] as const)('ways of paying on %s', async (channel, device, expected) => {
  await configure(device, { channel, supportFunc: { alipay: 1 } });
  // Raw needs a test channel, WeChat only the Android app, and Alipay also the app's own support.
  const methods = [SdkPayType.Raw, SdkPayType.Wechat, SdkPayType.Alipay];
  expect(methods.map(method => FunctionMgr.inst.isPayMethodSupported(method))).toEqual(expected);
});
