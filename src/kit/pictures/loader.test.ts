/*
 * Checks a loader by what its users can see: the texture, the events, the frame, and the calls to
 * its two static hooks. `holdLoads` fills those hooks and keeps each request open, so that a test
 * decides in which order pictures come or fail. Retries and clips depend on time, which the tests
 * advance with `runFrames`, in seconds.
 */
import '../headless';
import { Texture, TextureSource } from 'pixi.js';
import { afterEach, expect, test, vi } from 'vitest';
import { runFrames } from '../../engine/testing';
import { Deferred } from '../../framework/async';
import { testClock } from '../../framework/testing';
import { kitHost } from '../host';
import { packages } from '../packages/packages';
import { addItems } from '../testing';
import { Loader } from './loader';

packages.add({
  package: 'art',
  id: 'art-----',
  pictures: { dot: { size: [30, 20], color: '#ffffff' } },
  clips: { burst: { size: [50, 50], src: 'art', frames: 4, ms: 100 } },
  items: {},
});
addItems({ box: { size: [40, 40] } });

/** Loads that wait for the test to deliver them. */
function holdLoads() {
  // Kept in the order of asking, so an index picks one request even when its address was asked for
  // twice.
  const waiting: { url: string; deliver(): void; fail(): void }[] = [];
  const freed: string[] = [];
  Loader.loadExtenalResFn = (url, _type, done) => {
    const asset = new Texture();
    waiting.push({
      url,
      deliver: () => done(null, url, asset),
      fail: () => done(`load ${url} failed`, url, null),
    });
  };
  Loader.freeExtenalResFn = url => freed.push(url);
  return { waiting, freed };
}

// The hooks are static and would otherwise serve the loaders of the next test too.
afterEach(() => {
  Loader.loadExtenalResFn = null;
  Loader.freeExtenalResFn = null;
});

test('every delivered picture is freed once, however addresses and deliveries overtake each other', () => {
  const { waiting, freed } = holdLoads();
  const loader = new Loader();
  for (const url of ['a', 'b', 'a']) loader.url = url;
  // This answers the first 'a', which 'b' has replaced. It is given back although 'a' is wanted
  // again, because a load counts only for the change in which it began.
  waiting[0]?.deliver();
  expect([freed, loader.texture]).toEqual([['a'], null]);
  waiting[2]?.deliver();
  waiting[1]?.deliver();
  expect(freed).toEqual(['a', 'b']);
  expect(loader.texture).not.toBeNull();

  loader.url = 'c';
  expect(freed).toEqual(['a', 'b', 'a']);
  waiting[3]?.fail();
  loader.url = 'd';
  loader.dispose();
  waiting[4]?.deliver();
  expect(freed).toEqual(['a', 'b', 'a', 'd']);
});

test('a picture that has not come is asked for again, for as long as it is wanted', async () => {
  const { waiting } = holdLoads();
  const loader = new Loader();
  loader.url = 'a';
  // The pause starts at 2 seconds and doubles after a failure; the extra 0.1 lets the timer come
  // due.
  for (const pause of [2, 4]) {
    waiting.at(-1)?.fail();
    await runFrames(testClock, pause + 0.1);
  }
  waiting.at(-1)?.deliver();
  expect(loader.texture).not.toBeNull();
  loader.url = 'b';
  waiting.at(-1)?.fail();
  loader.url = '';
  // Longer than the first pause: a repeat for 'b' would show up here if the emptied address did
  // not rule it out.
  await runFrames(testClock, 3);
  expect(waiting.map(({ url }) => url)).toEqual(['a', 'a', 'a', 'b']);
});

test('work that waits for a picture ends when that has come or failed, and keeps no hold on it', async () => {
  const { waiting, freed } = holdLoads();
  const ended: string[] = [];
  // The work itself is already done, so only the pictures hold these promises back.
  const waits = ['a', 'b'].map(url => Loader.withPicture(url, Promise.resolve()).then(() => ended.push(url)));
  await runFrames(testClock, 0.1);
  expect(ended).toEqual([]);
  waiting[0]?.deliver();
  waiting[1]?.fail();
  await Promise.all(waits);
  expect(freed).toEqual(['a']);
});

test('tells of package items inside the assignment, and of what cannot be shown', () => {
  const loader = new Loader();
  const seen: string[] = [];
  loader.node.on('onloaded', () => seen.push(`${loader.sourceWidth}x${loader.sourceHeight}`));
  loader.node.on('onerror', () => seen.push('error'));
  loader.autoSize = true;
  // The last address has no entry. It clears the box and reports an error, yet the width stays 40,
  // since a source size of 0 leaves the loader's own size alone.
  for (const url of ['ui://art/dot', 'ui://art/burst', 'ui://test/box', 'ui://art/none']) loader.url = url;
  expect(seen).toEqual(['30x20', '50x50', '40x40', 'error']);
  expect([loader.component, loader.width]).toEqual([null, 40]);
});

test('a clip that comes late is drawn where it is shown, and keeps nothing that has shown it', async () => {
  const file = new Deferred<Texture>();
  const texture = vi.spyOn(kitHost, 'texture').mockReturnValue(file.promise);
  packages.add({
    package: 'late',
    id: 'late----',
    clips: { burst: { size: [50, 50], src: 'late', frames: 1, cut: [0, 0, 50, 50] } },
    items: {},
  });
  const show = () => Object.assign(new Loader(), { url: 'ui://late/burst' });
  const part = show().texture as Texture;
  const right: number[] = [];
  part.on('update', () => right.push(part.uvs.x1));
  file.resolve(new Texture({ source: new TextureSource({ width: 100, height: 100 }) }));
  await file.promise;
  // The cut is 50 wide on a sheet of 100, so its right edge lies at 50 / 100.
  expect(right.at(-1)).toBe(0.5);
  show().dispose();
  expect(part.listenerCount('update')).toBe(0);
  texture.mockRestore();
});

test('a clip plays its frames so many times and tells once how it ended', async () => {
  const loader = new Loader();
  const ends: unknown[] = [];
  loader.setPlay(0, -1, 1, -1, finished => ends.push(['empty', finished]));
  loader.url = 'ui://art/burst';
  // Frames 1, 2, 1, 2 at 0.1 s each take 0.4 s: after 0.35 s the second 2 is shown, after 0.45 s
  // the play is over and frame 0 rests.
  loader.setPlay(1, 2, 2, 0, finished => ends.push(['twice', finished]));
  await runFrames(testClock, 0.35);
  expect([loader.frame, ends]).toEqual([2, [['empty', false]]]);
  await runFrames(testClock, 0.1);
  expect([loader.frame, ends.at(-1)]).toEqual([0, ['twice', true]]);

  loader.setPlay(0, -1, 1, -1, finished => ends.push(['replaced', finished]));
  // A start beyond the 4 frames ends up at the last one, frame 3.
  loader.setPlay(9, 2, -1, -1, finished => ends.push(['disposed', finished]));
  expect(loader.frame).toBe(3);
  loader.dispose();
  await runFrames(testClock, 1);
  expect(ends.slice(2)).toEqual([
    ['replaced', false],
    ['disposed', false],
  ]);
});
