// Set-up of tests that need screens in Node: import it before anything else of the kit. Texts are measured as in
// a browser, pictures are empty and there at once, nothing is drawn or heard.
import './headless_page';
import { createRequire } from 'node:module';
import { createCanvas, GlobalFonts } from '@napi-rs/canvas';
import { type Adapter, DOMAdapter, Texture } from 'pixi.js';
import { host } from '../engine/host';
import { Scheduler } from '../engine/scheduler';
import { kitHost } from './host';
import { Root } from './objects/root';
import { settings } from './settings';
import { kit } from './update';

const fontFile = createRequire(import.meta.url).resolve(
  '@fontsource/noto-sans-sc/files/noto-sans-sc-chinese-simplified-400-normal.woff2',
);
/** The font as the client's assets name it. */
const fontName = 'font';

DOMAdapter.set({
  ...DOMAdapter.get(),
  createCanvas: (width = 1, height = 1) => createCanvas(width, height),
  getCanvasRenderingContext2D: () => createCanvas(1, 1).getContext('2d').constructor,
  getNavigator: () => ({ userAgent: 'node', gpu: null }),
  getBaseUrl: () => 'file:///',
  getFontFaceSet: () => null,
} as unknown as Adapter);

GlobalFonts.registerFromPath(fontFile, fontName);
settings.defaultFont = fontName;

kitHost.json = async path => JSON.parse(new TextDecoder().decode(await host.readFile(`res/${path}.json`)));
kitHost.texture = async () => Texture.EMPTY;
kitHost.sound = () => {};

Root.create(480, 800);
Scheduler.inst.beforeDraw = seconds => kit.update(seconds);
