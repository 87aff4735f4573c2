/*
 * Runs the login, video and recorder adapters of WeChat, QQ and Douyin against stubbed hosts. Each
 * case first installs a host with the functions it needs, then makes the adapter and plays the
 * host's part, often by calling back the handlers that the adapter registered. Such a handler can
 * be called only after the adapter has handed it over, so the order of the steps matters. The
 * recorder cases also move the test clock, by which key moments and the shortest recording are
 * measured.
 */
import '../../testing';
import { describe, expect, test, vi } from 'vitest';
import { runFrames, settle } from '../../../engine/testing';
import { build } from '../../../framework/build';
import { testClock } from '../../../framework/testing';
import { SoundMgr } from '../../../screens/audio/sound_mgr';
import { readTips } from '../../../testing/watching';
import { QQAdsPlatform } from '../../qqgame/qq_ads_platform';
import { QQGameSDK } from '../../qqgame/qq_game_sdk';
import { readLog, runAsMiniGame } from '../../testing';
import { TTAdvertMgr } from '../../ttgame/tt_advert_mgr';
import { TTGameRecorder } from '../../ttgame/tt_game_recorder';
import { TTGameSDK } from '../../ttgame/tt_game_sdk';
import { WXAdsPlatform } from '../../wxgame/wx_ads_platform';
import { WXGameSDK } from '../../wxgame/wx_game_sdk';
import { WXRecorder } from '../../wxgame/wx_recorder';
import { NOT_READY } from './video_unit';

test.each([
  ['wxgame', WXGameSDK, 'MpWechat'],
  ['qqgame', QQGameSDK, 'MpQQ'],
  ['ttgame', TTGameSDK, 'tessily'],
] as const)('%s keeps one login code until it is cleared, and logs none', async (type, Sdk, channel) => {
  const log = readLog();
  // The first call fails and the later ones succeed, so one mock covers both a refused login and a
  // retry.
  const login = vi
    .fn(({ success }) => success({ code: 'secret' }))
    .mockImplementationOnce(({ fail }) => fail());
  runAsMiniGame(type, { login });
  const sdk = new Sdk();
  await sdk.login();
  expect(await sdk.getUserInfo()).toBeNull();
  await sdk.login();
  await sdk.login();
  expect(await sdk.getUserInfo()).toMatchObject({ token: 'secret', login_channel: channel });
  sdk.clearUserInfo();
  // Three logins make two host calls: the one that failed and the one that succeeded. The third
  // finds the code still kept.
  expect([await sdk.getUserInfo(), login.mock.calls.length]).toEqual([null, 2]);
  expect(log()).not.toContain('secret');
});

describe('a rewarded video', () => {
  type Showing = 'watched' | 'closed' | 'fails';
  const adapters = { wxgame: WXAdsPlatform, qqgame: QQAdsPlatform, ttgame: TTAdvertMgr };

  async function setUp(type: keyof typeof adapters, SDKVersion: string, showings: Showing[]) {
    const video = { onLoad: vi.fn(), onError: vi.fn(), onClose: vi.fn(), load: vi.fn(async () => {}), show };
    async function show() {
      // Each showing takes the next entry, so a list of two describes a first try and its repeat.
      // With the list empty the video closes unwatched.
      const showing = showings.shift();
      if (showing === 'fails') throw new Error('no video');
      // Calls the first close handler registered, so the adapter must have set it before it shows
      // the video.
      video.onClose.mock.calls[0][0]({ isEnded: showing === 'watched' });
    }
    runAsMiniGame(type, { createRewardedVideoAd: () => video, getSystemInfoSync: () => ({ SDKVersion }) });
    Object.assign(build, { adverts: { [type]: { adUnitId: 'unit' } } });
    // Collects the music calls in order, so that a case can tell the stop from the new start.
    const music: string[] = [];
    vi.spyOn(SoundMgr.inst, 'stopBgMusic').mockImplementation(() => music.push('off'));
    vi.spyOn(SoundMgr.inst, 'playBgMusic').mockImplementation(name => music.push(name));
    const ads = new adapters[type]();
    await ads.init();
    return { ads, video, music };
  }

  // The empty reason stands for success. On wxgame an early close fails with library 3.0.0 but
  // succeeds with 2.1.0. On qqgame a failed showing followed by a watched one succeeds, while two
  // failures do not; on ttgame a failure followed by a watched showing still ends without success.
  test.each<[keyof typeof adapters, string, Showing[], string]>([
    ['wxgame', '3.0.0', ['watched'], ''],
    ['wxgame', '3.0.0', ['closed'], NOT_READY],
    ['wxgame', '2.1.0', ['closed'], ''],
    ['qqgame', '1.0.0', ['fails', 'watched'], ''],
    ['qqgame', '1.0.0', ['fails', 'fails'], NOT_READY],
    ['ttgame', '1.0.0', ['watched'], ''],
    ['ttgame', '1.0.0', ['fails', 'watched'], '看完视频广告才有奖励哦'],
  ])('on %s %s that is %j ends, and the music comes back', async (type, library, showings, reason) => {
    const { ads, music } = await setUp(type, library, showings);
    expect(await ads.showRewardAds()).toEqual({ success: reason === '', reason });
    // Holds for failures too: the music stops once and starts once, even where the video is tried
    // twice.
    expect(music).toEqual(['off', 'bg']);
  });

  test('that the host cannot have leaves the music alone', async () => {
    const { ads, music } = await setUp('wxgame', '2.0.3', []);
    // The refusal comes before the music is stopped, so nothing has to be started again.
    expect([(await ads.showRewardAds()).reason, music]).toEqual(['广告位id错误', []]);
  });

  test('that has failed tells why, and is loaded again', async () => {
    const { ads, video } = await setUp('wxgame', '3.0.0', []);
    expect((await ads.isAdsReady()).reason).toBe(NOT_READY);
    video.onError.mock.calls[0][0]({ errCode: 1004 });
    // The error code has become a message of its own, and the video has been loaded again exactly
    // once. Ready it is only after the load handler is called below.
    expect([(await ads.isAdsReady()).reason, video.load.mock.calls.length]).toEqual(['无合适的广告', 1]);
    video.onLoad.mock.calls[0][0]();
    expect((await ads.isAdsReady()).success).toBe(true);
  });
});

