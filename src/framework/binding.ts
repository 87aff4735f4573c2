import { callSafely, isGone, logError } from './callbacks';
import type { ObservableModel, PropCallback } from './model';

// biome-ignore lint/suspicious/noExplicitAny: constructors of every form
type ModelClass<M = ObservableModel> = abstract new (...args: any[]) => M;

/** A property of the model that a mark names; `observes` has checked that it is one. */
type PropName = keyof ObservableModel;

interface Mark {
  readonly model: () => ModelClass;
  readonly props: readonly PropName[];
}

/** A marked method, by name so that a derived view may override it, with all it observes of one class. */
interface Observer {
  readonly method: string;
  readonly props: readonly PropName[];
}

const marks = new WeakMap<object, Mark[]>();
const observersOfClass = new WeakMap<object, Map<unknown, Observer[]>>();
const boundModels = new WeakMap<object, Set<ObservableModel>>();

/**
 * Marks a method as observer of these properties of a model class. The class is given as a function, so
 * that modules may import each other.
 */
export function observes<M extends ObservableModel>(
  model: () => ModelClass<M>,
  ...props: (keyof M & string)[]
): (method: PropCallback, context: ClassMethodDecoratorContext) => void {
  const mark = { model, props: props as PropName[] };
  // Decorators of one method run from the last to the first.
  return method => void marks.set(method, [mark, ...(marks.get(method) ?? [])]);
}

/** The marked methods of a prototype and of those it derives from, base classes first, as declared. */
function markedMethods(prototype: object | null): Map<string, Mark[]> {
  if (!prototype) return new Map();
  const methods = markedMethods(Object.getPrototypeOf(prototype));
  for (const [name, { value }] of Object.entries(Object.getOwnPropertyDescriptors(prototype))) {
    const own = typeof value === 'function' && marks.get(value);
    if (own) methods.set(name, [...(methods.get(name) ?? []), ...own]);
  }
  return methods;
}

function findObservers(view: object, model: ObservableModel): Observer[] {
  const observers: Observer[] = [];
  for (const [method, own] of markedMethods(Object.getPrototypeOf(view))) {
    const props = own.filter(mark => model instanceof mark.model()).flatMap(mark => mark.props);
    if (props.length > 0) observers.push({ method, props: [...new Set(props)] });
  }
  return observers;
}

function observersOf(view: object, model: ObservableModel): Observer[] {
  let byModel = observersOfClass.get(view.constructor);
  if (!byModel) {
    byModel = new Map();
    observersOfClass.set(view.constructor, byModel);
  }
  let observers = byModel.get(model.constructor);
  if (!observers) {
    observers = findObservers(view, model);
    byModel.set(model.constructor, observers);
  }
  return observers;
}

function methodOf(view: object, observer: Observer): PropCallback {
  return (view as Record<string, PropCallback>)[observer.method];
}

/** Connects the marked methods of a view, which may be any object, with a model. */
export class ModelBinding {
  /**
   * Runs every observer once with the present value, then after every assignment. A view that is disposed
   * or unbound in one of the first calls gets no further ones.
   */
  static bind(view: object, model: ObservableModel | null | undefined): void {
    if (!model || isGone(view)) return;
    const bound = boundModels.get(view) ?? new Set();
    boundModels.set(view, bound.add(model));
    for (const observer of observersOf(view, model)) {
      const method = methodOf(view, observer);
      for (const prop of observer.props) model.watchProp(prop, method, view);
      callSafely(logError, method, view, model[observer.props[0]]);
      if (isGone(view) || !bound.has(model)) return;
    }
  }

  static unbind(view: object, model: ObservableModel | null | undefined): void {
    if (!model || !boundModels.get(view)?.delete(model)) return;
    for (const observer of observersOf(view, model)) {
      for (const prop of observer.props) model.unwatchProp(prop, methodOf(view, observer), view);
    }
  }

  static unbindAll(view: object): void {
    for (const model of boundModels.get(view) ?? []) ModelBinding.unbind(view, model);
  }
}
