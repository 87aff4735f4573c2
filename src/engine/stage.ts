import {
  Application,
  type Container,
  ExtensionType,
  extensions,
  Matrix,
  Container as Node,
  type RenderOptions,
  type RenderPipe,
  RenderTexture,
  type Texture,
  type WebGLRenderer,
} from 'pixi.js';
import 'pixi.js/filters';
import { callSafely, logError } from '../framework/callbacks';
import { EventDispatcher } from '../framework/events';
import { FlatPipe } from './flat';
import { host } from './host';
import { lifecycle } from './lifecycle';
import { Scheduler } from './scheduler';

/** The size that the screens are designed for; one side of the screen shows exactly this much. */
const designWidth = 480;
const designHeight = 800;

const canvas = { width: designWidth, height: designHeight, scale: 1, pixelRatio: 1 };
const resizes = new EventDispatcher();

/** How much the screen shows. Design units are those of the stage. */
export const view = {
  /** In canvas pixels. */
  get canvasWidth(): number {
    return canvas.width;
  },
  get canvasHeight(): number {
    return canvas.height;
  },
  /** Canvas pixels for one design unit. */
  get scaleX(): number {
    return canvas.scale;
  },
  get scaleY(): number {
    return canvas.scale;
  },
  /** Canvas pixels for one unit of the page. */
  get pixelRatio(): number {
    return canvas.pixelRatio;
  },
  /** In design units. */
  get visibleWidth(): number {
    return canvas.width / canvas.scale;
  },
  get visibleHeight(): number {
    return canvas.height / canvas.scale;
  },
  /**
   * Calls back after each change of size, when the values above are the new ones, and after the graphics memory
   * was lost: what was drawn into textures then has to be drawn anew too.
   */
  onResize(callback: () => void, owner?: object): void {
    resizes.addEventListener('resize', callback, owner);
  },
};

function layer(label: string): Container {
  // With a render group for each, a change on one layer leaves the drawing lists of the others alone.
  return new Node({ label, isRenderGroup: true });
}

/** Leaves out meshes where there is no WebGL. A single one would keep the whole screen from being drawn. */
class NoMeshPipe implements RenderPipe {
  static readonly extension = { type: [ExtensionType.CanvasPipes], name: 'mesh' };
  addRenderable(): void {}
  updateRenderable(): void {}
  validateRenderable(): boolean {
    return false;
  }
}

/** Does nothing while the graphics memory is lost: a shader that is first used then would never draw anything. */
function draw(options: RenderOptions): void {
  const { renderer } = stage.app;
  if (!(renderer as Partial<WebGLRenderer>).context?.isLost) renderer.render(options);
}

export const stage = {
  app: new Application(),
  // From back to front; the order never changes.
  loading: layer('loading'),
  main: layer('main'),
  backdrop: layer('backdrop'),
  window: layer('window'),
  top: layer('top'),
  mask: layer('mask'),

  /** Starts the drawing and the frames, on a canvas of its own when none is given. */
  async init(element?: HTMLCanvasElement): Promise<void> {
    const { app } = stage;
    measureCanvas();
    extensions.add(FlatPipe, NoMeshPipe);
    await app.init({
      canvas: element,
      // From the beginning: a canvas that changes its size makes its memory anew.
      ...rendererSize(),
      // Not WebGPU: the effects have no shaders for it.
      preference: ['webgl', 'canvas'],
      antialias: true,
      background: 0x14131a,
      // Touches, focus and page elements are not the renderer's business here.
      skipExtensionImports: true,
    });
    app.stage.addChild(stage.loading, stage.main, stage.backdrop, stage.window, stage.top, stage.mask);
    // The page may have another size by now.
    fitCanvas();
    if (!host.miniGame) followPage(app.canvas);
    lifecycle.watch();
    lifecycle.onHide(cancelPointers);
    // An error would end the frames, so the drawing is not left to the renderer's own callback.
    app.ticker.remove(app.render, app);
    app.ticker.add(({ elapsedMS }) => {
      Scheduler.inst.step(elapsedMS / 1000);
      callSafely(logError, draw, undefined, { container: app.stage });
    });
  },

  /** Takes a picture to the graphics card for good, so that the frame that first shows it need not. */
  upload({ source }: Texture): void {
    source.autoGarbageCollect = false;
    stage.app.renderer?.texture.initSource(source);
  },

  /**
   * Draws the node with all below it, as it looks now, into a new texture whose corner is the node's own
   * (0, 0). `scale` is texture pixels for one unit; without it the picture is as sharp as the screen. Whoever
   * takes a snapshot destroys it.
   */
  snapshot(node: Container, width: number, height: number, scale = canvas.scale): RenderTexture {
    const target = RenderTexture.create({ width, height, resolution: scale, antialias: true });
    draw({
      container: node,
      target,
      transform: new Matrix(),
      clearColor: [0, 0, 0, 0],
    });
    return target;
  },
};

function windowSize(): { width: number; height: number; pixelRatio: number } {
  if (!host.miniGame) return { width: innerWidth, height: innerHeight, pixelRatio: devicePixelRatio };
  const { windowWidth, windowHeight, pixelRatio } = host.miniGame.getSystemInfoSync();
  return { width: windowWidth, height: windowHeight, pixelRatio };
}