test("WeChat's button shares the key moments in whole seconds, though the recorder never stops", async () => {
  const tips = readTips();
  // The first start is rejected, which must give false and a tip; the second resolves and gives
  // true.
  const start = vi.fn(async () => {}).mockRejectedValueOnce(new Error('too old'));
  const createGameRecorderShareButton = vi.fn(_options => ({ onTap() {}, show() {} }));
  // This stop never settles, so `stopRecord` has to come to an end without its answer.
  const getGameRecorder = () => ({ on() {}, start, stop: () => new Promise(() => {}) });
  runAsMiniGame('wxgame', { getGameRecorder, createGameRecorderShareButton });
  const recorder = new WXRecorder();
  expect([await recorder.startRecord(), await recorder.startRecord(), tips]).toEqual([
    false,
    true,
    ['当前微信版本暂不支持录制'],
  ]);

  recorder.isRealTimeRecord = true;
  // The key moments fall at 1.2 and 4.3 s, at 4.8 and 9.1 s, at 10.0 s, and at 12.1 and 12.5 s.
  // Widened to whole seconds, the first two groups give 1 to 5 and 4 to 10, which overlap and
  // become one range. The third adds nothing beyond 10, and the last gives 12 to 13.
  for (const pauses of [[1200, 3100], [500, 4300], [900], [2100, 400]]) {
    for (const pause of pauses) {
      testClock.advance(pause);
      recorder.recordKeyTimeStamp();
    }
    recorder.flushTimeRange();
  }
  expect([await settle(recorder.stopRecord()), recorder.hasRecordToShare]).toEqual([true, true]);
  recorder.showShareButton(true);
  expect(createGameRecorderShareButton.mock.calls[0][0].share.timeRange).toEqual([
    [1000, 10_000],
    [12_000, 13_000],
  ]);
});

test("Douyin's recording lasts 3.5 s at least, and is shared when it has stopped", async () => {
  const manager = { onStart: vi.fn(), onStop: vi.fn(), start() {}, stop: vi.fn() };
  const shareAppMessage = vi.fn();
  runAsMiniGame('ttgame', { getGameRecorderManager: () => manager, shareAppMessage });
  const recorder = new TTGameRecorder();
  await recorder.startRecord();
  // Until the host reports the start, there is nothing to stop or to share.
  expect([await recorder.stopRecord(), await recorder.shareRecord()]).toEqual([false, false]);

  manager.onStart.mock.calls[0][0]();
  // The host answers a stop at once with the path of the film, which the share below must carry.
  manager.stop.mockImplementation(() => manager.onStop.mock.calls[0][0]({ videoPath: 'film' }));
  await runFrames(testClock, 1);
  // Not awaited, because the stop is held back until the clock moves on, and only the next lines
  // move it.
  void recorder.stopRecord();
  await runFrames(testClock, 2.4);
  expect(manager.stop).not.toHaveBeenCalled();
  // After 1 + 2.4 = 3.4 s the recording is still short of 3.5 s; another 0.2 s makes 3.6 s, enough
  // for the host to be stopped.
  await runFrames(testClock, 0.2);
  expect(await recorder.shareRecord()).toBe(true);
  expect(shareAppMessage.mock.calls[0][0]).toMatchObject({ channel: 'video', extra: { videoPath: 'film' } });
});
