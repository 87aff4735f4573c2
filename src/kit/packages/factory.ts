import { clock } from '../../framework/clock';
import { Logger } from '../../framework/logger';
import { Button } from '../controls/button';
import { ComboBox } from '../controls/combo_box';
import { Label } from '../controls/label';
import { ProgressBar } from '../controls/progress_bar';
import { Slider } from '../controls/slider';
import { List } from '../lists/list';
import { Component } from '../objects/component';
import { Graph } from '../objects/graph';
import { Group } from '../objects/group';
import { KitObject } from '../objects/object';
import { Window } from '../objects/window';
import { followPages } from '../pages/conditions';
import { Controller } from '../pages/controller';
import { MovieClip } from '../pictures/clip';
import { Image } from '../pictures/image';
import { Loader } from '../pictures/loader';
import { settings } from '../settings';
import { RichText, TextField } from '../text/text';
import { Transition } from '../transitions/transition';
import { type Mover, movers } from '../update';
import type { ItemBase } from './format';
import { type Entry, packages } from './packages';
import type { ItemPlan } from './plan';

type Class<T extends KitObject = KitObject> = new () => T;

/** The class for each kind of child and for the base of each item. Asked for late: loaders and lists build items. */
const classes = (): Record<string, Class> & Record<ItemBase, Class<Component>> => ({
  text: TextField,
  'rich text': RichText,
  loader: Loader,
  list: List,
  graph: Graph,
  'movie clip': MovieClip,
  image: Image,
  group: Group,
  component: Component,
  view: Component,
  window: Window,
  button: Button,
  label: Label,
  'progress bar': ProgressBar,
  'scroll bar': Component,
  slider: Slider,
  'combo box': ComboBox,
});
let known: ReturnType<typeof classes> | null = null;

function classNamed(kind: string): Class {
  known ??= classes();
  return known[kind] ?? KitObject;
}

/** Registrations under either form of the address; of two for the same item the later one counts. */
const registered = new Map<string, { readonly cls: Class; readonly turn: number }>();
let turn = 0;

function registeredFor(plan: ItemPlan): Class | null {
  const byId = registered.get(plan.url);
  const byName = registered.get(plan.namedUrl);
  if (byId && byName) return byId.turn > byName.turn ? byId.cls : byName.cls;
  return (byId ?? byName)?.cls ?? null;
}

/** The steps of a building: it can rest after each item. */
type Building<T extends KitObject = KitObject> = Generator<void, T>;

function* buildItem(plan: ItemPlan, cls: Class | null): Building {
  const object = new (cls ?? registeredFor(plan) ?? classNamed(plan.base))();
  try {
    object.itemUrl = plan.url;
    object.setup(plan.line);
    if (object instanceof Component) yield* fill(object, plan);
    object.onConstruct();
  } catch (error) {
    abandon(object);
    throw error;
  }
  yield;
  return object;
}

/** Disposes what could not be finished; its class may miss parts even for that. */
function abandon(object: KitObject): void {
  try {
    object.dispose();
  } catch (error) {
    Logger.warn(`An unfinished ${object.itemUrl} could not be disposed`, error);
  }
}

/** Gives a component all that its item contains. */
function* fill(component: Component, plan: ItemPlan): Building<Component> {
  component.full = plan.full;
  if (plan.full) component.solid = true;
  if (plan.clip) component.cutOff();
  for (const { name, pages, start } of plan.controllers) {
    component.controllers.push(new Controller(name, pages, start));
  }
  for (const { is, name, line } of plan.children) {
    const child = is.startsWith('ui://') ? yield* buildPlaced(is) : new (classNamed(is))();
    child.name = name;
    child.setup(line);
    component.addChild(child);
    child.onPlaced();
  }
  const children = component.children.slice();
  connect(component, children, plan);
  plan.children.forEach(({ line }, index) => {
    const child = children[index];
    if (!child) return;
    child.join(component, line);
    followPages(component, child, line);
  });
  for (const transition of plan.transitions) {
    component.transitions.push(new Transition(component, transition));
  }
  component.findParts();
  return component;
}

/** Ties children to each other and to the component, and brings their places up to date. */
function connect(component: Component, children: readonly KitObject[], plan: ItemPlan): void {
  plan.children.forEach(({ ties }, index) => {
    for (const { to, how } of ties) {
      const target = to ? component.child(to) : component;
      if (target) children[index]?.relations.add(target, how);
    }
  });
  plan.children.forEach(({ name, line }, index) => {
    const child = children[index];
    if (!child) return;
    const { 2: width = child.width, 3: height = child.height } = line.at ?? [];
    // A text, for instance, may have taken another size than the package has for it.
    child.pullFrom(width, height);
    if (name !== '' && name === plan.grow)
      component.growWith(child, plan.width - width, plan.height - height);
  });
}

function* buildPlaced(url: string): Building {
  const entry = packages.find(url);
  if (entry?.kind === 'item') return yield* buildItem(entry, null);
  Logger.error(`There is no item ${url}; an empty component takes its place`);
  return new Component();
}

/** Pictures and clips are shown at their own size. */
function buildShown(url: string, entry: Exclude<Entry, ItemPlan>, cls: Class | undefined): KitObject {
  const object = new (cls ?? classNamed(entry.kind === 'clip' ? 'movie clip' : 'image'))();
  object.itemUrl = url;
  object.setup({ at: [0, 0, entry.width, entry.height], icon: url });
  return object;
}

/** Buildings that did not fit into a frame, in the order of asking. */
class Builder implements Mover {
  readonly #jobs: { building: Building; done(object: KitObject): void; failed(error: unknown): void }[] = [];

  build(building: Building): Promise<KitObject> {
    return new Promise((done, failed) => {
      this.#jobs.push({ building, done, failed });
      movers.building.add(this);
      if (this.#jobs.length === 1) this.move();
    });
  }

  move(): void {
    const end = clock.now() + settings.asyncFrameSeconds * 1000;
    for (let job = this.#jobs[0]; job; job = this.#jobs[0]) {
      try {
        const step = job.building.next();
        if (step.done) {
          this.#jobs.shift();
          job.done(step.value);
        }
      } catch (error) {
        this.#jobs.shift();
        job.failed(error);
      }
      if (clock.now() >= end) break;
    }
    if (this.#jobs.length === 0) movers.building.delete(this);
  }
}

const builder = new Builder();

export const factory = {
  /** From now on the class stands for the item wherever it is built without a class of its own. */
  register(url: string, cls: Class): void {
    registered.set(url, { cls, turn: ++turn });
  },

  /** Builds an item, of the given class or the registered one; null when there is no such item. */
  create<T extends KitObject = KitObject>(url: string, cls?: Class<T>): T | null {
    const entry = packages.find(url);
    if (!entry) return null;
    if (entry.kind !== 'item') return buildShown(url, entry, cls) as T;
    const building = buildItem(entry, cls ?? null);
    let step = building.next();
    while (!step.done) step = building.next();
    return step.value as T;
  },

  /** The same, spread over as many frames as it needs. */
  async createAsync<T extends KitObject = KitObject>(url: string, cls?: Class<T>): Promise<T | null> {
    const entry = packages.find(url);
    if (entry?.kind !== 'item') return factory.create(url, cls);
    return (await builder.build(buildItem(entry, cls ?? null))) as T;
  },
};
