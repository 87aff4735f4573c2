// A mini-game has no page: what PixiJS, the store, the sound and the stage expect of one is made of host functions.
import 'pixi.js/unsafe-eval';
import { DOMAdapter, glUploadImageResource, ImageSource, loadTextures, type TextureSource } from 'pixi.js';
import { build } from '../../framework/build';
import { forwardTime } from '../../framework/clock';
import { fromUtf8, toUtf8 } from '../../framework/codec';
import { DeviceInfo } from '../../framework/device';
import { type HttpResult, setHttpTransport } from '../../framework/http';
import { setStoreBackend } from '../../framework/store';
import { AudioService } from '../audio';
import { type LoaderStep, loaderChain } from '../chain';
import { host, type MiniGameHost } from '../host';
import { pointers } from '../stage';
import { createHostSocket, createMiniGameHost, type HostApi } from './minigame_api';

/** A canvas of the host, with the members that a page's canvas has besides. */
function createCanvas(api: HostApi, width?: number, height?: number): HTMLCanvasElement {
  const canvas = api.createCanvas();
  canvas.style ??= {};
  canvas.addEventListener ??= () => {};
  canvas.removeEventListener ??= () => {};
  if (width) canvas.width = width;
  if (height) canvas.height = height;
  return canvas;
}

/** Recognises first-version WebGL contexts, whose class the hosts do not name. */
class WebGlContext {
  static [Symbol.hasInstance](context: object): boolean {
    return !('texImage3D' in context);
  }
}

function serveRenderer(api: HostApi): void {
  DOMAdapter.set({
    createCanvas: (width, height) => createCanvas(api, width, height),
    createImage: () => api.createImage(),
    getCanvasRenderingContext2D: () => ({ prototype: createCanvas(api, 1, 1).getContext('2d') as never }),
    getWebGLRenderingContext: () => WebGlContext as never,
    getNavigator: () => ({ userAgent: DeviceInfo.userAgent, gpu: null }),
    getBaseUrl: () => '',
    getFontFaceSet: () => null,
    fetch: url => Promise.reject(new Error(`A mini-game fetches nothing: ${url}`)),
    parseXML: () => {
      throw new Error('A mini-game reads no XML');
    },
  });
  Object.assign(loadTextures.config ?? {}, { preferCreateImageBitmap: false });
}

/** Memory is scarce: a picture lives on in the graphics memory alone, and so must not be removed from there. */
function dropUploadedPictures(): void {
  const { upload } = glUploadImageResource;
  glUploadImageResource.upload = (source: TextureSource, ...rest) => {
    upload(source, ...rest);
    // A canvas is drawn on again, and uploaded again.
    if (!(source instanceof ImageSource) || 'getContext' in source.resource) return;
    source.autoGarbageCollect = false;
    source.resource = null as never;
  };
}

/** The host reads the family's name from the font file. */
function serveFonts(api: HostApi): void {
  globalThis.FontFace = class {
    constructor(
      public family: string,
      private readonly source: string,
    ) {}
    async load() {
      const family = api.loadFont(/^url\("(.*)"\)$/.exec(this.source)?.[1]);
      if (!family) throw new Error(`The host cannot use the font ${this.family}`);
      this.family = family;
      return this;
    }
  } as never;
}

function serveStore(api: HostApi): void {
  setStoreBackend({
    getItem: key => api.getStorageSync(key) || null,
    setItem: (key, text) => api.setStorageSync(key, text),
    removeItem: key => api.removeStorageSync(key),
  });
}

function serveHttp(api: HostApi): void {
  setHttpTransport(
    (url, headers, timeoutMs) =>
      new Promise<HttpResult>(resolve => {
        api.request({
          url,
          header: headers,
          timeout: timeoutMs,
          dataType: 'text',
          success: (reply: { statusCode: number; data: string }) =>
            resolve({ kind: 'done', status: reply.statusCode, text: reply.data }),
          fail: (failure: { errMsg?: string }) =>
            resolve({ kind: /time.?out/i.test(failure.errMsg ?? '') ? 'timeout' : 'error' }),
        });
      }),
  );
}

function passTouches(api: HostApi): void {
  const pass = (event: string, tell: (touch: Touch) => void) =>
    api[event](({ changedTouches }: { changedTouches: Touch[] }) => changedTouches.forEach(tell));
  pass('onTouchStart', ({ identifier, clientX, clientY }) => pointers.begin(identifier, clientX, clientY));
  pass('onTouchMove', ({ identifier, clientX, clientY }) => pointers.move(identifier, clientX, clientY));
  pass('onTouchEnd', ({ identifier }) => pointers.end(identifier));
  pass('onTouchCancel', ({ identifier }) => pointers.cancel(identifier));
}

/** Fetches files that the library knows by a web address; the host's file system reads none. */
function createDownloadStep({ downloadFile, USER_DATA_PATH }: MiniGameHost): LoaderStep {
  const step: LoaderStep = {
    id: 'host download',
    async: true,
    next: null,
    async handle(item, done) {
      // Some hosts give their own folders an address that looks like one of the web.
      const isRemote = /^https?:/.test(item.url) && !item.url.startsWith(USER_DATA_PATH);
      if (isRemote && item.states[step.id] !== 'complete') {
        const reply = await downloadFile(item.url);
        if (reply.statusCode >= 400 || !reply.tempFilePath) throw new Error(`No file at ${item.url}`);
        item.url = reply.tempFilePath;
      }
      done(null);
    },
  };
  return step;
}

/** What the connection encodes its texts with. */
function serveTexts(): void {
  globalThis.TextEncoder ??= class {
    encode = toUtf8;
  } as never;
  globalThis.TextDecoder ??= class {
    decode = fromUtf8;
  } as never;
}

/** PixiJS takes its times from the page's timer. */
function serveTime(): void {
  globalThis.performance ??= { now: forwardTime } as Performance;
}

/** Fills `host` and the surroundings from the host's functions, and gives the canvas on the screen. */
export function startMiniGame(api: HostApi): HTMLCanvasElement {
  const miniGame = createMiniGameHost(api);
  host.miniGame = miniGame;
  host.createSocket = url => createHostSocket(api, url);
  host.readFile = async path => (await miniGame.getFileSystemManager().readFile(path)) as ArrayBuffer;
  loaderChain.setDownload(createDownloadStep(miniGame));
  // The first canvas is the one on the screen.
  const canvas = createCanvas(api);
  serveTime();
  serveRenderer(api);
  dropUploadedPictures();
  serveFonts(api);
  serveTexts();
  serveStore(api);
  serveHttp(api);
  AudioService.inst = new AudioService(() => (api.createWebAudioContext ?? api.getAudioContext).call(api));
  passTouches(api);
  return canvas;
}

export async function startHost(): Promise<HTMLCanvasElement | undefined> {
  DeviceInfo.markMiniGameType(build.miniGameType);
  const { wx, qq, tt } = globalThis as unknown as Record<'wx' | 'qq' | 'tt', HostApi>;
  // The QQ and Douyin hosts may have a "wx" besides their own object.
  return startMiniGame(build.miniGameType === 'qqgame' ? qq : build.miniGameType === 'ttgame' ? tt : wx);
}
