// Runs in the page of the game: a crowd that chases the hero.
import type { WebGLRenderer } from 'pixi.js';
import { endBrawl, startBrawl } from '../../../src/battle/views/testing';
import { Scheduler } from '../../../src/engine/scheduler';
import { stage } from '../../../src/engine/stage';
import { Vec2 } from '../../../src/framework/geometry';
import { Logger, LogLevel } from '../../../src/framework/logger';
import { Leader } from '../../../src/hero/role/leader';
import { enter, play, step } from './driven_game';
import { quantile } from './turns';

declare const gc: () => void;
declare const performance: Performance & { memory: { usedJSHeapSize: number } };

/** Those that come near, and those that shoot. */
const kinds = [1001, 1002, 1003, 1006, 1008, 1009];
const crowd = (count: number) => Array.from({ length: count }, (_, index) => kinds[index % kinds.length]);

/** Frames that are timed. */
const FRAMES = 900;

let strokes = 0;

/** Strokes are counted, and not made: where there is no graphics card they would take all the time. */
function countStrokes(): void {
  for (const name of ['drawArrays', 'drawElements'] as const) {
    WebGL2RenderingContext.prototype[name] = () => void strokes++;
  }
  WebGL2RenderingContext.prototype.clear = () => {};
}

function gameFrame(): void {
  step();
  stage.app.render();
}

/** Nobody dies, all are hurt, and the hero is carried round in a circle so that nobody comes to rest. */
async function startChase(fighters: number): Promise<void> {
  const { combat, monsters } = startBrawl({ monsters: crowd(fighters - 1), life: 1e4 });
  const hero = Leader.inst.playerChar;
  const centre = hero.liveEntity?.pos ?? new Vec2();
  for (const monster of monsters) monster.doLose(monster.hp * Math.random() * 0.9);
  let angle = 0;
  Scheduler.inst.schedule(combat.world, seconds => {
    angle += seconds;
    const { x, y } = centre.add(new Vec2(120, 0).rotate(angle));
    hero.liveEntity?.moveTo(x, y);
    if (hero.hp < hero.getPropVal('THP') / 2) hero.doHeal(hero.hp);
  });
  await play(3);
}

/** Milliseconds that the script takes for a frame, one to a beat of the screen: the middle one of many. */
async function timeFrame(fighters: number): Promise<number> {
  await startChase(fighters);
  // Until the compiler has done its work.
  await play(15);
  const times: number[] = [];
  while (times.length < FRAMES) {
    await new Promise(requestAnimationFrame);
    const begun = performance.now();
    // What a frame leaves to its promises belongs to it.
    await gameFrame();
    times.push(performance.now() - begun);
  }
  endBrawl();
  return quantile(times, 0.5);
}

async function countDrawCalls(fighters: number): Promise<[fighters: number, calls: number]> {
  await startChase(fighters);
  const calls = Array.from({ length: 120 }, () => {
    strokes = 0;
    gameFrame();
    return strokes;
  });
  endBrawl();
  return [fighters, quantile(calls, 0.5)];
}

/** All that has been drawn since the start, after a fight with every common monster and a boss. */
async function textureMegabytes(): Promise<number> {
  const common = Array.from({ length: 20 }, (_, index) => 1001 + (index % 10));
  startBrawl({ monsters: [...common, 1103], life: 3 });
  await play(20, 5);
  const held = (stage.app.renderer as WebGLRenderer).texture.managedTextures.filter(Boolean);
  const bytes = held.reduce((sum, { pixelWidth, pixelHeight }) => sum + 4 * pixelWidth * pixelHeight, 0);
  endBrawl();
  return bytes / 2 ** 20;
}

async function heapAfter(battles: number): Promise<number> {
  for (let battle = 0; battle < battles; battle++) {
    startBrawl({ monsters: [...crowd(10), 1102, 1103, 1104, 1105], life: 0.1 });
    await play(8, 10);
    endBrawl();
  }
  await play(5, 10);
  gc();
  gc();
  return performance.memory.usedJSHeapSize;
}

export async function measure() {
  countStrokes();
  await enter();
  // The console keeps what it is told.
  Logger.level = LogLevel.ERROR;
  const textures = await textureMegabytes();
  const frameMs = await timeFrame(60);
  const drawCalls = [await countDrawCalls(15), await countDrawCalls(60), await countDrawCalls(120)];
  const early = await heapAfter(5);
  return { frameMs, drawCalls, textures, heapRatio: (await heapAfter(45)) / early };
}
