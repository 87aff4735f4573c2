// Runs in the page or the worker, before the game.

/** Where the names of the deployment lead on this machine, which has no certificates for them. */
export interface Routes {
  web: string;
  /** The scheme that this host must ask for, with the server's name and port, and where that leads. */
  socket: [asked: string, real: string];
}

export function followRoutes({ web, socket: [asked, real] }: Routes): void {
  const { fetch, WebSocket } = globalThis;
  globalThis.fetch = (url, options) => fetch(String(url).replace('https://web.example.test', web), options);
  globalThis.WebSocket = class extends WebSocket {
    constructor(url: string | URL) {
      if (url !== asked) throw new Error(`No game server at ${url}`);
      super(real);
    }
  };
}

/** Lets a tenth of a second pass in each frame, so that neither a fight nor a retry takes its real time. */
export function hurry(): void {
  const FRAME_MS = 100;
  const { requestAnimationFrame } = globalThis;
  const begun = Date.now();
  let now = 0;
  const tick = () => {
    now += FRAME_MS;
    requestAnimationFrame(tick);
  };
  tick();
  performance.now = () => now;
  Date.now = () => begun + now;
  globalThis.requestAnimationFrame = callback => requestAnimationFrame(() => callback(now));
}

/** Frames that come so fast cannot be afforded with their blurs and glows: outside of `paint` nothing is drawn at all. */
export function spareStrokes(): void {
  const gl = WebGL2RenderingContext.prototype;
  const { paint } = globalThis;
  let painting = false;
  for (const name of ['clear', 'drawArrays', 'drawElements', 'blitFramebuffer'] as const) {
    const stroke = gl[name];
    gl[name] = function (this: WebGL2RenderingContext, ...args: unknown[]) {
      if (painting) Reflect.apply(stroke, this, args);
    };
  }
  globalThis.paint = async () => {
    painting = true;
    await paint();
    painting = false;
  };
}
