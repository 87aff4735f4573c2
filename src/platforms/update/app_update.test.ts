/*
 * Drives patches, the store's package update and split resources through their real classes,
 * between a fake native app and a scripted update server. Each test begins with runInApp, which
 * empties the store and the list of heard messages; calling an update again then plays the next
 * cold start. Results show in the restarts counted on a spy, the messages heard and the addresses
 * asked for.
 */
import '../testing';
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { GlobalConfig } from '../../core/config/global_config';
import { IOS_EXAMINE_VERSION, setIosExamineVersion } from '../../core/define';
import { gameLogic, host } from '../../engine/host';
import { lifecycle } from '../../engine/lifecycle';
import { ResourceLoader } from '../../engine/loader';
import { runFrames, settle } from '../../engine/testing';
import { build } from '../../framework/build';
import { clock } from '../../framework/clock';
import { dropInst } from '../../framework/singleton';
import { LocalStore } from '../../framework/store';
import { testClock } from '../../framework/testing';
import { runInApp, updateServerAnswers } from '../testing';
import { ApkUpdateMgr } from './apk_update_mgr';
import { HotUpdateMgr } from './hot_update_mgr';
import { SplitResUpdate } from './split_res_update';

const DAY_MS = 86_400_000;
/**
 * A restart hangs on a timer, so frames must run before it can be counted. The count grows through
 * the whole test: 1 and later 2 mean one restart in between.
 */
const restarts = async () => {
  await runFrames(testClock, 0.1);
  return vi.mocked(lifecycle.restart).mock.calls.length;
};

// The update manager keeps the last package number and the examine flag belongs to its module, so
// both would leak into the next test.
beforeEach(() => {
  vi.spyOn(lifecycle, 'restart').mockImplementation(() => {});
  dropInst(HotUpdateMgr);
  setIosExamineVersion(false);
});

describe('a patch', () => {
  const update = () => HotUpdateMgr.inst.hotUpdate();

  test('is fetched by the app, and run after one restart', async () => {
    const app = await runInApp('android', { resPrefix: 'rel', subChannel: 'a&b' });
    const asked = updateServerAnswers({
      version: { version: '0.1.15' },
      fetch_patch: { patch: 'p.zip', digest: 'd' },
    });
    // A failed download must not restart, change the search paths or set the stored flag, so that
    // the next update() asks and downloads again.
    app.answers.MS_PATCH = () => ['patchFinish', { errcode: 2007 }];
    expect(await update()).toEqual({ success: false, reason: '[下载]解压补丁文件失败' });
    expect([await restarts(), host.native?.getSearchPaths()]).toEqual([0, ['/app/']]);

    app.answers.MS_PATCH = () => ['patchFinish', { errcode: 0 }];
    expect(await update()).toMatchObject({ restarting: true });
    expect([await restarts(), host.native?.getSearchPaths()]).toEqual([
      1,
      ['/data/zvk-remote-assetsrel/', '/app/'],
    ]);
    expect(app.heard[1].args).toEqual({ url: 'p.zip', dir: 'zvk-remote-assetsrel', digest: 'd' });
    // The first two addresses belong to the failed attempt. The ampersand in a&b has to arrive as
    // %26, or it would end the subchannel parameter.
    expect(asked.slice(2)).toEqual([
      'version?build=rel&os=android&subchannel=a%26b',
      'fetch_patch?build=rel&os=android&cli_ver=0.1.14&svr_ver=0.1.15',
    ]);

    // It has not led to the announced version: the game goes on, and fetches it again at the next cold start.
    const restarting = [await update(), await update()].map(result => result.restarting);
    // The stored flag is 1 after the patch, so the first call clears it and goes on without a
    // download. The second finds it cleared, downloads for the third time and restarts.
    expect([restarting, await restarts(), app.heard.length]).toEqual([[undefined, true], 2, 3]);
  });

  // Without a newer version, or with an empty patch address, goOnOrRestart decides by the stored
  // flag: unset to 1 restarts, 1 to 0 goes on, 0 to 1 restarts. Hence two restarts in three calls.
  test.each(['0.1.2', '0.1.3'])('that %s has not leaves one restart at each cold start', async version => {
    await runInApp('android', { resPrefix: 'test' });
    updateServerAnswers({ version: { version }, fetch_patch: { patch: '' } });
    const restarting = [await update(), await update(), await update()].map(result => result.restarting);
    expect(restarting).toEqual([true, undefined, true]);
    expect([await restarts(), host.native?.getSearchPaths()]).toEqual([
      2,
      ['/data/zvk-remote-assets/', '/app/'],
    ]);
  });

  test('is not waited for with restart after restart on a device that keeps nothing', async () => {
    await runInApp('android', { resPrefix: 'test' });
    updateServerAnswers({ version: { version: '0.1.2' } });
    vi.spyOn(LocalStore, 'set').mockReturnValue(false);
    expect([await update(), await restarts()]).toEqual([{ success: true, reason: '' }, 0]);
  });

  test.each([
    ['ios', true],
    ['android', false],
  ] as const)('older than the app on %s: in review is %s', async (system, inReview) => {
    await runInApp(system);
    // Pins the running version above the announced 0.0.1, so the comparison is negative whatever
    // the package holds.
    vi.spyOn(HotUpdateMgr.inst, 'version', 'get').mockReturnValue('0.0.2');
    updateServerAnswers({ version: { version: '0.0.1' } });
    await update();
    await restarts();
    expect(IOS_EXAMINE_VERSION).toBe(inReview);
  });
});

