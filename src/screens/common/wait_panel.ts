import type { Container, PointData } from 'pixi.js';
import { MAX_ACCEPTABLE_DELAY } from '../../core/define';
import { LayerHost } from '../../framework/layers';
import { TimerService } from '../../framework/timers';
import { startRotation, stopRotation } from '../../framework/tweens';
import type { KitObject } from '../../kit/objects/object';
import { build } from '../../kit/packages/binding';
import { UI_waitingPanel } from '../../screen_bindings/basic';
import { setOwnPage } from '../own_members';
import { takesFurtherPress } from '../press';

const TURN_MS = 1500;

/** Covers the screen while the player has to wait. It is seen only when that takes longer. */
export class WaitPanel extends UI_waitingPanel {
  static override create(): WaitPanel {
    return build(WaitPanel.URL, WaitPanel);
  }

  /** Touches are blocked at once; the sign of waiting comes after the delay, in ms. */
  override async open(delay = 0): Promise<void> {
    if (this.parent) return;
    LayerHost.inst.mask.addChild(this);
    this.showSign(false);
    TimerService.inst.add(delay || MAX_ACCEPTABLE_DELAY, 1, this.turn, this);
  }

  /** Whoever takes step after step need not wait for the server between them, until he is told to. */
  override hitTest(point: PointData, from: Container | null): KitObject | null {
    return !this.showsSign && takesFurtherPress(point.x, point.y) ? null : super.hitTest(point, from);
  }

  override get ignoresTaps(): boolean {
    return true;
  }

  get showsSign(): boolean {
    return this.parent !== null && this.m_circle.visible;
  }

  private turn(): void {
    this.showSign(true);
    startRotation(this.m_circle, TURN_MS);
  }

  private showSign(visible: boolean): void {
    setOwnPage(this.m_bg, '_fill', visible ? 2 : 0);
    this.m_circle.visible = visible;
    this.m_hintText.visible = visible;
  }

  /** Ends the waiting, however often it was opened. */
  override async close(): Promise<void> {
    TimerService.inst.remove(this.turn, this);
    stopRotation(this.m_circle);
    this.m_hintText.text = '';
    this.removeFromParent();
  }

  /** `ratio` from 0 to 1. */
  updateProgress(ratio: number): void {
    // Rounded first: 100 x 0.07 is a little more than 7.
    this.m_hintText.text = `加载中...${Math.ceil(Number((ratio * 100).toFixed(6)))}%`;
  }
}
