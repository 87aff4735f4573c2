import { LayerHost } from '../../framework/layers';
import { kitHost } from '../host';
import { type Fitting, Layer } from './layer';
import { scene } from './scene';

type SoundHandler = (name: string, volumeScale?: number) => void;

/** Canvases up to this ratio of width to height are filled; on wider ones the screens keep their shape. */
const widestFill = 0.6;

/** The layer of the full-screen views, and what fits all layers to the screen. There is one. */
export class Root extends Layer {
  static #inst: Root | null = null;
  static orientation: 'VERTICAL' | 'HORIZONTAL' = 'VERTICAL';
  static globalScale = 1;
  /** Screen units for one unit of the root. */
  static contentScaleFactor = 1;

  /** Factor for the sounds that the root plays itself. */
  volumeScale = 1;
  playSoundHandler: SoundHandler | null = null;

  #designWidth = 480;
  #designHeight = 800;
  #screenWidth = 0;
  #screenHeight = 0;
  #above: readonly Layer[] = [];

  static get inst(): Root {
    if (!Root.#inst) throw new Error('Create the root before using it');
    return Root.#inst;
  }

  /** Makes the root and the layers above it. The sizes are those of the visible screen. */
  static create(screenWidth: number, screenHeight: number): Root {
    const root = new Root();
    const [window, top, mask] = [new Layer(), new Layer(), new Layer()] as const;
    root.#above = [window, top, mask];
    Root.#inst = root;
    scene.layers = [root, window, top, mask];
    Object.assign(LayerHost.inst, { main: root, window, top, mask });
    root.fit(screenWidth, screenHeight);
    return root;
  }

  get designWidth(): number {
    return this.#designWidth || this.width;
  }

  get designHeight(): number {
    return this.#designHeight || this.height;
  }

  setDesignSize(width: number, height: number): void {
    this.#designWidth = width;
    this.#designHeight = height;
    this.fit(this.#screenWidth, this.#screenHeight);
  }

  /** Fits all layers to a screen of this size and tells everybody, also when nothing has changed. */
  fit(screenWidth: number, screenHeight: number): void {
    this.#screenWidth = screenWidth;
    this.#screenHeight = screenHeight;
    const fitting = this.#fitting(screenWidth, screenHeight);
    Root.contentScaleFactor = fitting.scale;
    for (const layer of [this, ...this.#above]) layer.fitTo(fitting);
    LayerHost.inst.screenWidth = fitting.screenWidth;
    LayerHost.inst.screenHeight = fitting.screenHeight;
    this.node.emit('root-change-size');
    LayerHost.inst.dispatch('resize');
  }

  #fitting(screenWidth: number, screenHeight: number): Fitting {
    const { designWidth, designHeight } = this;
    const vertical = Root.orientation === 'VERTICAL';
    const fills = vertical
      ? screenWidth / screenHeight <= widestFill
      : screenHeight / screenWidth <= designHeight / designWidth;
    const fillScale = vertical ? 1 : Root.globalScale;
    const fitScale = Math.min(screenWidth / designWidth, screenHeight / designHeight);
    const scale = fills ? fillScale : fitScale;
    const width = fills ? screenWidth / scale : designWidth;
    const height = fills ? screenHeight / scale : designHeight;
    return {
      width,
      height,
      scale,
      x: fills || !vertical ? 0 : (screenWidth - width * scale) / 2,
      screenWidth: screenWidth / scale,
      screenHeight: screenHeight / scale,
    };
  }

  /** Plays a sound of the screens, "click" for instance. */
  playSoundAsync(name: string, volumeScale?: number): void {
    if (this.playSoundHandler) this.playSoundHandler(name, volumeScale);
    else if (this.volumeScale > 0) kitHost.sound(`sound/${name}`, this.volumeScale * (volumeScale ?? 1));
  }
}
