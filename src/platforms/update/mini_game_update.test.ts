/*
 * Runs the hot update of a mini-game against a fake host, whose `web` map holds the files to
 * download and whose `files` map is the device. Before each test the server names version 0.0.61
 * and both of its files are published; a test may then spoil one part, calls `start` and compares
 * the outcome with what was stored. Local storage and device files carry over from one `start` to
 * the next within a test, as between two launches. The last table covers the update of the package
 * itself, which goes through the host's update manager.
 */
import '../testing';
import { beforeEach, expect, test, vi } from 'vitest';
import { GlobalConfig } from '../../core/config/global_config';
import type { FakeMiniGame } from '../../engine/fakes';
import { miniGameHost } from '../../engine/host';
import { assetLibrary } from '../../engine/library';
import { runFrames } from '../../engine/testing';
import { LocalStore } from '../../framework/store';
import { testClock } from '../../framework/testing';
import { runAsMiniGame, updateServerAnswers } from '../testing';
import { MiniGameHotUpdateMgr } from './mini_game_hot_update_mgr';
import { checkMiniGamePackageUpdate } from './mini_game_package';

const REMOTE = 'static/remote-assets/wxgame/wx1/';
const SETTINGS = 'wxfile://usr/settings.txt';
const VERSIONS = '__mini_versions__';
const serverlist = { status: 0, message: '', servers: [] };
const settings = {
  packedAssets: null,
  uuids: ['id'],
  assetTypes: ['json'],
  rawAssets: { assets: { 0: ['config/all.json', 0] } },
};
let game: FakeMiniGame;

/** A start of the game. Gives the reason of a failure, or the version, and how many files were asked for. */
async function start(): Promise<[string, number]> {
  // Asset library and manager begin empty, so nothing an earlier start left in memory can stand in
  // for what must come from storage.
  assetLibrary.init({ libraryPath: '', rawAssetsBase: '', rawAssets: {}, packedAssets: {} });
  MiniGameHotUpdateMgr.inst = new MiniGameHotUpdateMgr();
  const { reason } = await MiniGameHotUpdateMgr.inst.hotUpdate({});
  // `splice(0)` clears the log while counting it, so each start reports its own requests: 2 for
  // archive and settings, 0 when nothing is fetched.
  return [reason || MiniGameHotUpdateMgr.inst.version, game.requests.splice(0).length];
}

function publish(): void {
  game.web.set(`${REMOTE}json_0.0.61.zip`, { 'res/import/id.json': '{}' });
  game.web.set(`${REMOTE}settings_0.0.61.txt`, JSON.stringify(settings));
}

beforeEach(() => {
  game = runAsMiniGame('wxgame');
  updateServerAnswers({ mini_version: { version: '0.0.61', serverlist } });
  publish();
});

test('a newer version is fetched once, and used at every later start', async () => {
  // The entry for `qqgame` must come through unchanged while `wx1` moves from 0.0.59 to 0.0.61.
  LocalStore.set(VERSIONS, '{"qqgame":{"qq1":"1.0.0"},"wxgame":{"wx1":"0.0.59"}}');
  expect([await start(), await start()]).toEqual([
    ['0.0.61', 2],
    ['0.0.61', 0],
  ]);
  // Both indexes in `settings` are 0: `config/all.json` leads to `uuids[0]`, which is `id`, and so
  // to `res/import/id.json` from the archive.
  expect(assetLibrary.find('config/all', 'json')[0].address).toBe('res/import/id.json');
  expect(LocalStore.getJson(VERSIONS)).toEqual({ qqgame: { qq1: '1.0.0' }, wxgame: { wx1: '0.0.61' } });
  expect([GlobalConfig.inst.version, MiniGameHotUpdateMgr.inst.serverlist]).toEqual(['0.0.61', serverlist]);
  expect([...game.files.keys()].join()).not.toContain('.zip');
});

/**
 * Gives back a function because the table below is built before `beforeEach` runs: `game` is not
 * set by then, and `publish` would overwrite the spoilt file.
 */
const serve = (name: string, content: string) => () => game.web.set(REMOTE + name, content);
/**
 * Rejects a single write, so the second start can store its files without further repair.
 */
const fillDisk = () =>
  vi.spyOn(miniGameHost().getFileSystemManager(), 'writeFile').mockRejectedValueOnce(new Error('full'));

test.each([
  ['a cut archive', serve('json_0.0.61.zip', 'PK'), '[下载]下载配置文件失败'],
  ['empty settings', serve('settings_0.0.61.txt', ''), '[下载]下载资源配置文件失败'],
  [
    'garbage for settings',
    serve('settings_0.0.61.txt', '<html>'),
    '加载载资源库配置出错，请清理资源后再试！',
  ],
  [
    'settings with a list of the wrong kind',
    serve('settings_0.0.61.txt', JSON.stringify({ ...settings, uuids: 'id' })),
    '加载载资源库配置出错，请清理资源后再试！',
  ],
  ['a full disk', fillDisk, '[下载]存储资源配置文件失败'],
])('%s is told, stores nothing, and the next try succeeds', async (_, trouble, text) => {
  trouble();
  expect((await start())[0]).toBe(text);
  expect([LocalStore.get(VERSIONS), game.files.has(SETTINGS)]).toEqual([null, false]);
  // Restores whichever file was spoilt. The 2 requests that follow show that the failed start left
  // nothing behind that passes for a finished download.
  publish();
  expect(await start()).toEqual(['0.0.61', 2]);
});

// With 0.0.61 the stored version equals the server's, yet both files must be fetched again. With
// 0.0.60 the packaged version of `wx1` is enough, so nothing is requested.
test.each([
  ['0.0.61', ['0.0.61', 2]],
  ['0.0.60', ['0.0.60', 0]],
])('lost settings lock nobody out when the server has %s', async (version, outcome) => {
  await start();
  game.files.delete(SETTINGS);
  updateServerAnswers({ mini_version: { version } });
  expect(await start()).toEqual(outcome);
});

test.each([
  ['wxgame', 'onCheckForUpdate', true, 0],
  ['wxgame', 'onUpdateFailed', true, 0],
  ['wxgame', 'onUpdateReady', false, 1],
  ['ttgame', 'never', true, 0],
] as const)('a newer package on %s, %s: goes on is %s', async (type, event, goesOn, applied) => {
  const updates = {
    onCheckForUpdate: vi.fn(),
    onUpdateReady: vi.fn(),
    onUpdateFailed: vi.fn(),
    applyUpdate: vi.fn(),
  };
  const showModal = vi.fn(({ success }) => success({ confirm: true }));
  runAsMiniGame(type, { getUpdateManager: () => updates, showModal });
  const over = vi.fn();
  void checkMiniGamePackageUpdate().then(over);
  // Takes the callback from the mock's first call, so `checkMiniGamePackageUpdate` has to register
  // it before it first awaits anything.
  if (event !== 'never') updates[event].mock.calls[0][0]({ hasUpdate: false });
  await runFrames(testClock, 0.1);
  expect([over.mock.calls.length > 0, updates.applyUpdate.mock.calls.length]).toEqual([goesOn, applied]);
});
