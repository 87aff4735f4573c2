import { IS_RELEASE } from './build';
import { CallbackList, callSafely, isGone, logError } from './callbacks';
import { EventDispatcher } from './events';

// biome-ignore lint/suspicious/noExplicitAny: each property has values of its own type
export type PropCallback = (value: any, old?: any) => void;

/** The observers of one property. */
class Watchers extends CallbackList {
  /** The value announced last: a round that an inner one has overtaken goes on with it. */
  latest: unknown;
}

/**
 * An object whose properties can be observed. Every assignment is announced, also of an equal value, inside
 * the assignment and after the value is stored.
 */
export abstract class ObservableModel extends EventDispatcher {
  // Made with the first observer, as the listeners are.
  #watchers: Map<string, Watchers> | null = null;

  /** Calls back at once with the present value and without an old one, then after every assignment. */
  watchPropImmediate<K extends keyof this & string>(
    name: K,
    callback: (value: this[K], old?: this[K]) => void,
    owner?: object,
  ): void {
    if (isGone(owner)) return;
    this.watchProp(name, callback, owner);
    callSafely(logError, callback, owner, this[name]);
  }

  /** Calls back after every assignment. */
  watchProp<K extends keyof this & string>(
    name: K,
    callback: (value: this[K], old: this[K]) => void,
    owner?: object,
  ): void {
    this.#watchers ??= new Map();
    let list = this.#watchers.get(name);
    if (!list) {
      if (!IS_RELEASE && !this.announces(name)) {
        const what = `${this.constructor.name}.${name}`;
        logError(new Error(`${what} is watched, but only an "@observable accessor" tells of its changes`));
      }
      list = new Watchers();
      this.#watchers.set(name, list);
    }
    list.add(callback, owner);
  }

  unwatchProp(name: keyof this & string, callback: PropCallback, owner?: object): void {
    this.#watchers?.get(name)?.remove(callback, owner);
  }

  override removeOwner(owner: object): void {
    super.removeOwner(owner);
    for (const list of this.#watchers?.values() ?? []) list.removeOwner(owner);
  }

  /** Whether this is an observable property. A class that calls `notifyProp` for a plain field says so here. */
  protected announces(name: string): boolean {
    for (let type = Object.getPrototypeOf(this); type; type = Object.getPrototypeOf(type)) {
      const member = Object.getOwnPropertyDescriptor(type, name);
      if (member) return member.set !== undefined;
    }
    return false;
  }

  protected notifyProp(name: keyof this & string, value: unknown, old: unknown): void {
    if (this.#watchers !== null) this.#announce(this.#watchers.get(name), value, old);
  }

  #announce(list: Watchers | undefined, value: unknown, old: unknown): void {
    if (!list) return;
    list.latest = value;
    for (const entry of list.entries) {
      if (list.isLive(entry)) callSafely(logError, entry.callback, entry.owner, list.latest, old);
    }
  }

  /** Adds an observable property whose name is known only at run time; once for a class. */
  static defineProp<M extends ObservableModel>(
    model: { prototype: M },
    name: string,
    get: (this: M) => unknown,
    // biome-ignore lint/suspicious/noExplicitAny: each property has values of its own type
    set: (this: M, value: any) => void,
  ): void {
    Object.defineProperty(model.prototype, name, {
      configurable: true,
      enumerable: true,
      get,
      set(this: M, value: unknown) {
        const old = get.call(this);
        set.call(this, value);
        this.notifyProp(name as keyof M & string, get.call(this), old);
      },
    });
  }
}

const values = Symbol('values');

/**
 * A model as its accessors see it. The values lie in one list, since an accessor's own storage takes twice
 * as long to write, and many fields with computed names would make the whole object slow.
 */
interface Observed {
  [values]?: unknown[];
  notifyProp(name: string, value: unknown, old: unknown): void;
}

/** Marks an observable property: `@observable accessor hp = 0;`. */
export function observable<M extends ObservableModel, V>(
  _target: ClassAccessorDecoratorTarget<M, V>,
  context: ClassAccessorDecoratorContext<M, V>,
): ClassAccessorDecoratorResult<M, V> {
  const name = String(context.name);
  // The same place in every object: properties begin in the order of declaration, base classes first.
  let place = -1;
  return {
    init(this: M, value: V): V {
      const model = this as unknown as Observed;
      model[values] ??= [];
      if (place < 0) place = model[values].length;
      model[values][place] = value;
      return value;
    },
    get(this: M): V {
      return (this as unknown as Required<Observed>)[values][place] as V;
    },
    set(this: M, value: V): void {
      const model = this as unknown as Required<Observed>;
      const old = model[values][place];
      model[values][place] = value;
      model.notifyProp(name, value, old);
    },
  };
}
