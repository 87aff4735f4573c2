/*
 * Follows files from the package, the device or the update server to the loader, on a fake host
 * whose server and disk are plain maps. Each test begins with a new game and an index already read
 * from its disk; loads then pass through RemoteAssetDownloader, and MiniGameFileSystem holds the
 * saved copies. The tests judge by what comes back, by the number of requests and by the files
 * left on the disk.
 */
import '../testing';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { loaderChain } from '../../engine/chain';
import type { FakeMiniGame } from '../../engine/fakes';
import { miniGameHost } from '../../engine/host';
import { assetLibrary, type LibrarySettings } from '../../engine/library';
import { ResourceLoader } from '../../engine/loader';
import { runFrames } from '../../engine/testing';
import { testClock } from '../../framework/testing';
import { runAsMiniGame } from '../testing';
import { MiniGameFileSystem } from './mini_game_file_system';
import { RemoteAssetDownloader } from './remote_asset_downloader';

const REMOTE = 'static/remote-assets/qqgame/qq1/';
const ROOT = 'wxfile://usr/';
/**
 * A function, because the host is set up anew before each test.
 */
const disk = () => miniGameHost().getFileSystemManager();
let game: FakeMiniGame;

/** Gives the content of data, the address of a medium, or the error. */
function load(url: string, rawUrl = url): Promise<unknown> {
  const item = { type: url.split('.').at(-1) ?? '', url, rawUrl, states: {} };
  // An error resolves to its message instead of rejecting, so that tests compare it like content.
  // item.url is read only in the callback, and so shows an address that was changed on the way.
  return new Promise(resolve => {
    void RemoteAssetDownloader.inst.handle(item, (error, content) =>
      resolve(error?.errorMessage ?? content ?? item.url),
    );
  });
}

/**
 * Index and folder map begin empty, as after a restart, while the disk of the fake keeps its
 * files.
 */
async function startAgain(): Promise<void> {
  MiniGameFileSystem.inst = new MiniGameFileSystem();
  await MiniGameFileSystem.inst.initFilePathInfos();
}

beforeEach(async () => {
  game = runAsMiniGame('qqgame');
  game.web.set(`${REMOTE}res/a/far.json`, 'far').set(`${REMOTE}res/a/far.png`, 'picture');
  await MiniGameFileSystem.inst.initFilePathInfos();
});

test('a file comes from the package, else from the device, else once from the server', async () => {
  const mkdir = vi.spyOn(disk(), 'mkdir');
  game.files.set('res/near.json', 'near');
  const all = () =>
    Promise.all(
      ['res/near.json', 'res/a/far.json', 'res/a/far.png', 'https://x/y.png'].map(url => load(url)),
    );
  const served = ['near', 'far', `${ROOT}res/a/far.png`, 'https://x/y.png'];
  expect([await all(), await all()]).toEqual([served, served]);
  // Two rounds make one request for each of the two remote files, and one mkdir each for res and
  // res/a: later saves find the folder's promise in the map.
  expect([game.requests.length, mkdir.mock.calls.length]).toEqual([2, 2]);
});

test('a missing file is asked for 30 times', async () => {
  expect(await load('res/none.png')).toBe(`Download file failed: ${REMOTE}res/none.png`);
  expect(game.requests).toHaveLength(30);
});

test('on a full disk a file is served all the same, and saved when there is room again', async () => {
  // Only the first mkdir fails. mkdirs then forgets the folder, so the second load can make it.
  vi.spyOn(disk(), 'mkdir').mockRejectedValueOnce(new Error('full'));
  expect([await load('res/a/far.png'), await load('res/a/far.png')]).toEqual([
    'wxfile://tmp/1',
    `${ROOT}res/a/far.png`,
  ]);
});

/** The host unpacks half a file of an archive, and then ends like this. */
function unpackHalf(end: () => Promise<void>): Promise<boolean> {
  game.web.set(`${REMOTE}ui.zip`, {}).set(`${REMOTE}res/raw-assets/a.txt`, 'whole');
  vi.spyOn(disk(), 'unzip').mockImplementation(() => {
    game.files.set(`${ROOT}res/raw-assets/a.txt`, 'wh');
    return end();
  });
  // Fetches only while isNewDownloader is true, as beforeEach leaves it; otherwise the answer
  // would be true at once.
  return MiniGameFileSystem.inst.loadRemoteRawAssetsZipFile('ui.zip', () => {});
}

const archives = () => [...game.files.keys()].filter(path => path.endsWith('.zip'));

test('an archive that fills the disk leaves no half of a file behind', async () => {
  expect(await unpackHalf(() => Promise.reject(new Error('full')))).toBe(false);
  expect([await load('res/raw-assets/a.txt'), archives()]).toEqual(['whole', []]);
});

test('nor does one that was being unpacked when the game was closed', async () => {
  void unpackHalf(() => new Promise(() => {}));
  // Lets the download get as far as unzip, which never ends. The archive still lying there tells
  // the next start to drop the folder.
  await runFrames(testClock, 0.1);
  await startAgain();
  expect([await load('res/raw-assets/a.txt'), archives()]).toEqual(['whole', []]);
});

test.each([
  ['nothing', '', 'Empty file'],
  ['garbage', '<html>', 'JSON'],
])('a file that has brought %s fails once, and is then fetched again', async (_, content, error) => {
  const rawAssets: LibrarySettings['rawAssets'] = { assets: { id: ['tables.json', 'json'] } };
  assetLibrary.init({ libraryPath: 'res', rawAssetsBase: '', rawAssets, packedAssets: {} });
  loaderChain.setDownload(RemoteAssetDownloader.inst);
  onTestFinished(() => loaderChain.remove(RemoteAssetDownloader.inst));
  const loader = new ResourceLoader();
  game.web.set(`${REMOTE}res/id.json`, content);
  await expect(loader.load('tables')).rejects.toThrow(error);
  game.web.set(`${REMOTE}res/id.json`, '[1]');
  expect(await loader.load('tables')).toEqual([1]);
});

test('the next start knows what was saved, and deletes it when a newer version of it comes', async () => {
  game.web.set(`${REMOTE}res/a/far.2.png`, 'newer');
  await load('res/a/far.png');
  MiniGameFileSystem.inst.startSaveFileHeartbeat();
  // 61 seconds exceed the 60 of SAVE_MS, so the changed index reaches the disk.
  await runFrames(testClock, 61, 1);
  expect(MiniGameFileSystem.inst.isNewDownloader).toBe(true);

  await startAgain();
  // The index goes by rawUrl: both versions are "far" with ".png", so the stored path differs from
  // the new one and its file is deleted. Had the index not been saved, the old copy would stay.
  // Nobody awaits the deletion, hence the frames that follow.
  await load('res/a/far.2.png', 'res/a/far.png');
  await runFrames(testClock, 0.1);
  expect([MiniGameFileSystem.inst.isNewDownloader, game.files.has(`${ROOT}res/a/far.png`)]).toEqual([
    false,
    false,
  ]);
});

test('a name with ".." fetches and writes nothing', async () => {
  const before = [...game.files.keys()];
  expect(await load('res/import/../../../evil.json')).toContain('Not a path of the game');
  expect(await MiniGameFileSystem.inst.loadRemoteImportZipFile('../evil.zip', () => {})).toBe(false);
  expect([game.requests, [...game.files.keys()]]).toEqual([[], before]);
});
