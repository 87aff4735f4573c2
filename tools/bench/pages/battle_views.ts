// Runs in the page of the game: a crowd that chases the hero.
import { Container, type WebGLRenderer } from 'pixi.js';
import { bringPictures } from '../../../src/battle/views/pictures';
import { endBrawl, startBrawl } from '../../../src/battle/views/testing';
import { ResourceLoader } from '../../../src/engine/loader';
import { Scheduler } from '../../../src/engine/scheduler';
import { stage } from '../../../src/engine/stage';
import { HomeView } from '../../../src/features/home/home_view';
import { Vec2 } from '../../../src/framework/geometry';
import { Logger, LogLevel } from '../../../src/framework/logger';
import { ScreenManager } from '../../../src/framework/screens';
import { Leader } from '../../../src/hero/role/leader';
import { enter, play, step } from './driven_game';
import { quantile } from './turns';

declare const gc: () => void;

const COMMON = Array.from({ length: 10 }, (_, index) => 1001 + index);
const BOSSES = [1102, 1103, 1104, 1105];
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

/** A player's fight begins when they are there. While `play` runs, none would come. */
async function preparePictures(): Promise<void> {
  let coming = true;
  void Promise.resolve(bringPictures([...COMMON, ...BOSSES])).finally(() => {
    coming = false;
  });
  while (coming) {
    step();
    await new Promise(requestAnimationFrame);
  }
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
  startBrawl({ monsters: [...COMMON, ...COMMON, 1103], life: 3 });
  await play(20, 5);
  const held = (stage.app.renderer as WebGLRenderer).texture.managedTextures.filter(Boolean);
  const bytes = held.reduce((sum, { pixelWidth, pixelHeight }) => sum + 4 * pixelWidth * pixelHeight, 0);
  endBrawl();
  return bytes / 2 ** 20;
}

function drawnIn(node: Container): Container[] {
  return [node, ...node.children.flatMap(drawnIn)];
}

/** Gives its fighters, and all that is drawn of it. */
async function fight(): Promise<WeakRef<object>[]> {
  const { combat, monsters } = startBrawl({ monsters: [...crowd(10), ...BOSSES], life: 0.1 });
  await play(2, 10);
  const page = ScreenManager.inst.getView<HomeView>(HomeView.URL)?.battleCom;
  if (!page) throw new Error('The battle is not shown');
  const members = [combat, ...monsters, ...drawnIn(page.node)].map(member => new WeakRef<object>(member));
  endBrawl();
  return members;
}

/** How much of so many battles is still in memory when they are over; what goes back into a pool is not counted. */
async function countKept(battles: number): Promise<number> {
  const members: WeakRef<object>[] = [];
  for (let battle = 0; battle < battles; battle++) members.push(...(await fight()));
  // The last one stays until the next begins.
  await fight();
  await play(5, 10);
  await ResourceLoader.inst.waitIdle();
  gc();
  const kept = members.flatMap(member => member.deref() ?? []);
  return kept.filter(member => !(member instanceof Container) || member.destroyed).length;
}

export async function measure(battles: number) {
  countStrokes();
  await enter();
  await preparePictures();
  // The console keeps what it is told.
  Logger.level = LogLevel.ERROR;
  const textures = await textureMegabytes();
  const frameMs = await timeFrame(60);
  const drawCalls = [await countDrawCalls(15), await countDrawCalls(60), await countDrawCalls(120)];
  return { frameMs, drawCalls, textures, kept: await countKept(battles) };
}
