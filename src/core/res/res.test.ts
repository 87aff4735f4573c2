/*
 * Checks who holds an asset and when it is freed, with Files in place of the engine's loader.
 * Assets with a plain path go through the watch dog, which counts loads and users and frees at its
 * tick. Pictures from the web are counted apart, in a map that outlasts each test, so the test
 * that takes them also gives them back.
 */
import '../../kit/headless';
import { Texture } from 'pixi.js';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AssetType, ResourceLoader } from '../../engine/loader';
import { runFrames } from '../../engine/testing';
import { Logger } from '../../framework/logger';
import { testClock } from '../../framework/testing';
import { TimerService } from '../../framework/timers';
import { freeExtenalResFn, getResAsync, loadExtenalResFn, release, retain } from './res';
import { ResReleaseWatchDog } from './res_release_watch_dog';

const icon = 'icon/equip/10315';

/** Files that are there at once, but for "missing". */
class Files {
  readonly loaded = new Map<string, object>();
  readonly freed: object[] = [];

  async load(path: string): Promise<object> {
    if (path.includes('missing')) throw new Error(path);
    if (!this.loaded.has(path)) this.loaded.set(path, { path });
    return this.getLoaded(path) as object;
  }
  async loadRemote(address: string): Promise<object> {
    return { address };
  }
  getLoaded(path: string): object | null {
    return this.loaded.get(path) ?? null;
  }
  release(asset: { path?: string }): void {
    this.loaded.delete(asset.path ?? '');
    this.freed.push(asset);
  }
}

let files = new Files();
/**
 * Lets enough time pass for the watch dog's timer of 2000 ms to fire.
 */
const nextTick = () => runFrames(testClock, 2, 0.5);

beforeEach(() => {
  files = new Files();
  ResourceLoader.inst = files as unknown as ResourceLoader;
  ResReleaseWatchDog.inst = new ResReleaseWatchDog();
  vi.spyOn(Logger, 'error').mockImplementation(() => {});
});

// The constructor of each watch dog adds a timer, and an old one must not tick on in later tests.
afterEach(() => TimerService.inst.removeOwner(ResReleaseWatchDog.inst));

test('an asset is freed at the tick after its last use, unless it has been taken again', async () => {
  // Two loads lay two locks on the path, and the two retains below lift them.
  const [first, second] = await Promise.all([getResAsync(icon), getResAsync(icon)]);
  expect(first).toBe(second);
  retain(icon);
  retain(icon);
  expect(release(icon)).toBe(1);
  await nextTick();
  expect(release(icon)).toBe(0);
  // The entry stays in the queue; the tick drops it because the path has a user again.
  retain(icon);
  await nextTick();
  expect(files.freed).toEqual([]);
  release(icon);
  await nextTick();
  expect(files.freed).toEqual([first]);
});

test('what has been loaded and not yet taken is not freed', async () => {
  await getResAsync(icon);
  retain(icon);
  release(icon);
  const asset = await getResAsync(icon);
  // The second load holds a lock, so the tick puts the entry back in the queue. The next release
  // queues the path a second time, but that entry finds nothing loaded any more, so the asset is
  // freed once.
  await nextTick();
  expect(files.freed).toEqual([]);
  retain(icon);
  release(icon);
  await nextTick();
  expect(files.freed).toEqual([asset]);
});

test('a failed load leaves nothing behind', async () => {
  expect(await getResAsync('missing', AssetType.Json)).toBeNull();
  // The watch dog frees only what the loader has, so the file is put there by hand.
  files.loaded.set('missing', { path: 'now there' });
  retain('missing');
  release('missing');
  await nextTick();
  expect(files.freed).toHaveLength(1);
});

test('pictures from the web are loaded as pictures and freed with their last user', async () => {
  const address = 'https://a/b?c=1';
  const shown: unknown[] = [];
  for (let user = 0; user < 2; user++) {
    await loadExtenalResFn(address, undefined, (error, url, asset) => shown.push([error, url, asset]));
  }
  const picture = { address: 'https://a/b?c=1&file=a.png' };
  expect(shown).toEqual([
    [null, address, picture],
    [null, address, picture],
  ]);
  // Each load brought its own object. This call leaves one user; the next takes the count to 0 and
  // frees both objects without waiting for a tick.
  freeExtenalResFn(address, undefined);
  expect(files.freed).toEqual([]);
  freeExtenalResFn(address, undefined);
  expect(files.freed).toEqual([picture, picture]);
  expect(release(address)).toBe(0);
});

test('pictures of a package belong to it', async () => {
  expect(await getResAsync('ui://none/none', AssetType.SpriteFrame)).toBeNull();
  retain('ui://none/none', Texture.EMPTY);
  expect(release('ui://none/none')).toBeUndefined();
  const answered = vi.fn();
  await loadExtenalResFn('missing', undefined, answered);
  expect(answered).toHaveBeenCalledWith('load missing failed', 'missing', null);
});
