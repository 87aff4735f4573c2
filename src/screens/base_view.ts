import * as define from '../core/define';
import { DeviceInfo } from '../framework/device';
import { EventHub } from '../framework/events';
import { LayerHost } from '../framework/layers';
import { Logger } from '../framework/logger';
import { Component } from '../kit/objects/component';
import { screenOf } from './screen';

/** What a view is placed on: the root, another layer or a component. */
interface Place {
  // biome-ignore lint/suspicious/noExplicitAny: layers of the framework take any screen object
  addChild(child: any): unknown;
}

/**
 * The base of every full-screen view. It lies on the kit's root unless it is given another place, and every
 * opening closes the pop-up windows that stand over it.
 */
export class BaseView extends screenOf(Component) {
  private place: Place | null = null;

  /** A given place is kept for later calls. */
  addToParent(place?: Place): void {
    this.place = place ?? this.place ?? LayerHost.inst.main;
    this.place.addChild(this);
  }

  setVisible(visible: boolean): void {
    this.hidden = !visible;
    Logger.log(`set hidden ${this.name} ${this.hidden}`);
    if (visible && !DeviceInfo.isMiniGame) this.transition('open')?.play();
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
    await this.playThrough('close');
    return undefined;
  }
}
