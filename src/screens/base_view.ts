import * as define from '../core/define';
import { DeviceInfo } from '../framework/device';
import { EventHub } from '../framework/events';
import { FitKind, LayerHost, ScreenHelper } from '../framework/layers';
import { Logger } from '../framework/logger';
import { Component } from '../kit/component';
import type { KitObject } from '../kit/object';

/** What a view is placed on: the root, another layer or a component. */
interface Place {
  // biome-ignore lint/suspicious/noExplicitAny: layers of the framework take any screen object
  addChild(child: any): unknown;
}

/**
 * The base of every full-screen view. It lies on the kit's root unless it is given another place, and every
 * opening closes the pop-up windows that stand over it.
 */
export class BaseView extends Component {
  readonly isConcernBackKey = true;

  private readonly screenHelper = new ScreenHelper(this);
  private initialised = false;
  private openArgs: unknown[] = [];
  private place: Place | null = null;

  isInit(): boolean {
    return this.initialised;
  }

  initUI(): void {
    this.initialised = true;
  }

  isShow(): boolean {
    return this.parent !== null && this.visible;
  }

  /** A given place is kept for later calls. */
  addToParent(place?: Place): void {
    this.place = place ?? this.place ?? LayerHost.inst.main;
    this.place.addChild(this);
  }

  toTopLayer(): void {
    LayerHost.inst.top.addChild(this);
  }

  toMainLayer(): void {
    LayerHost.inst.main.addChild(this);
  }

  setVisible(visible: boolean): void {
    this.hidden = !visible;
    Logger.log(`set hidden ${this.name} ${this.hidden}`);
    if (visible && !DeviceInfo.isMiniGame) this.transition('open')?.play();
  }

  /** Gives a background the size of the screen, for as long as the view lives. */
  adjust(object: KitObject, kind = FitKind.Exact): void {
    this.screenHelper.fit(object, kind);
  }

  // biome-ignore lint/suspicious/noExplicitAny: each view is opened with values of its own
  async open(...args: any[]): Promise<unknown> {
    this.openArgs = args;
    EventHub.inst.dispatch(define.Event.OpenView, this);
    await this.assureOpenTransFinish();
    return undefined;
  }

  async reopen(): Promise<void> {
    await this.open(...this.openArgs);
  }

  async assureOpenTransFinish(): Promise<void> {
    if (!DeviceInfo.isMiniGame) await this.transition('open')?.ended();
  }

  // biome-ignore lint/suspicious/noExplicitAny: as above
  async close(..._args: any[]): Promise<unknown> {
    const closing = this.transition('close');
    if (closing) await new Promise<void>(resolve => closing.play(1, () => resolve()));
    return undefined;
  }

  /** Taps the view's closing button, if it has one. */
  handleBackKey(): boolean {
    const button = this.child('closeBtn') ?? this.child('backBtn');
    button?.click();
    return button !== null;
  }

  getNode(name: string): Promise<unknown> {
    return this.screenHelper.getNode(name);
  }

  /** False keeps the closed view for its next opening. */
  destroyWhileClose(): boolean {
    return true;
  }

  destroy(): void {
    this.dispose();
  }

  override dispose(): void {
    if (this.disposed) return;
    this.place = null;
    this.screenHelper.destroy();
    super.dispose();
  }
}
