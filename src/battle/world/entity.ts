import { Vec2 } from '../../framework/geometry';
import { ObservableModel } from '../../framework/model';
import type { ComponentKind } from './component';
import { isInCellOf } from './spatial_grid';
import type { World } from './world';

export interface Point {
  readonly x: number;
  readonly y: number;
}

/** A point on the map that views can follow. */
class MapNode extends ObservableModel {
  // Searches read it thousands of times in a frame: plain numbers, with `x` and `y` as their observable face.
  private readonly point = new Vec2(-1, -1);
  /** The velocity with which it moved last; views read it when it moves. */
  dx = 0;
  dy = 0;
  /** A higher one is drawn in front; 0 until it is sorted. Views read it now and then. */
  siblingIndex = 0;

  get x(): number {
    return this.point.x;
  }

  set x(x: number) {
    const old = this.point.x;
    this.point.x = x;
    this.notifyProp('x', x, old);
  }

  get y(): number {
    return this.point.y;
  }

  set y(y: number) {
    const old = this.point.y;
    this.point.y = y;
    this.notifyProp('y', y, old);
  }

  /** Where it is, now and later. */
  get position(): Point {
    return this.point;
  }

  /** Where it is now, to keep. */
  get pos(): Vec2 {
    return this.point.clone();
  }

  distance(to: Point): number {
    const dx = to.x - this.point.x;
    const dy = to.y - this.point.y;
    return Math.sqrt(dx * dx + dy * dy);
  }

  showVelocity(dx: number, dy: number): void {
    this.dx = dx;
    this.dy = dy;
  }
}

let lastId = 0;
/** Every kind of record, by its number. */
const kinds: ComponentKind<unknown>[] = [];

function numberOf(kind: ComponentKind<unknown>): number {
  kind.number ??= kinds.push(kind) - 1;
  return kind.number;
}

/** A fighter, projectile, line or drop in a world: a place, and a record in some of the stores. */
export class Entity extends MapNode {
  /** No other entity has it, in any battle. */
  readonly id = ++lastId;
  /** It has left the world and has no records any more. Read too often for an accessor, it is announced by hand. */
  expired = false;
  /** By the number of their kind: a crowd's short lists fit into the processor's cache, as many maps do not. */
  private records: unknown[] = [];

  constructor(readonly world: World) {
    super();
  }

  protected override announces(name: string): boolean {
    return name === 'expired' || super.announces(name);
  }

  /** Fighters must move this way, so that searches find them. */
  moveTo(x: number, y: number): void {
    const staysInCell = isInCellOf(this.position, x, y);
    if (x !== this.x) this.x = x;
    if (y !== this.y) this.y = y;
    if (!staysInCell) this.world.grid.updateEntity(this);
  }

  /** An entity that has a record of this kind keeps that one. */
  addComponent<T>(kind: ComponentKind<T>, data: T): this {
    if (this.expired || this.hasComponent(kind)) return this;
    this.records[numberOf(kind)] = data;
    this.world.getComponent(kind).setData(this, data);
    return this;
  }

  delComponent(kind: ComponentKind<unknown>): this {
    if (!this.hasComponent(kind)) return this;
    this.records[numberOf(kind)] = undefined;
    this.world.getComponent(kind).delData(this);
    return this;
  }

  hasComponent(kind: ComponentKind<unknown>): boolean {
    return this.records[numberOf(kind)] !== undefined;
  }

  getComData<T>(kind: ComponentKind<T>): T | undefined {
    return this.records[numberOf(kind)] as T | undefined;
  }

  /** For `World`. Gives the kinds of the records that it had. */
  onDel(): ComponentKind<unknown>[] {
    const had = kinds.filter(kind => this.hasComponent(kind));
    this.records = [];
    this.expired = true;
    this.notifyProp('expired', true, false);
    return had;
  }
}
