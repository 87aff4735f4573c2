import { logError } from '../../framework/callbacks';
import { TimerService } from '../../framework/timers';
import { DropMgr } from '../drops/drop_mgr';
import { SummonMgr } from '../fighters/summon_mgr';
import { LineMgr } from '../skills/lines/line_mgr';
import { FlyMgr } from '../skills/projectiles/fly_mgr';
import { RangeIndicatorMgr } from '../skills/telegraphs/range_indicator_mgr';
import type { Component, ComponentKind, System } from './component';
import { Entity } from './entity';
import { SpatialGrid } from './spatial_grid';

/** Everything that is in one battle: its entities, their records by kind, and the systems that move them. */
export class World {
  readonly grid = new SpatialGrid();
  readonly flyMgr = new FlyMgr();
  readonly lineMgr = new LineMgr();
  readonly dropMgr = new DropMgr(this);
  readonly summonMgr = new SummonMgr();
  readonly rangeIndicatorMgr = new RangeIndicatorMgr();
  /** Timers that the world owns end with it. */
  destroyed = false;
  private readonly entities = new Set<Entity>();
  private readonly stores = new Map<ComponentKind<unknown>, Component<unknown>>();
  private readonly systems: System[] = [];

  /** How many entities there are. */
  get availableCnt(): number {
    return this.entities.size;
  }

  createEntity(x = -1, y = -1): Entity {
    const entity = new Entity(this);
    entity.x = x;
    entity.y = y;
    this.entities.add(entity);
    return entity;
  }

  /** Deleting one twice does no harm. */
  deleteEntity(entity: Entity): void {
    if (!this.entities.delete(entity)) return;
    this.grid.removeEntity(entity);
    for (const kind of entity.onDel()) this.getComponent(kind).delData(entity);
  }

  /** The store of a kind of records; it is made when it is first asked for. */
  getComponent<T>(kind: ComponentKind<T>): Component<T> {
    const known = this.stores.get(kind);
    if (known) return known as Component<T>;
    const store = new kind();
    this.stores.set(kind, store);
    return store;
  }

  /** Systems step in the order of registration. */
  registerSystem(system: System): void {
    this.systems.push(system);
  }

  getSystem<S extends System>(kind: abstract new (...args: never[]) => S): S | undefined {
    return this.systems.find((system): system is S => system instanceof kind);
  }

  step(dt: number): void {
    for (const system of this.systems) {
      if (this.destroyed) return;
      try {
        system.step(dt);
      } catch (error) {
        logError(error);
      }
    }
  }

  /** Answers whether the world is still there after the wait. */
  async waitTime(ms: number): Promise<boolean> {
    await TimerService.inst.waitTime(ms);
    return !this.destroyed;
  }

  /** Every entity expires; the stores are not told. */
  destroy(): void {
    this.destroyed = true;
    this.stores.clear();
    for (const entity of this.entities) entity.onDel();
    this.entities.clear();
    this.grid.clear();
    for (const mgr of [this.flyMgr, this.lineMgr, this.dropMgr, this.summonMgr, this.rangeIndicatorMgr]) {
      mgr.destroy();
    }
  }
}
