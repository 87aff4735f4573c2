// Runs in the page, before the game. Without a graphics card nearly all time goes into filling the canvas, which nobody
// looks at between two pictures. The game does all of its work; only its last strokes are dropped.

declare global {
  /** Ends when the canvas shows the game as it is now. It keeps that picture. */
  var paint: () => Promise<void>;
}

export function paintOnDemand(): void {
  const gl = WebGL2RenderingContext.prototype;
  const { bindFramebuffer } = gl;
  let wanted = false;
  let onCanvas = true;

  gl.bindFramebuffer = function (target, framebuffer) {
    if (target !== this.READ_FRAMEBUFFER) onCanvas = framebuffer === null;
    bindFramebuffer.call(this, target, framebuffer);
  };
  for (const name of ['clear', 'drawArrays', 'drawElements'] as const) {
    const stroke = gl[name];
    gl[name] = function (this: WebGL2RenderingContext, ...args: unknown[]) {
      if (wanted || !onCanvas) Reflect.apply(stroke, this, args);
    };
  }

  const nextFrame = () => new Promise(requestAnimationFrame);
  globalThis.paint = async () => {
    // The game hears of a new size of the page one frame before it shows all of it.
    await nextFrame();
    await nextFrame();
    wanted = true;
    await nextFrame();
    wanted = false;
  };
}
