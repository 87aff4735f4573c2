// Runs in the browser: the same moving sprites on the game's stage and in plain PixiJS.
import { Application, type Container, Sprite, Texture } from 'pixi.js';
import { Scheduler } from '../../../src/engine/scheduler';
import { stage } from '../../../src/engine/stage';

const spriteCount = 1000;
const warmUp = 5;
const rounds = 60;
/** The page's clock is too coarse for a single frame. */
const framesInRound = 10;

interface Times {
  moving: number;
  idle: number;
}

function addSprites(parent: Container): Sprite[] {
  return Array.from({ length: spriteCount }, (_, index) =>
    parent.addChild(new Sprite({ texture: Texture.WHITE, x: index % 480, y: (index * 7) % 800, scale: 8 })),
  );
}

function move(sprites: Sprite[]): void {
  for (const sprite of sprites) sprite.x = (sprite.x + 1) % 480;
}

function median(values: number[]): number {
  return values.sort((a, b) => a - b)[values.length >> 1];
}

/** Median times of one frame each, taken in turns so that both meet the same disturbances. */
async function compare(first: () => void, second: () => void): Promise<[number, number]> {
  const times: [number[], number[]] = [[], []];
  for (let round = 0; round < warmUp + rounds; round++) {
    for (const [index, frame] of [first, second].entries()) {
      // Lets the graphics process finish what the last round gave it.
      await new Promise(requestAnimationFrame);
      const begun = performance.now();
      for (let i = 0; i < framesInRound; i++) frame();
      if (round >= warmUp) times[index].push((performance.now() - begun) / framesInRound);
    }
  }
  return [median(times[0]), median(times[1])];
}

/** Milliseconds of one frame. */
export async function measure(): Promise<{ engine: Times; plain: Times }> {
  await stage.init();
  stage.app.ticker.stop();
  const plain = new Application();
  await plain.init({ preference: 'webgl', antialias: true, autoStart: false, width: 480, height: 800 });

  const ours = addSprites(stage.main);
  const theirs = addSprites(plain.stage);
  const engineFrame = () => {
    Scheduler.inst.step(1 / 60);
    stage.app.render();
  };
  const idle = await compare(engineFrame, () => plain.render());
  Scheduler.inst.schedule(ours, () => move(ours));
  const moving = await compare(engineFrame, () => {
    move(theirs);
    plain.render();
  });
  return { engine: { moving: moving[0], idle: idle[0] }, plain: { moving: moving[1], idle: idle[1] } };
}
