import type { Container, PointData } from 'pixi.js';
import { Data } from '../../core/config/data';
import { isGone } from '../../framework/callbacks';
import { Component } from '../../kit/objects/component';
import { packages } from '../../kit/packages/packages';
import { Loader } from '../../kit/pictures/loader';

/** Shows a clip of a package at one place. The EffectMgr makes it; once stopped it does nothing any more. */
export class Effect {
  readonly loader = new Loader();
  /** Counts the plays, of which only the newest may end the effect. */
  private plays = 0;

  constructor(
    /** Its row in the table of effects. */
    readonly name: string,
    readonly URL: string,
    private readonly parent: Component | Container,
    position: PointData,
    /** How often a play runs through the clip; -1: without end. */
    private readonly playTime: number,
    /** Its place among the parent's children; -1: on top. */
    private readonly childIndex: number,
  ) {
    const { loader } = this;
    loader.setPivot(0.5, 0.5, true);
    loader.autoSize = true;
    loader.align = 'center';
    loader.valign = 'middle';
    loader.touchable = false;
    loader.setPosition(position.x, position.y);
  }

  /** Whether there is something to show. */
  isAvailableUrl(): boolean {
    return packages.has(this.URL);
  }

  valid(): boolean {
    return !this.loader.disposed;
  }

  get width(): number {
    return this.loader.width;
  }

  set color(color: number) {
    this.loader.color = color;
  }

  setPosition(x: number, y: number): void {
    this.loader.setPosition(x, y);
  }

  setScale(x: number, y: number): void {
    this.loader.setScale(x, y);
  }

  /** In shares of the clip's size: the point that lies at the effect's position. */
  setPivot(x: number, y: number): void {
    this.loader.setPivot(x, y, true);
  }

  /** Takes scale and pivot from the table of effects. */
  applyConf(): void {
    const row = Data.eff_conf.get(this.name);
    if (row) this.setScale(...row.scale);
    this.setPivot(...(row?.k_point ?? [0.5, 0.5]));
  }

  /** Calls back once, as soon as the clip is there and its size is known. */
  registerOnLoadCb(callback: () => void): void {
    this.loader.node.once('onloaded', callback);
  }

  /** Gives the effect its clip, and with it its size, before the first play. */
  preload(): void {
    this.loader.url = this.URL;
  }

  rewind(): void {
    this.loader.rewind();
  }

  playFrame(frame: number): void {
    this.loader.frame = frame;
  }

  /**
   * Ends with true when the clip has been played, with false when the effect was stopped or played anew meanwhile,
   * or has no clip. `autoStop` stops the effect then.
   */
  play(autoStop = true, timeScale = 1): Promise<boolean> {
    const play = ++this.plays;
    this.attach();
    this.preload();
    this.loader.timeScale = timeScale;
    return new Promise(resolve => {
      this.loader.setPlay(0, -1, this.playTime, -1, finished => {
        if (autoStop && play === this.plays) this.stop();
        resolve(finished);
      });
    });
  }

  stop(): void {
    this.loader.dispose();
  }

  private attach(): void {
    const { loader, parent, childIndex } = this;
    if (isGone(parent)) this.stop();
    if (loader.disposed || loader.node.parent) return;
    if (!(parent instanceof Component)) {
      parent.addChild(loader.node);
    } else if (childIndex < 0) {
      parent.addChild(loader);
    } else {
      parent.addChildAt(loader, Math.min(parent.children.length - 1, childIndex));
    }
  }
}
