// Runs in the browser: the same moving sprites on the game's stage and in plain PixiJS.
import { Application, type Container, Sprite, Texture } from 'pixi.js';
import { Scheduler } from '../../../src/engine/scheduler';
import { stage } from '../../../src/engine/stage';
import { compare } from './turns';

const spriteCount = 1000;

interface Times {
  moving: number;
  idle: number;
}

/**
 * Both scenes get the same layout, so that they draw equal work. Sprite 500, for example, starts
 * at x 20 (500 % 480) and y 300 (3500 % 800).
 */
function addSprites(parent: Container): Sprite[] {
  return Array.from({ length: spriteCount }, (_, index) =>
    parent.addChild(new Sprite({ texture: Texture.WHITE, x: index % 480, y: (index * 7) % 800, scale: 8 })),
  );
}

function move(sprites: Sprite[]): void {
  for (const sprite of sprites) sprite.x = (sprite.x + 1) % 480;
}

/** Milliseconds of one frame. */
export async function measure(): Promise<{ engine: Times; plain: Times }> {
  await stage.init();
  // Frames are then made only by engineFrame, so the ticker adds none of its own between the
  // timings.
  stage.app.ticker.stop();
  const plain = new Application();
  await plain.init({ preference: 'webgl', antialias: true, autoStart: false, width: 480, height: 800 });

  const ours = addSprites(stage.main);
  const theirs = addSprites(plain.stage);
  const engineFrame = () => {
    Scheduler.inst.step(1 / 60);
    stage.app.render();
  };
  // Idle has to be measured first: nothing takes the job scheduled below off again, and it would
  // move the sprites during this comparison too.
  const idle = await compare(engineFrame, () => plain.render());
  Scheduler.inst.schedule(ours, () => move(ours));
  const moving = await compare(engineFrame, () => {
    move(theirs);
    plain.render();
  });
  // compare answers in the order of its arguments: index 0 is the engine, 1 is plain PixiJS.
  return { engine: { moving: moving[0], idle: idle[0] }, plain: { moving: moving[1], idle: idle[1] } };
}