function measureCanvas(): void {
  const { width, height, pixelRatio } = windowSize();
  canvas.pixelRatio = pixelRatio;
  canvas.width = Math.max(1, Math.round(width * pixelRatio));
  canvas.height = Math.max(1, Math.round(height * pixelRatio));
  canvas.scale = Math.min(canvas.width / designWidth, canvas.height / designHeight);
}

/** The renderer counts in design units: its resolution is the scale, so that texts and filters are sharp. */
function rendererSize(): { width: number; height: number; resolution: number } {
  return { width: view.visibleWidth, height: view.visibleHeight, resolution: canvas.scale };
}

function fitCanvas(): void {
  measureCanvas();
  const { width, height, resolution } = rendererSize();
  stage.app.renderer.resize(width, height, resolution);
}

function followPage(element: HTMLCanvasElement): void {
  const fitElement = () => {
    element.style.width = `${innerWidth}px`;
    element.style.height = `${innerHeight}px`;
  };
  if (!element.parentNode) document.body.append(element);
  fitElement();
  addEventListener('resize', () => {
    fitElement();
    fitCanvas();
    resizes.dispatch('resize');
  });
  element.addEventListener('webglcontextrestored', () => {
    // The renderer forgets the pictures of its first 16 places only, and would not send the others again.
    stage.app.renderer.resetState();
    resizes.dispatch('resize');
  });
  listenToPointers(element);
}

/**
 * Who hears of touches, in design units. `at` is when it happened, in ms; a host that does not tell it has none. A busy
 * page hears of a finger much later.
 */
export interface PointerTarget {
  begin(id: number, x: number, y: number, at?: number): void;
  move(id: number, x: number, y: number): void;
  end(id: number, at?: number): void;
  cancel(id: number): void;
}

export interface WheelTarget {
  /** The mouse is at x, y; the content under it is to move on by dx, dy. */
  wheel(x: number, y: number, dx: number, dy: number): void;
}

let pointerTarget: (PointerTarget & Partial<WheelTarget>) | null = null;

export function setPointerTarget(target: PointerTarget & Partial<WheelTarget>): void {
  pointerTarget = target;
}

const taps = new Map<Container, () => void>();
/** The pointers that are down, each with the node of the loading display that it began on. */
const pressed = new Map<number, Container | null>();

/** For the loading display, which has no screen kit yet: calls back when the node is tapped, while it lives. */
export function onTap(node: Container, callback: () => void): void {
  taps.set(node, callback);
  node.once('destroyed', () => taps.delete(node));
}

function isShown(node: Container): boolean {
  for (let at: Container | null = node; at; at = at.parent) {
    if (!at.visible) return false;
    if (at === stage.app.stage) return true;
  }
  return false;
}

function tappedNode(x: number, y: number): Container | null {
  // The last one lies on top.
  const hit = [...taps.keys()].filter(node => isShown(node) && node.getBounds().containsPoint(x, y));
  return hit.at(-1) ?? null;
}

/** Takes the touches of the page or host, in units of the page. */
export const pointers: PointerTarget = {
  begin(id, pageX, pageY, at) {
    const [x, y] = toDesign(pageX, pageY);
    const node = tappedNode(x, y);
    pressed.set(id, node);
    if (!node) pointerTarget?.begin(id, x, y, at);
  },
  move(id, pageX, pageY) {
    const node = pressed.get(id);
    const [x, y] = toDesign(pageX, pageY);
    if (node === null) pointerTarget?.move(id, x, y);
    // A finger that leaves the button does not tap it.
    else if (node && tappedNode(x, y) !== node) pressed.delete(id);
  },
  end(id, at) {
    const node = pressed.get(id);
    if (!pressed.delete(id)) return;
    if (node) taps.get(node)?.();
    else pointerTarget?.end(id, at);
  },
  cancel(id) {
    const node = pressed.get(id);
    if (pressed.delete(id) && !node) pointerTarget?.cancel(id);
  },
};

function toDesign(x: number, y: number): [number, number] {
  const factor = canvas.pixelRatio / canvas.scale;
  return [x * factor, y * factor];
}

function cancelPointers(): void {
  for (const id of [...pressed.keys()]) pointers.cancel(id);
}

function listenToPointers(element: HTMLCanvasElement): void {
  element.addEventListener('pointerdown', event => {
    if (event.button !== 0) return;
    // Moves and the end are heard outside the canvas too.
    element.setPointerCapture(event.pointerId);
    pointers.begin(event.pointerId, event.offsetX, event.offsetY, event.timeStamp);
  });
  element.addEventListener('pointermove', event =>
    pointers.move(event.pointerId, event.offsetX, event.offsetY),
  );
  element.addEventListener('pointerup', event => pointers.end(event.pointerId, event.timeStamp));
  // After an end this one comes too, and finds nothing pressed.
  element.addEventListener('lostpointercapture', event => pointers.cancel(event.pointerId));
  const turned = ({ offsetX, offsetY, deltaX, deltaY }: WheelEvent) =>
    pointerTarget?.wheel?.(...toDesign(offsetX, offsetY), ...toDesign(deltaX, deltaY));
  element.addEventListener('wheel', turned, { passive: true });
}
