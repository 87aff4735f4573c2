/*
 * Plays rewarded videos through the advert manager against a test server, with the host's video
 * replaced by a promise that the case controls. A full play asks the server, closes the
 * connection, shows the video, logs in again and claims the reward. The cases end this path at
 * different points and look at the result, the plays left, the tips and the logged errors. One
 * login serves them all.
 */
import '../../testing';
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import type { World } from '../../../server/testing/world';
import { FunctionMgr } from '../../core/config/function_mgr';
import { rpcCall } from '../../core/network/rpc';
import type { HostAnswer } from '../../engine/host';
import { runFrames } from '../../engine/testing';
import { Deferred } from '../../framework/async';
import { testClock } from '../../framework/testing';
import { AdvertInfo_AdvertPointType as Point } from '../../messages/advert_pb';
import { MessageID } from '../../messages/message_id_pb';
import { ended, enterGame, readTips, refuseNext, serverHandlers, takeErrors, waitFor } from '../../testing';
import { AdvertMgr } from './advert_mgr';

const POINT = Point.OfflineBonus;
const play = () => AdvertMgr.inst.adsPlay(POINT);
const playsLeft = () => AdvertMgr.inst.getRestCnt(POINT);
let world: World;

/** A host whose videos end as `show` says. */
function hostShows(show: () => Promise<HostAnswer>): void {
  // Without this the manager would claim the reward at once and not reach the host, as the first
  // test shows.
  vi.spyOn(FunctionMgr.inst, 'isSkipAdvert').mockReturnValue(false);
  vi.spyOn(adsPlatform, 'isAdsOpen').mockReturnValue(true);
  vi.spyOn(adsPlatform, 'isAdsReady').mockResolvedValue({ success: true, reason: '' });
  vi.spyOn(adsPlatform, 'showRewardAds').mockImplementation(show);
}

beforeAll(async () => {
  world = await enterGame({ commands: ['pass 20'] });
});
// A play starts a cool-down of 60, so 61 lets it run out before the next case.
beforeEach(() => world.pass(61));
afterEach(() => vi.restoreAllMocks());

test('a test channel skips the video, and the cool-down runs down', async () => {
  const tips = readTips();
  expect((await ended(play())).succ).toBe(true);
  expect(tips[0]).toBe('限时开服福利，已为您跳过广告。');
  const point = AdvertMgr.inst.getAdvertInfo(POINT);
  expect([point?.restCnt, point?.cd]).toEqual([4, 60]);
  await runFrames(testClock, 70, 35);
  expect(point?.cd).toBe(0);
});

// `paid` is the number of plays taken off: only the video watched to its end costs one. The
// manager catches and logs a rejected promise, hence the one expected error.
test.each([
  ['watched', async () => ({ success: true, reason: '' }), 1, []],
  ['closed early', async () => ({ success: false, reason: '广告未看完' }), 0, []],
  ['that fails', () => Promise.reject(new Error('no video')), 0, [expect.stringContaining('no video')]],
])('a video %s leaves the network open', async (_, show, paid, errors) => {
  hostShows(show);
  const before = playsLeft();
  expect((await ended(play())).succ).toBe(paid === 1);
  expect(before - playsLeft()).toBe(paid);
  // An answered ping shows that the connection was opened again after this ending.
  expect((await ended(rpcCall(MessageID.C2S_PING))).errcode).toBe(0);
  expect(takeErrors()).toEqual(errors);
});

test('under a video nothing is sent, and a second play is refused', async () => {
  const video = new Deferred<HostAnswer>();
  hostShows(() => video.promise);
  const first = play();
  // From here the first play has the server's consent, and it cannot finish until the video is
  // resolved.
  await waitFor(() => AdvertMgr.inst.isAdvertisePlaying);
  const pings = vi.spyOn(serverHandlers, MessageID.C2S_PING);
  await runFrames(testClock, 30, 1);
  // The flag of the running play refuses this one, without a request or a tip.
  expect(await play()).toEqual({ succ: false });
  expect(pings).not.toHaveBeenCalled();
  video.resolve({ success: true, reason: '' });
  expect((await ended(first)).succ).toBe(true);
});

test('no video is shown when the server refuses the play', async () => {
  hostShows(async () => ({ success: true, reason: '' }));
  const tips = readTips();
  refuseNext(MessageID.C2S_WATCH_ADS_BEGIN, 7);
  expect((await ended(play())).succ).toBe(false);
  expect(tips).toContain('播放失败，code = 7');
  // The server is asked before the connection is closed, so its code 7 ends the play ahead of the
  // video.
  expect(adsPlatform.showRewardAds).not.toHaveBeenCalled();
});
