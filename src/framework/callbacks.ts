import { Logger } from './logger';

// biome-ignore lint/suspicious/noExplicitAny: holds callbacks of every form
export type Callback = (...values: any[]) => unknown;

/** Whether the owner is a screen object or a node that has been disposed; nothing runs for it any more. */
export function isGone(owner: object | undefined): boolean {
  const state = owner as { disposed?: unknown; destroyed?: unknown } | undefined;
  return state !== undefined && (state.disposed === true || state.destroyed === true);
}

export function logError(error: unknown): void {
  Logger.error(error);
}

/** Calls back and hands what is thrown, at once or later, to `onError`, so that the caller can go on. */
export function callSafely(
  onError: (error: unknown) => void,
  callback: Callback,
  owner: object | undefined,
  ...values: unknown[]
): void {
  try {
    const result = callback.apply(owner, values);
    if (result instanceof Promise) result.catch(onError);
  } catch (error) {
    onError(error);
  }
}

export interface Entry {
  readonly callback: Callback;
  readonly owner: object | undefined;
  removed: boolean;
}

/**
 * Callbacks in the order of adding. `entries` is replaced and never changed, so a walk sees what was there
 * when it began; it asks `isLive` before each call, for those that have been removed meanwhile.
 */
export class CallbackList {
  entries: readonly Entry[] = [];

  add(callback: Callback, owner: object | undefined): void {
    if (this.entries.some(entry => entry.callback === callback && entry.owner === owner)) return;
    const live = this.entries.filter(entry => !isGone(entry.owner));
    this.entries = [...live, { callback, owner, removed: false }];
  }

  remove(callback: Callback, owner: object | undefined): void {
    this.drop(entry => entry.callback === callback && entry.owner === owner);
  }

  removeOwner(owner: object): void {
    this.drop(entry => entry.owner === owner);
  }

  isLive(entry: Entry): boolean {
    if (!entry.removed && isGone(entry.owner)) this.remove(entry.callback, entry.owner);
    return !entry.removed;
  }

  private drop(matches: (entry: Entry) => boolean): void {
    this.entries = this.entries.filter(entry => {
      if (!matches(entry)) return true;
      entry.removed = true;
      return false;
    });
  }
}
