import { SideType } from '../consts';
import type { CombatUnit } from '../fighters/combat_unit';
import type { Entity, Point } from './entity';

const CELL_SIZE = 64;
/** Cells of a row and of a column. Whoever stands beyond them, or below 0, is not found. */
const CELLS = 10_000;
const NOWHERE = -1;

export type UnitFilter = (unit: CombatUnit) => boolean;

interface Filed {
  readonly unit: CombatUnit;
  readonly position: Point;
  /** Its cell: column x CELLS + row. */
  key: number;
}

function cellOf(coordinate: number): number {
  return Math.floor(coordinate / CELL_SIZE);
}

export function isInCellOf(point: Point, x: number, y: number): boolean {
  return cellOf(x) === cellOf(point.x) && cellOf(y) === cellOf(point.y);
}

function keyOf({ x, y }: Point): number {
  const column = cellOf(x);
  const row = cellOf(y);
  return column >= 0 && column < CELLS && row >= 0 && row < CELLS ? column * CELLS + row : NOWHERE;
}

/** The place of the first fighter whose key is not below this one. */
function firstFrom(list: readonly Filed[], key: number): number {
  let low = 0;
  let high = list.length;
  while (low < high) {
    const middle = (low + high) >> 1;
    if (list[middle].key < key) low = middle + 1;
    else high = middle;
  }
  return low;
}

/** The place of the first fighter in the column of this x, or to the right of it. */
function firstAt(list: readonly Filed[], x: number): number {
  return firstFrom(list, Math.max(0, cellOf(x)) * CELLS);
}

/** The lowest key to the right of the column of this x. */
function keyBeyond(x: number): number {
  return (cellOf(x) + 1) * CELLS;
}

function insert(list: Filed[], filed: Filed): void {
  list.splice(firstFrom(list, filed.key + 1), 0, filed);
}

function remove(list: Filed[], filed: Filed): void {
  list.splice(list.indexOf(filed, firstFrom(list, filed.key)), 1);
}

function squaredDistance({ position }: Filed, x: number, y: number): number {
  const dx = position.x - x;
  const dy = position.y - y;
  return dx * dx + dy * dy;
}

/**
 * Finds fighters by where they stand. They are kept sorted by column, row and entry into their cell, which is the
 * order of every answer: a search walks one stretch of the list, and empty ground costs nothing. A search that names
 * a side never looks at the other, so that a crowd seeking the hero does not wade through itself.
 */
export class SpatialGrid {
  private readonly filed = new Map<Entity, Filed>();
  private readonly everyone: Filed[] = [];
  private readonly mine: Filed[] = [];
  private readonly theirs: Filed[] = [];

  addFighter(entity: Entity, unit: CombatUnit): void {
    const filed = { unit, position: entity.position, key: keyOf(entity.position) };
    this.filed.set(entity, filed);
    this.file(filed);
  }

  /** Follows a fighter that has moved; other entities are not filed. */
  updateEntity(entity: Entity): void {
    const filed = this.filed.get(entity);
    if (!filed) return;
    const key = keyOf(filed.position);
    if (key === filed.key) return;
    this.unfile(filed);
    filed.key = key;
    this.file(filed);
  }

  removeEntity(entity: Entity): void {
    const filed = this.filed.get(entity);
    if (filed) this.unfile(filed);
    this.filed.delete(entity);
  }

  clear(): void {
    this.filed.clear();
    for (const list of [this.everyone, this.mine, this.theirs]) list.length = 0;
  }

  /** Everyone in the cells that the rectangle touches, inside it or not. */
  queryRect(x: number, y: number, width: number, height: number, side?: SideType): CombatUnit[] {
    const list = this.listOf(side);
    const end = keyBeyond(x + width);
    const found: CombatUnit[] = [];
    for (let at = firstAt(list, x); at < list.length && list[at].key < end; at++) {
      const row = list[at].key % CELLS;
      if (row >= cellOf(y) && row <= cellOf(y + height)) found.push(list[at].unit);
    }
    return found;
  }

  /** Those within the radius or on its edge. */
  queryRadius(x: number, y: number, radius: number, filter?: UnitFilter, side?: SideType): CombatUnit[] {
    const list = this.listOf(side);
    const end = keyBeyond(x + radius);
    const reach = radius * Math.abs(radius);
    const found: CombatUnit[] = [];
    for (let at = firstAt(list, x - radius); at < list.length && list[at].key < end; at++) {
      const filed = list[at];
      if (squaredDistance(filed, x, y) <= reach && (!filter || filter(filed.unit))) found.push(filed.unit);
    }
    return found;
  }

  hasEntInRadius(x: number, y: number, radius: number, filter?: UnitFilter, side?: SideType): boolean {
    const list = this.listOf(side);
    const end = keyBeyond(x + radius);
    const reach = radius * Math.abs(radius);
    for (let at = firstAt(list, x - radius); at < list.length && list[at].key < end; at++) {
      const filed = list[at];
      if (squaredDistance(filed, x, y) <= reach && (!filter || filter(filed.unit))) return true;
    }
    return false;
  }

  /** The edge does not count here; of two that are equally near, the first. */
  queryNearestInRadius(
    x: number,
    y: number,
    radius: number,
    filter?: UnitFilter,
    side?: SideType,
  ): CombatUnit | null {
    const list = this.listOf(side);
    const end = keyBeyond(x + radius);
    let least = radius * Math.abs(radius);
    let nearest: CombatUnit | null = null;
    for (let at = firstAt(list, x - radius); at < list.length && list[at].key < end; at++) {
      const filed = list[at];
      const distance = squaredDistance(filed, x, y);
      if (!(distance < least) || (filter && !filter(filed.unit))) continue;
      least = distance;
      nearest = filed.unit;
    }
    return nearest;
  }

  private listOf(side: SideType | undefined): Filed[] {
    if (side === undefined) return this.everyone;
    return side === SideType.MY_SIDE ? this.mine : this.theirs;
  }

  private file(filed: Filed): void {
    insert(this.everyone, filed);
    insert(this.listOf(filed.unit.sideType), filed);
  }

  private unfile(filed: Filed): void {
    remove(this.everyone, filed);
    remove(this.listOf(filed.unit.sideType), filed);
  }
}