// Columns: name, changes to the app's config, newest package number, stored silence in
// milliseconds from now (null stores none), and the expected count of restarts as well as
// messages. Silence compares the day of the month, so yesterday's no longer holds.
test.each<[string, object, number, number | null, number]>([
  ['a newer package', {}, 5, null, 1],
  ['a silence of yesterday', {}, 5, -DAY_MS, 1],
  ['a silence of today', {}, 5, 0, 0],
  ['the same package', {}, 4, null, 0],
  ['an unknown package', { versionCode: undefined }, 5, null, 0],
  ['another store', { subChannel: 'hykb' }, 5, null, 0],
  ['an app that cannot', { supportFunc: {} }, 5, null, 0],
])("the store's update with %s", async (_, config, newest, silence, updates) => {
  const store = { subChannel: 'taptap_quorlend', versionCode: 4, supportFunc: { tapUpdate: 1 } };
  const app = await runInApp('android', { ...store, ...config });
  app.answers.MS_CHECK_APK_UPDATE = () => ['MS_CHECK_APK_UPDATE', {}];
  Object.assign(build, { storePages: { taptap_quorlend: '' } });
  if (silence !== null) LocalStore.set('__apk_update_silent__', clock.date() + silence);
  HotUpdateMgr.inst.remoteApkVersion = newest;
  void ApkUpdateMgr.inst.tryCheckApkUpdate();
  expect([await restarts(), app.heard.length]).toEqual([updates, updates]);
});

test('a store that the app will not ask does not begin the game anew, start after start', async () => {
  await runInApp('android', { subChannel: 'store', versionCode: 4, supportFunc: { tapUpdate: 1 } });
  Object.assign(build, { storePages: { store: '' } });
  HotUpdateMgr.inst.remoteApkVersion = 5;
  // Replaced only after runInApp, which needs a working callNative to get its config. False means
  // that the app has not taken the message, so there is no answer to restart on.
  gameLogic().callNative = () => false;
  await ApkUpdateMgr.inst.tryCheckApkUpdate();
  expect(await restarts()).toBe(0);
});

test('split resources are fetched until all are there, and anew for another package', async () => {
  const app = await runInApp('android', { supportFunc: { splitRes: 1 }, splitResVer: 2, subChannel: 's' });
  const asked = updateServerAnswers({
    split_info: { files: ['a', 'b', 'c'], digests: { a: 'd', b: 'd', c: 'd' } },
  });
  // b fails with 2002, c succeeds, b fails with 2005, and the emptied list then gives 0: together
  // bcbb, as a failed file waits behind the rest.
  const codes = [2002, 0, 2005];
  app.answers.MS_PATCH = () => ['patchFinish', { errcode: codes.shift() ?? 0 }];
  const start = async () => {
    await settle(new SplitResUpdate().checkSplitRes({}));
    return app.heard
      .splice(0)
      .map(({ args }) => String(args.url).at(-1))
      .join('');
  };
  LocalStore.set('____split_info____', '{"done":0,"finishList":["a"],"package":"1"}');
  expect([await start(), await start()]).toEqual(['bcbb', '']);
  expect(asked).toEqual(['split_info?subchannel=s&ver=2']);

  // A backup has brought the texts to a new phone.
  vi.spyOn(ResourceLoader.inst, 'load').mockRejectedValueOnce(new Error('no such file'));
  expect(await start()).toBe('abc');

  // Another resource version makes the finished list worthless, so all three files are fetched
  // again.
  GlobalConfig.inst.splitResVersion = 3;
  expect(await start()).toBe('abc');
  // The patch folder, in which they lay, has gone with the old package.
  Object.assign(host.native ?? {}, { packageVersion: '2' });
  expect(await start()).toBe('abc');
});
