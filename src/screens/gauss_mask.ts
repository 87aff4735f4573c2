import { Sprite } from 'pixi.js';
import { GlobalConfig } from '../core/config/global_config';
import { type Material, setMaterial } from '../engine/material';
import { stage, view } from '../engine/stage';
import { DeviceInfo } from '../framework/device';
import { LayerHost } from '../framework/layers';
import { singleton } from '../framework/singleton';
import { TimerService } from '../framework/timers';
import type { Layer } from '../kit/objects/layer';
import { Root } from '../kit/objects/root';
import { Window } from '../kit/objects/window';
import { settings } from '../kit/settings';
import type { Backdrop } from './base_window';
import { SH_GAUSS_BLUR, SH_NORMAL_BLUR } from './shader/consts';
import { ShaderFactory } from './shader/shader_factory';

const GUARD_MS = 500;
/** How dark it is between two windows that lie on each other: black with this alpha. */
const DIM_ALPHA = 119 / 255;

/**
 * Puts a still, blurred and darkened picture of the views behind modal windows. Meanwhile the views themselves are
 * not drawn.
 */
export class GaussMask implements Backdrop {
  @singleton static accessor inst: GaussMask;

  /** False where the picture cannot be taken: there the windows' layer has to darken the views. */
  static shouldUseMask(): boolean {
    return !(DeviceInfo.isQQ && DeviceInfo.isAndroid);
  }

  /** How many windows want the picture. */
  private holders = 0;
  private material: Material | null = null;
  private loading: Promise<void> | null;
  private picture: Sprite | null = null;
  /** Counts the changes of its look: a newer one ends a fade. */
  private looks = 0;
  private readonly restingLook = DeviceInfo.isMiniGame
    ? { shader: SH_GAUSS_BLUR, brightness: 0.3, blur: 0.5 }
    : { shader: SH_NORMAL_BLUR, brightness: 0.5, blur: 0.1 };

  constructor() {
    LayerHost.inst.addEventListener('resize', this.onResize, this);
    // Early, or the first window would stand before bright views for a moment.
    this.loading = this.loadMaterial();
  }

  async show(brightness = 0.5): Promise<void> {
    if (!GaussMask.shouldUseMask()) return;
    this.holders++;
    this.dimLowerWindows();
    this.loading ??= this.loadMaterial();
    await this.loading;
    this.looks++;
    this.look(brightness, this.restingLook.blur);
    this.turnOn();
  }

  hide(): void {
    if (!GaussMask.shouldUseMask()) return;
    this.holders = Math.max(0, this.holders - 1);
    this.dimLowerWindows();
    if (this.holders === 0) this.turnOff();
    else this.guard();
  }

  /** Lets the picture become as clear as the screen, while the last window goes. */
  async tweenTransparent(length = 0.2): Promise<void> {
    if (!this.picture || this.holders > 1) return;
    const stepMs = Math.floor(1000 / GlobalConfig.inst.fps);
    const steps = Math.ceil(length * stepMs);
    const { brightness, blur } = this.restingLook;
    const mine = ++this.looks;
    for (let step = 1; step <= steps && mine === this.looks; step++) {
      const part = step / steps;
      this.look(brightness + part * (1 - brightness), blur * (1 - part));
      await TimerService.inst.waitTime(stepMs);
    }
  }

  /** Without the shader the windows do without the picture, and the next one tries again. */
  private async loadMaterial(): Promise<void> {
    this.material = await ShaderFactory.inst.getInstantiatedMaterial(this.restingLook.shader);
    if (!this.material) this.loading = null;
  }

  private look(brightness: number, blur: number): void {
    this.material?.setProperty('brightness', brightness);
    this.material?.setProperty('blurAmount', blur);
    stage.backdrop.updateCacheTexture();
  }

  private turnOn(): void {
    if (this.picture || !this.material || this.holders === 0) return;
    this.picture = new Sprite(takePicture());
    setMaterial(this.picture, this.material);
    stage.backdrop.addChild(this.picture);
    // Blurred once, and not in every frame.
    stage.backdrop.cacheAsTexture({ resolution: view.scaleX });
    Root.inst.hidden = true;
    TimerService.inst.add(GUARD_MS, -1, this.guard, this);
  }

  private turnOff(): void {
    if (!this.picture) return;
    TimerService.inst.remove(this.guard, this);
    Root.inst.hidden = false;
    stage.backdrop.cacheAsTexture(false);
    this.picture.destroy({ texture: true, textureSource: true });
    this.picture = null;
  }

  /** For windows that went without a word. */
  private guard(): void {
    if (windowLayers().some(layer => layer.hasModal)) return;
    this.holders = 0;
    this.turnOff();
  }

  private async onResize(): Promise<void> {
    if (!this.picture) return;
    this.turnOff();
    // The views fit themselves to the new size before their picture is taken again.
    await null;
    this.turnOn();
  }

  /** A single window has the picture behind it; the topmost of several darkens the others. */
  private dimLowerWindows(): void {
    const layers = windowLayers();
    const topmost = layers.findLastIndex(layer => layer.hasModal);
    const dims = topmost >= 0 && hasWindowsBelow(layers, topmost);
    layers.forEach(({ modalLayer }, index) => {
      const darkens = dims && index === topmost;
      modalLayer.color = darkens ? 0 : settings.modalLayerColor;
      modalLayer.alpha = darkens ? DIM_ALPHA : settings.modalLayerAlpha;
    });
  }
}

/** From back to front. */
function windowLayers(): Layer[] {
  const { window, top, mask } = LayerHost.inst;
  return [window, top, mask] as Layer[];
}

function hasWindowsBelow(layers: Layer[], topmost: number): boolean {
  const { children, modalLayer } = layers[topmost];
  const below = [
    ...layers.slice(0, topmost).flatMap(layer => layer.children),
    ...children.slice(0, children.indexOf(modalLayer)),
  ];
  return below.some(child => child instanceof Window && !child.hidden);
}

/** Draws what lies behind the windows. */
function takePicture() {
  const above = [stage.backdrop, stage.window, stage.top, stage.mask];
  for (const layer of above) layer.visible = false;
  const picture = stage.snapshot(stage.app.stage, view.visibleWidth, view.visibleHeight);
  for (const layer of above) layer.visible = true;
  return picture;
}
