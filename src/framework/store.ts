import { logError } from './callbacks';
import { parseJson } from './codec';
import { Logger } from './logger';

export interface StoreBackend {
  /** It holds its texts only until the game is closed. */
  readonly forgets?: boolean;
  getItem(k: string): string | null;
  setItem(k: string, v: string): void;
  removeItem(k: string): void;
}

let backend: StoreBackend | null = null;
/** A full store refuses one text after the other: the log tells it once. */
let hasRefused = false;

export function setStoreBackend(b: StoreBackend): void {
  backend = b;
  hasRefused = false;
}

function openBackend(): StoreBackend {
  backend ??= pageStorage() ?? memoryStorage();
  return backend;
}

/** The page's local storage; a page may be forbidden to use it. */
function pageStorage(): StoreBackend | null {
  try {
    return typeof window === 'undefined' ? null : (window.localStorage ?? null);
  } catch (error) {
    logError(error);
    return null;
  }
}

function memoryStorage(): StoreBackend {
  const texts = new Map<string, string>();
  return {
    forgets: true,
    getItem: key => texts.get(key) ?? null,
    setItem: (key, text) => void texts.set(key, text),
    removeItem: key => void texts.delete(key),
  };
}

/** Texts that stay on the device. A store that is full or forbidden is logged and never throws. */
export class LocalStore {
  /** Null when nothing is stored; an empty text counts as nothing. */
  static get(key: string): string | null {
    return attempt(store => store.getItem(key)) || null;
  }

  /** False when the text is lost once the game is closed. */
  static set(key: string, value: string | number | boolean): boolean {
    const kept = attempt(store => {
      store.setItem(key, String(value));
      return !store.forgets;
    });
    return kept === true;
  }

  static remove(key: string): void {
    attempt(store => store.removeItem(key));
  }

  /** Null for an absent or unreadable value; the caller checks its shape. */
  static getJson(key: string): unknown {
    return parseJson(LocalStore.get(key));
  }
}

function attempt<T>(work: (store: StoreBackend) => T): T | null {
  try {
    return work(openBackend());
  } catch (error) {
    if (!hasRefused) Logger.warn(error);
    hasRefused = true;
    return null;
  }
}
