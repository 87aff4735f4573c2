// Sprites and texts that plain PixiJS moves. To be loaded into a page of its own: beside the game, PixiJS is compiled
// for all the kinds of nodes that the game has, and takes up to twice as long for these.
import { Application, Sprite, Text, Texture } from 'pixi.js';

/** Answers what makes one frame. Only the script's time is wanted, so no strokes are made. */
export async function plainScene(sprites: number, texts: number): Promise<() => void> {
  for (const name of ['drawArrays', 'drawElements', 'clear'] as const) {
    WebGL2RenderingContext.prototype[name] = () => {};
  }
  const app = new Application();
  await app.init({ preference: 'webgl', antialias: true, autoStart: false, width: 480, height: 800 });
  const parts = Array.from({ length: sprites + texts }, (_, index) => {
    const part =
      index < sprites ? new Sprite(Texture.WHITE) : new Text({ text: `${index}%`, style: { fontSize: 14 } });
    part.position.set(index % 480, (index * 7) % 800);
    return app.stage.addChild(part);
  });
  return () => {
    for (const part of parts) part.position.set((part.x + 1) % 480, (part.y + 1) % 800);
    app.render();
  };
}
