import type { Container } from 'pixi.js';
import { callSafely, logError } from '../framework/callbacks';
import { Scheduler } from './scheduler';

/** Behaviour that is tied to a node: it moves with the frames and ends with the node. */
export abstract class NodeComponent {
  readonly node!: Container;
  private active = true;
  private loaded = false;
  private started = false;

  get enabled(): boolean {
    return this.active;
  }

  set enabled(value: boolean) {
    if (value === this.active) return;
    this.active = value;
    if (value && this.loaded) this.onEnable();
  }

  onLoad(): void {}
  onEnable(): void {}
  /** Before the first frame. */
  start(): void {}
  /** In every frame while enabled. */
  update(_seconds: number): void {}
  onDestroy(): void {}

  /** Called by `addComponent`. */
  load(node: Container): void {
    (this as { node: Container }).node = node;
    this.onLoad();
    this.loaded = true;
    if (this.active) this.onEnable();
    Scheduler.inst.schedule(this, seconds => this.step(seconds));
  }

  private step(seconds: number): void {
    if (!this.active) return;
    if (!this.started) {
      this.started = true;
      this.start();
    }
    this.update(seconds);
  }
}

const components = new WeakMap<Container, NodeComponent[]>();

/** Makes a component of this type on the node; `values` are set before its `onLoad`. */
export function addComponent<T extends NodeComponent>(
  node: Container,
  type: new () => T,
  values?: Partial<T>,
): T {
  const component = Object.assign(new type(), values);
  const present = components.get(node);
  if (present) {
    present.push(component);
  } else {
    components.set(node, [component]);
    node.once('destroyed', () => {
      for (const each of [...(components.get(node) ?? [])]) removeComponent(each);
    });
  }
  component.load(node);
  return component;
}

/** The node's first component of this type or of one derived from it. */
export function getComponent<T extends NodeComponent>(
  node: Container,
  // biome-ignore lint/suspicious/noExplicitAny: any class will do, whatever it is made with
  type: abstract new (...args: any[]) => T,
): T | null {
  return (components.get(node)?.find(component => component instanceof type) as T | null) ?? null;
}

export function removeComponent(component: NodeComponent): void {
  const present = components.get(component.node);
  const index = present?.indexOf(component) ?? -1;
  if (index < 0) return;
  present?.splice(index, 1);
  Scheduler.inst.unschedule(component);
  callSafely(logError, component.onDestroy, component);
}
