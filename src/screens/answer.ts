import { callSafely, logError } from '../framework/callbacks';
import { ScreenManager } from '../framework/screens';
import type { BaseWindow } from './base_window';

type Reply<A extends unknown[]> = (...values: A) => void;

/**
 * What a window tells whoever opened it: once, when it has closed, whatever closed it. Only a choice of the player
 * makes it anything else than `none`.
 */
export class Answer<A extends unknown[]> {
  private reply: Reply<A> | null = null;
  private values: A;
  private finished = false;

  constructor(
    private readonly window: BaseWindow,
    ...none: A
  ) {
    this.values = none;
    window.on('closed', this.give, this);
  }

  /** Takes the callback with which the window was opened. */
  promise(reply: Reply<A> | null | undefined): void {
    this.reply = reply ?? null;
    this.finished = false;
  }

  choose(...values: A): void {
    this.values = values;
  }

  /** Closes the window with this choice, unless another one is closing it already. */
  finish(...values: A): Promise<void> {
    if (!this.finished) this.choose(...values);
    this.finished = true;
    return ScreenManager.inst.closeView(this.window);
  }

  /** Runs by itself when the window has closed; a window whose opener shall go on sooner calls it. */
  give(): void {
    const { reply } = this;
    // Forgotten first: it may close all windows, this one included.
    this.reply = null;
    if (reply) callSafely(logError, reply, undefined, ...this.values);
  }
}
