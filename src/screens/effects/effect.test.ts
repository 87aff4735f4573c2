/*
 * Checks at which address a clip is looked up, where an effect is placed, and how its plays end.
 * Two small packages are registered, and the career is set because the package for career effects
 * depends on it. Each test starts with an empty list of ends and a new parent of 200 by 100.
 */
import '../../kit/headless';
import { Container } from 'pixi.js';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { useTables } from '../../core/config/testing';
import { runFrames } from '../../engine/testing';
import { Logger } from '../../framework/logger';
import { testClock } from '../../framework/testing';
import { Career } from '../../hero/role/career';
import { Leader } from '../../hero/role/leader';
import { Component } from '../../kit/objects/component';
import { packages } from '../../kit/packages/packages';
import { EffectMgr } from './effect_mgr';

/** Ends of plays, in their order. */
let ends: string[] = [];
let parent: Component;

/**
 * One run takes 4 x 100 = 400 ms.
 */
const clip = { size: [50, 40] as [number, number], src: 'art', frames: 4, ms: 100 };
const pass = (seconds: number) => runFrames(testClock, seconds, 0.05);

/**
 * Does not wait for the play, so a play that never ends simply leaves no entry.
 */
function note(name: string, play: Promise<boolean>): void {
  void play.then(finished => ends.push(`${name} ${finished}`));
}

beforeAll(() => {
  useTables();
  Leader.inst.career = Career.HUNTER;
  packages.add({ package: 'effect0', id: 'effect0-', clips: { hit: clip }, items: {} });
  packages.add({ package: 'effect2', id: 'effect2-', clips: { hit: clip, arrow: clip }, items: {} });
});

beforeEach(() => {
  ends = [];
  parent = new Component();
  parent.setSize(200, 100);
});

// The shared package comes first, then that of the career, even for a clip that neither has. A
// named package overrides both, and a full address overrides the named package.
test.each([
  ['hit', null, 'ui://effect0/hit'],
  ['arrow', null, 'ui://effect2/arrow'],
  ['none', null, 'ui://effect2/none'],
  ['wolf', 'npc', 'ui://npc/wolf'],
  ['ui://npc/wolf', 'effect0', 'ui://npc/wolf'],
])('the clip %s of the package %s lies at %s', (name, packageName, url) => {
  expect(EffectMgr.inst.newEffect(name, packageName, parent).URL).toBe(url);
});

test('an effect is played at its place and goes when it has ended', async () => {
  vi.spyOn(Logger, 'warn').mockImplementation(() => {});
  for (let i = 0; i < 3; i++) parent.addChild(new Component());
  // An x of 20,000 is out of range, so the effect goes to the middle of its parent, 100, 50. Child
  // index 5 is cut to 2, the last of three children.
  const effect = EffectMgr.inst.newEffect('hit', null, parent, { x: 20_000, y: 0 }, 2, 5);
  // The width is known only now: 100 / 50 gives the scale of 2 checked below, while the width
  // itself stays 50.
  effect.registerOnLoadCb(() => effect.setScale(100 / effect.width, 1));
  note('hit', effect.play());
  expect(parent.childIndex(effect.loader)).toBe(2);
  expect([effect.loader.x, effect.loader.y, effect.width, effect.loader.scaleX]).toEqual([100, 50, 50, 2]);
  // Two runs take 800 ms: at 0.7 s the play still goes on, at 0.85 s it has ended.
  await pass(0.7);
  expect(ends).toEqual([]);
  await pass(0.15);
  expect([ends, effect.valid(), parent.children.length]).toEqual([['hit true'], false, 3]);
});

test('every play ends: when stopped, played anew, without a clip and without a parent', async () => {
  // These plays run without end, so only an outside cause can finish them.
  const make = (name: string, on: Component | Container = parent) =>
    EffectMgr.inst.newEffect(name, null, on, { x: 0, y: 0 }, -1);
  const stopped = make('hit');
  const replayed = make('hit', new Container());
  const outlived = make('hit');
  note('stopped', stopped.play(false));
  stopped.stop();
  note('missing', make('none').play());
  note('first', replayed.play());
  // Ends the first play with false. That one would stop the effect by itself, but it is no longer
  // the newest, so the effect stays valid.
  note('second', replayed.play(false));
  const gone = new Container();
  gone.destroy();
  note('nowhere', make('hit', gone).play(false));
  note('outlived', outlived.play(false));
  await pass(1);
  expect(replayed.valid()).toBe(true);
  // Takes the outlived effect with it. The replayed one hangs in a container of its own and plays
  // on, which is why "second" is missing from the list.
  parent.dispose();
  await pass(0.1);
  expect(ends.sort()).toEqual([
    'first false',
    'missing false',
    'nowhere false',
    'outlived false',
    'stopped false',
  ]);
});
