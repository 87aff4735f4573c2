/*
 * Connects the loading display with the logic through functions on the shared `gameLogic()`
 * object. `onLoad` builds the display and registers its functions before the load begins, so the
 * logic can report progress as soon as it runs. When the load settles, `startGame` looks up
 * `entry` and calls it. `destroyLoading` removes only the display; the component goes on
 * forwarding frames.
 */
import type { Container } from 'pixi.js';
import { loadLogic } from '#logic';
import { NodeComponent } from '../engine/component';
import { gameLogic } from '../engine/host';
import { EventHub } from '../framework/events';
import { Logger } from '../framework/logger';
import { createDisplay, destroyDisplay, type LoadingDisplay } from './display';

/** Shows how the launch goes on, fetches the logic and starts it. It then lives on and passes the frames to it. */
export class LoadingScene extends NodeComponent {
  /**
   * Null before `onLoad` and after `destroyLoading`; the methods that use it check for that.
   */
  private display: LoadingDisplay | null = null;

  override onLoad(): void {
    this.display = createDisplay(this.node);
    this.updateLoadingProgress(0);
    const logic = gameLogic();
    logic.updateLoadingProgress = (fraction, text) => this.updateLoadingProgress(fraction, text);
    logic.updateLoadingHint = text => this.updateLoadingHint(text);
    logic.destroyLoading = () => this.destroyLoading();
    logic.getLogoNode = () => this.getLogoNameNode();
    setTimeout(() => logic.callNative?.(JSON.stringify({ msg: 'onShowLoading', args: {} })), 1);
    void this.loadAndStart();
  }

  override start(): void {
    gameLogic().start?.();
  }

  override update(seconds: number): void {
    // Looked up in each frame, so frames are dropped until the logic has set `update`.
    gameLogic().update?.(seconds);
  }

  override onDestroy(): void {
    gameLogic().destroy?.();
  }

  private async loadAndStart(): Promise<void> {
    this.updateLoadingProgress(0, '载入中');
    try {
      await loadLogic(fraction => this.updateLoadingProgress(fraction, '载入中'));
    } catch (error) {
      // Goes on to `startGame` even so: with no `entry` set, that is where the player is told.
      Logger.error('The logic cannot be loaded', error);
    }
    this.startGame();
  }

  startGame(): void {
    Logger.log('startGame....');
    this.updateLoadingProgress(0);
    const { entry } = gameLogic();
    if (entry) {
      entry();
    } else {
      Logger.error('[FATAL] NO ENTRY FUNC FOUND!!!!');
      this.updateLoadingProgress(0, '插件加载失败');
    }
  }

  /** The bar shows only between its ends. Without a text the percentage stands in its place. */
  updateLoadingProgress(fraction?: number | string, text?: string): void {
    if (!this.display || fraction === undefined) return;
    const { progressBar, progressText } = this.display;
    // Text such as '0.46' is accepted. What is no number becomes NaN, fails both comparisons and
    // hides the bar.
    const value = Number(fraction);
    const underWay = value > 0 && value < 1;
    progressBar.value = underWay ? value : 0;
    progressBar.alpha = underWay ? 1 : 0;
    // An empty `text` stays empty; only a missing one gives way to the percentage. Rounding down
    // keeps 0.999 at 99%.
    progressText.text = text ?? (underWay ? `${Math.floor(100 * value)}%` : '');
  }

  updateLoadingHint(text: string): void {
    if (this.display) this.display.progressText.text = text;
  }

  getLogoNameNode(): Container | undefined {
    return this.display?.logoName;
  }

  destroyLoading(): void {
    Logger.log(`destroy loading ${this.node.children.length}`);
    // Sent while the display still exists. A second call sends it again but destroys nothing.
    EventHub.inst.dispatch('__on_loading_animation_done__');
    if (this.display) destroyDisplay(this.display);
    this.display = null;
    Logger.log('onLoadingAniCompleted', this.node.children.length);
  }
}
