// Runs in the page of the game: a crowd that chases the hero, against as many sprites and texts in plain PixiJS.
import { type Container, NineSliceSprite, Sprite, type WebGLRenderer } from 'pixi.js';
import { endBrawl, startBrawl } from '../../../src/battle/views/testing';
import { Flat } from '../../../src/engine/flat';
import { Scheduler } from '../../../src/engine/scheduler';
import { stage } from '../../../src/engine/stage';
import { HomeView } from '../../../src/features/home/home_view';
import { Vec2 } from '../../../src/framework/geometry';
import { Logger, LogLevel } from '../../../src/framework/logger';
import { ScreenManager } from '../../../src/framework/screens';
import { Leader } from '../../../src/hero/role/leader';
import { ownerOf } from '../../../src/kit/objects/object';
import { TextField } from '../../../src/kit/text/text';
import { enter, play, step } from './driven_game';
import { quantile } from './turns';

declare const gc: () => void;
declare const performance: Performance & { memory: { usedJSHeapSize: number } };

/** Those that come near, and those that shoot. */
const kinds = [1001, 1002, 1003, 1006, 1008, 1009];
const crowd = (count: number) => Array.from({ length: count }, (_, index) => kinds[index % kinds.length]);

const TURNS = 30;

let strokes = 0;

/** Only the script's time is wanted: strokes are counted, and not made. */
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

function countDrawn(node: Container, count = { sprites: 0, texts: 0 }): typeof count {
  const owner = ownerOf(node);
  if (!node.visible) return count;
  if (node instanceof Flat) countDrawn(node.content, count);
  else if (owner instanceof TextField) count.texts += owner.text ? 1 : 0;
  else if (node instanceof Sprite || node instanceof NineSliceSprite) count.sprites++;
  else for (const child of node.children) countDrawn(child, count);
  return count;
}

/** The crowd strikes in volleys, and the numbers come and go with them. */
async function countDrawnOnAverage(): Promise<{ sprites: number; texts: number }> {
  const looks = 100;
  const sum = { sprites: 0, texts: 0 };
  for (let look = 0; look < looks; look++) {
    await play(0.1);
    countDrawn(stage.app.stage, sum);
  }
  return { sprites: Math.round(sum.sprites / looks), texts: Math.round(sum.texts / looks) };
}

function importApart(): Promise<typeof import('./plain_scene')> {
  const frame = document.body.appendChild(Object.assign(document.createElement('iframe'), { hidden: true }));
  const { Function: FunctionThere } = frame.contentWindow as typeof window;
  return FunctionThere('url', 'return import(url)')(`${location.origin}/tools/bench/pages/plain_scene.ts`);
}

/** Milliseconds of one frame, when so many are made in one beat of the screen. */
async function timeBeat(frame: () => void, frames: number): Promise<number> {
  await new Promise(requestAnimationFrame);
  const begun = performance.now();
  // What a frame leaves to its promises belongs to it.
  for (let count = 0; count < frames; count++) await frame();
  return (performance.now() - begun) / frames;
}

/** The middle time of a frame of each. They take turns, so that all meet the same disturbances. */
async function timeInTurns(
  scenes: (() => void)[],
  beatsInTurn: number,
  framesInBeat: number,
): Promise<number[]> {
  const times = scenes.map((): number[] => []);
  for (let turn = 0; turn < TURNS; turn++) {
    for (const [index, frame] of scenes.entries()) {
      for (let beat = 0; beat < beatsInTurn; beat++) times[index].push(await timeBeat(frame, framesInBeat));
    }
  }
  return times.map(own => quantile(own, 0.5));
}

/** Milliseconds of the game's whole frame and of its simulation alone, each beside those of a plain frame. */
async function timeFrames() {
  await startChase(60);
  // Until the compiler has done its work.
  await play(15);
  const { sprites, texts } = await countDrawnOnAverage();
  const { plainScene } = await importApart();
  const plain = await plainScene(sprites, texts);
  const backToBack = await timeInTurns([gameFrame, plain], 1, 50);
  // After a pause every frame is slow, also one with next to nothing in it, which brings the two closer together.
  const asPlayed = await timeInTurns([gameFrame, plain, await plainScene(1, 0)], 15, 1);
  ScreenManager.inst.getView<HomeView>(HomeView.URL)?.battleCom?.dispose();
  const simulation = await timeInTurns([step, plain], 15, 1);
  endBrawl();
  return { asPlayed, simulation, backToBack, sprites, texts };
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
  const frames = await timeFrames();
  const drawCalls = [await countDrawCalls(15), await countDrawCalls(60), await countDrawCalls(120)];
  const early = await heapAfter(5);
  return { frames, drawCalls, textures, heapRatio: (await heapAfter(45)) / early };
}
