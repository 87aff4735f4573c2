/*
 * Tests the loader together with the library and the chain of steps, with a small table of texts
 * in place of the file system. `host.readFile` notes each address it is asked for, which shows how
 * often and where the loader reads. Before each test the loader is made anew and the library gets
 * its plain settings, so neither loaded files nor digests carry over.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { type LoaderStep, loaderChain } from './chain';
import { host } from './host';
import { assetLibrary, type LibrarySettings } from './library';

// PixiJS asks for it while it is imported.
vi.stubGlobal('navigator', { userAgent: '' });
/**
 * Imported here and not above: static imports run before any statement of the module, so the stub
 * would come too late.
 */
const { AssetType, ResourceLoader, registerPrefab } = await import('./loader');

/**
 * By these settings "config/all" lies at res/import/a1.json and "share/invite" at
 * res/raw-assets/d4.png. "ui/common" names two files, which only their type tells apart.
 */
const settings: LibrarySettings = {
  libraryPath: 'res/import',
  rawAssetsBase: 'res/raw-',
  rawAssets: {
    assets: {
      a1: ['config/all.json', 'json'],
      b2: ['ui/common.json', 'json'],
      c3: ['ui/common.png', 'texture'],
      d4: ['share/invite.png', 'texture'],
    },
  },
  packedAssets: {},
};

/**
 * The second entry is the first file under a name with the digest "0f"; its different version
 * shows which of the two was read.
 */
const files: Record<string, string> = {
  'res/import/a1.json': '{"version":1}',
  'res/import/a1.0f.json': '{"version":2}',
  'res/import/b2.json': '{"package":"common"}',
};
const read: string[] = [];
const { readFile } = host;

beforeEach(() => {
  read.length = 0;
  ResourceLoader.inst = new ResourceLoader();
  assetLibrary.init(settings);
  host.readFile = async address => {
    // Noted before the check, so that failed reads count too.
    read.push(address);
    if (!files[address]) throw new Error(`no ${address}`);
    return new TextEncoder().encode(files[address]).buffer;
  };
});

afterEach(() => {
  host.readFile = readFile;
});

test('path and type name one file, which is read once', async () => {
  const loader = ResourceLoader.inst;
  // Both loads start before either has finished, and still share one read and one object.
  const [first, second] = await Promise.all([
    loader.load('config/all'),
    loader.load('config/all', AssetType.Json),
  ]);
  expect(first).toEqual({ version: 1 });
  expect(second).toBe(first);
  expect(loader.getLoaded('config/all')).toBe(first);
  expect(read).toEqual(['res/import/a1.json']);

  loader.release(first as object);
  expect(loader.getLoaded('config/all')).toBeNull();

  // Without a type both "ui/common" files match, which is an error and not a choice; a type that
  // fits no file fails likewise.
  await expect(loader.load('ui/common')).rejects.toThrow('2 files');
  expect(await loader.load('ui/common', AssetType.Json)).toEqual({ package: 'common' });
  await expect(loader.load('config/all', AssetType.Audio)).rejects.toThrow('0 files');
  expect(loader.filePath('resources/share/invite.png')).toBe('res/raw-assets/d4.png');
});

test('a failed load is tried again', async () => {
  const file = files['res/import/a1.json'];
  // The file is missing for the first load only. The second succeeds, so the failure was not kept.
  delete files['res/import/a1.json'];
  await expect(ResourceLoader.inst.load('config/all')).rejects.toThrow();
  files['res/import/a1.json'] = file;
  expect(await ResourceLoader.inst.load('config/all')).toEqual({ version: 1 });
});

test('a prefab is a function under a path', async () => {
  const node = {} as never;
  registerPrefab('prefabs/box', () => node);
  const prefab = await ResourceLoader.inst.load<{ instantiate(): unknown }>('prefabs/box', AssetType.Prefab);
  expect(prefab.instantiate()).toBe(node);
});

test('steps of the chain may give the content, an error, or hand the item on', async () => {
  const seen: string[] = [];
  const added: LoaderStep = {
    id: 'added',
    async: true,
    next: null,
    handle(item, done) {
      seen.push(item.rawUrl);
      // Only the first call of `done` counts: the error for b2 and the text for the other file
      // both stand, although `done(null)` follows.
      if (item.rawUrl.includes('b2')) done({ status: 0, errorMessage: 'refused' });
      else done(null, '{"version":"from the step"}');
      done(null);
    },
  };
  const first = loaderChain.steps[0];
  loaderChain.insertAfter(first, added);
  expect(first.next).toBe(added);
  // The reading comes first here and gives the content itself.
  expect(await ResourceLoader.inst.load('config/all')).toEqual({ version: 1 });
  expect(seen).toEqual([]);

  // The digest turns the address a1.json into a1.0f.json.
  assetLibrary.init({ ...settings, md5AssetsMap: { a1: '0f' } });
  loaderChain.remove(added);
  // Between the digest and the reading, the step is asked before any file is read, so its own
  // content is used.
  loaderChain.insertAfter(loaderChain.digestStep as LoaderStep, added);
  // The loader before still holds "config/all" and would not go through the chain again.
  ResourceLoader.inst = new ResourceLoader();
  expect(await ResourceLoader.inst.load('config/all')).toEqual({ version: 'from the step' });
  await expect(ResourceLoader.inst.load('ui/common', AssetType.Json)).rejects.toThrow('refused');

  loaderChain.remove(added);
  // Removing a step that is already gone must not take out another one, as the count at the end
  // confirms.
  loaderChain.remove(added);
  ResourceLoader.inst = new ResourceLoader();
  // With the step gone the digest still applies, so version 2 comes from a1.0f.json.
  expect(await ResourceLoader.inst.load('config/all')).toEqual({ version: 2 });
  expect(loaderChain.steps).toHaveLength(2);
});

test('when nothing comes for long, all who wait are told, and may ask again', async () => {
  // Only the intervals are faked; promises and other timers run as usual.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  onTestFinished(() => void vi.useRealTimers());
  const { readFile } = host;
  host.readFile = address => (address.includes('b2') ? new Promise(() => {}) : readFile(address));
  const loader = ResourceLoader.inst;
  const told = vi.fn();
  loader.load('ui/common', AssetType.Json).catch(told);
  // The wait counts from the last file that came, not from the start of each load. "config/all"
  // arrives after 29 seconds, so at 58 seconds nobody is told; at 60, after 31 seconds of silence,
  // the waiting load fails.
  await vi.advanceTimersByTimeAsync(29_000);
  await loader.load('config/all');
  await vi.advanceTimersByTimeAsync(29_000);
  expect(told).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(2000);
  expect(told).toHaveBeenCalledOnce();
  host.readFile = readFile;
  // The load that was given up is not waited for again: asking anew reads the file afresh.
  expect(await loader.load('ui/common', AssetType.Json)).toEqual({ package: 'common' });
});
