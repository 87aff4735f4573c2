import { CallbackList, callSafely, logError } from './callbacks';
import { singleton } from './singleton';

// biome-ignore lint/suspicious/noExplicitAny: each event has data of its own form
export type Listener = (data?: any) => void;

/** Named events: every listener has run, in the order of adding, when `dispatch` returns. */
export class EventDispatcher {
  // Made with the first listener: most of the many objects that could be listened to never are.
  #listeners: Map<string, CallbackList> | null = null;

  addEventListener(name: string, callback: Listener, owner?: object): void {
    this.#listeners ??= new Map();
    let list = this.#listeners.get(name);
    if (!list) {
      list = new CallbackList();
      this.#listeners.set(name, list);
    }
    list.add(callback, owner);
  }

  removeEventListener(name: string, callback: Listener, owner?: object): void {
    this.#listeners?.get(name)?.remove(callback, owner);
  }

  removeOwner(owner: object): void {
    for (const list of this.#listeners?.values() ?? []) list.removeOwner(owner);
  }

  /** A listener that throws does not stop the others; its error goes to `onError`, else to the log. */
  dispatch(name: string, data?: unknown, onError: (error: unknown) => void = logError): void {
    const list = this.#listeners?.get(name);
    if (!list) return;
    for (const entry of list.entries) {
      if (list.isLive(entry)) callSafely(onError, entry.callback, entry.owner, data);
    }
  }
}

/** The events of the whole client. */
export class EventHub extends EventDispatcher {
  @singleton static accessor inst: EventHub;
}
