import * as define from '../core/define';
import { EventHub } from '../framework/events';
import { LayerHost } from '../framework/layers';
import { Logger } from '../framework/logger';
import { ScreenManager } from '../framework/screens';
import { Window } from '../kit/objects/window';
import { screenOf } from './screen';

/** The still, blurred picture of the views that stands behind modal windows. */
export interface Backdrop {
  show(brightness?: number): Promise<void>;
  hide(): void;
  tweenTransparent(): Promise<void>;
}

/**
 * The base of every pop-up window. It lies on the window layer, above the views, and goes through
 * `initUI` -> `open` -> (`temprorilyClose` -> `reopen`) -> `close`. Its package may give it the transitions
 * "open" (plays by itself), "close", and "hide" and "show" for being put aside.
 */
export class BaseWindow extends screenOf(Window) {
  /** Set by the launch; none until then. */
  static backdrop: Backdrop | null = null;

  /** Whether a full-screen view that opens closes this window. */
  closeOnViewOpen = true;
  protected needsBackdrop = true;
  protected backdropBrightness = 0.5;

  private parked = false;
  private holdsBackdrop = false;

  override initUI(): void {
    super.initUI();
    EventHub.inst.addEventListener(define.Event.OpenView, this.onViewOpened, this);
  }

  /** Only the window layer places a window. */
  addToParent(): void {}
  override removeFromParent(): void {}

  setVisible(visible: boolean): void {
    this.hidden = !visible;
    this.followBackdrop();
  }

  // biome-ignore lint/suspicious/noExplicitAny: each window is opened with values of its own
  async open(...args: any[]): Promise<unknown> {
    this.openArgs = args;
    LayerHost.inst.window.showWindow(this);
    return undefined;
  }

  // biome-ignore lint/suspicious/noExplicitAny: as above
  async close(..._args: any[]): Promise<unknown> {
    if (this.holdsBackdrop && this.transition('close')) void BaseWindow.backdrop?.tweenTransparent();
    await this.playThrough('close');
    LayerHost.inst.window.hideWindow(this);
    this.emit('closed');
    return undefined;
  }

  /** Puts the window aside; it stays open and comes back with `reopen`. */
  async temprorilyClose(animated = true): Promise<void> {
    if (this.parked || this.mayNotMove()) return;
    Logger.log(`temprorilyClose view ${this.name}`);
    this.parked = true;
    this.transition('show')?.setEnd('show', this.x, this.y);
    if (animated) await this.playThrough('hide');
    if (this.parked) LayerHost.inst.window.hideWindow(this);
  }

  async reopen(animated = true): Promise<void> {
    if (!this.parked || this.mayNotMove()) return;
    Logger.log(`reopen view ${this.name}`);
    this.parked = false;
    const opening = this.transition('open');
    if (opening) opening.auto = false;
    const opened = this.open(...this.openArgs);
    if (animated && this.transition('show')) await this.playThrough('show');
    else this.standAtOnce();
    await opened;
  }

  /** Takes back what the transition "hide" has done. */
  private standAtOnce(): void {
    this.transition('hide')?.stop();
    this.alpha = 1;
    this.center();
  }

  private mayNotMove(): boolean {
    return this.disposed || ScreenManager.inst.isBusy(this.name);
  }

  /** Waits until the transition of this name has ended, when it plays. */
  async assureTransFinish(name: string): Promise<void> {
    await this.transition(name)?.ended();
  }

  override requestFocus(): void {
    super.requestFocus();
    this.followBackdrop();
  }

  override hide(remove?: boolean): void {
    super.hide(remove);
    this.followBackdrop();
  }

  /** Holds the backdrop exactly while the window is on the screen. */
  private followBackdrop(): void {
    const needed = this.modal && this.needsBackdrop && this.layer !== null && !this.hidden;
    if (needed === this.holdsBackdrop) return;
    this.holdsBackdrop = needed;
    if (needed) void BaseWindow.backdrop?.show(this.backdropBrightness);
    else BaseWindow.backdrop?.hide();
  }

  protected override cleanUp(): void {
    EventHub.inst.removeEventListener(define.Event.OpenView, this.onViewOpened, this);
    super.cleanUp();
    this.followBackdrop();
  }

  private onViewOpened(): void {
    if (this.closeOnViewOpen) void ScreenManager.inst.closeView(this);
  }
}
