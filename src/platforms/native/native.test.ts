/*
 * Runs the native adapters against a simulated app. `answers` maps the name of a message to a
 * function that gives the reply's name and content, and `heard` collects what the game sent. The
 * tests build their adapters with `new` rather than take `inst`, so flags such as `loggingIn` and
 * `showing` start out clear.
 */
import '../testing';
import { expect, test, vi } from 'vitest';
import { setIosExamineVersion } from '../../core/define';
import { build } from '../../framework/build';
import { SoundMgr } from '../../screens/audio/sound_mgr';
import { readTips } from '../../testing/watching';
import { readLog, runInApp } from '../testing';
import { PkgAdsPlatform } from './pkg_ads_platform';
import { PkgSDKPlatform } from './pkg_sdk_platform';
import { PkgSharePlatform } from './pkg_share_platform';

test('a refused login is told, a good one kept, and neither token nor order is logged', async () => {
  const [tips, log] = [readTips(), readLog()];
  vi.spyOn(SoundMgr.inst, 'playSoundAsync').mockReturnValue();
  const app = await runInApp('android');
  const sdk = new PkgSDKPlatform();
  app.answers.MS_LOGIN = () => ['loginDone', { success: false, reason: '已取消' }];
  // The second call finds `loggingIn` set and returns at once, so there is one message and one
  // tip.
  await Promise.all([sdk.login(), sdk.login()]);
  expect([await sdk.getUserInfo(), tips, app.heard.length]).toEqual([null, ['已取消'], 1]);

  // The refusal cleared `loggingIn` and left no user; otherwise the next login would return
  // without asking the app.
  app.answers.MS_LOGIN = () => [
    'loginDone',
    { success: true, info: { channelUserID: 'u', token: 'secret' } },
  ];
  await sdk.login();
  expect(await sdk.getUserInfo()).toMatchObject({ channel_id: 'u', token: 'secret' });

  app.answers.startPay = () => ['finishPay', { success: true }];
  expect(await sdk.pay('1', 6, 1, 'o', { orderId: 'o', orderString: 'secret' })).toEqual({ success: true });
  // `pay` drops its fourth argument, so the `orderId` seen here comes from the fields.
  expect(app.heard.at(-1)?.args).toEqual({
    productId: '1',
    price: 6,
    count: 1,
    orderId: 'o',
    orderString: 'secret',
  });
  // The same word serves as token and as order string, so one check covers both.
  expect(log()).not.toContain('secret');
});

test.each([
  ['debug', true, []],
  ['vaskor_quorlend', false, [{ msg: 'MS_LOGOUT', args: {} }]],
])('the logout on the channel %s', async (channel, isOurs, heard) => {
  const app = await runInApp('android', { channel });
  expect([await new PkgSDKPlatform().logout(), app.heard]).toEqual([isOurs, heard]);
});

// On Android, `ios` is not a known network, so the first of the list, `gromore`, steps in. On iOS
// the setting is not consulted, and the tracking question goes out before the adverts start.
test.each([
  ['android', 'csj', 'csj', ['MS_INIT_AD']],
  ['android', 'ios', 'gromore', ['MS_INIT_AD']],
  ['ios', 'csj', 'ios', ['MS_iOS_ATTREQ', 'MS_INIT_AD']],
] as const)(
  'adverts on %s with the network %s get the ids of %s',
  async (system, nativeAdsType, ids, heard) => {
    const adverts = Object.fromEntries(['ios', 'gromore', 'csj'].map(name => [name, { adUnitId: name }]));
    Object.assign(build, { adverts });
    const app = await runInApp(system, { nativeAdsType });
    // `init` waits for this reply on iOS but does not use its content, so an empty one will do.
    app.answers.MS_iOS_ATTREQ = () => ['MS_iOS_ATTREQ', {}];
    await new PkgAdsPlatform().init();
    expect([app.heard.map(({ msg }) => msg), app.heard.at(-1)?.args.adUnitId]).toEqual([heard, ids]);
  },
);

test('one video is shown at a time, without music', async () => {
  const mute = vi.spyOn(SoundMgr.inst, 'muteMusic').mockReturnValue();
  const app = await runInApp('android');
  const ads = new PkgAdsPlatform();
  app.answers.MS_IS_AD_READY = () => ['adsReady', { success: false, errcode: 3 }];
  app.answers.MS_SHOW_RWD_AD = () => ['finishRwdAds', { success: true }];
  expect((await ads.isAdsReady()).reason).toBe('广告未准备好[3]');
  // The first call sets `showing` before it waits, so the second is refused at once and does not
  // touch the music: one mute, one unmute.
  expect(await Promise.all([ads.showRewardAds(), ads.showRewardAds()])).toEqual([
    { success: true, reason: '' },
    { success: false, reason: '广告正在加载中，请耐心等待一下哦' },
  ]);
  expect(mute.mock.calls).toEqual([[true], [false]]);
});

test('the app shares the mini-game, but not while the store reviews it', async () => {
  const app = await runInApp('ios', { supportFunc: { wechatShareMiniProgram: 1 } });
  const share = () => new PkgSharePlatform().share({ message: '来', imgUrl: '', query: 'a=1' });
  await share();
  setIosExamineVersion(true);
  expect(await share()).toBe(false);
  // The list must match in length too, so this also proves that the second `share` sent nothing.
  expect(app.heard).toMatchObject([
    { args: { title: '来', query: '?a=1', imgAssetPath: 'res/share/invite.png' } },
  ]);
});
