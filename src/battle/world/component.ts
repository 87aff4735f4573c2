// The two things that a world is made of besides its entities: stores of records, and systems that work on them.
import { logError } from '../../framework/callbacks';
import { isDue } from '../consts';
import type { Entity } from './entity';
import type { World } from './world';

/** The records of one kind, in the order in which their entities got them. */
export abstract class Component<T> {
  private readonly records = new Map<Entity, T>();

  get count(): number {
    return this.records.size;
  }

  /**
   * Records may come and go meanwhile: new ones are visited, removed ones are not. One whose visit fails does not cost
   * the others theirs.
   */
  forEach(visit: (data: T, entity: Entity) => void): void {
    for (const [entity, data] of this.records) {
      try {
        visit(data, entity);
      } catch (error) {
        logError(error);
      }
    }
  }

  getAllData(): T[] {
    return [...this.records.values()];
  }

  /** For `Entity`, through which records are given and taken. */
  setData(entity: Entity, data: T): void {
    this.records.set(entity, data);
  }

  delData(entity: Entity): void {
    const data = this.records.get(entity);
    if (data === undefined) return;
    this.records.delete(entity);
    this.onDelData?.(data, entity);
  }

  /** When the whole entity goes, it is expired by now. */
  protected onDelData?(data: T, entity: Entity): void;
}

export interface ComponentKind<T> {
  new (): Component<T>;
  /** Where an entity keeps its record of this kind; given with the first use. */
  number?: number;
}

export abstract class System {
  constructor(readonly world: World) {}

  /** Called in every frame with its seconds. */
  abstract step(dt: number): void;
}

/** A system that works once so many seconds have gathered. What is left over is dropped. */
export abstract class IntervalSystem extends System {
  protected abstract readonly interval: number;
  private gathered = 0;

  step(dt: number): void {
    this.gathered += dt;
    if (!isDue(this.gathered, this.interval)) return;
    const seconds = this.gathered;
    this.gathered = 0;
    this.run(seconds);
  }

  protected abstract run(seconds: number): void;
}
