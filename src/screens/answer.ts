import { callSafely, logError } from '../framework/callbacks';

type Reply<A extends unknown[]> = (...values: A) => void;

/**
 * What a window tells whoever opened it: once, when it has closed, whatever closed it. Only a choice of the player
 * makes it anything else than `none`.
 */
export class Answer<A extends unknown[]> {
  private reply: Reply<A> | null = null;
  private values: A;

  constructor(...none: A) {
    this.values = none;
  }

  /** Takes the callback with which the window was opened. */
  promise(reply: Reply<A> | null | undefined): void {
    this.reply = reply ?? null;
  }

  choose(...values: A): void {
    this.values = values;
  }

  /** To be called at the end of the window's `close`. */
  give(): void {
    const { reply } = this;
    // Forgotten first: it may close all windows, this one included.
    this.reply = null;
    if (reply) callSafely(logError, reply, undefined, ...this.values);
  }
}
