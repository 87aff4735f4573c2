import { SideType } from '../consts';
import type { CombatUnit } from '../fighters/combat_unit';
import type { Entity, Point } from './entity';

const CELL_SIZE = 64;
/** Cells of a row and of a column. Whoever stands beyond them, or below 0, is not found. */
const CELLS = 10_000;
const NOWHERE = -1;

type UnitFilter = (unit: CombatUnit) => boolean;
const anyone: UnitFilter = () => true;

interface Filed {
  readonly unit: CombatUnit;
  readonly position: Point;
  /** Its cell: column x CELLS + row. */
  key: number;
}

const unitOf = ({ unit }: Filed) => unit;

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

/** The place of the first fighter in this column, or to the right of it. */
function firstInColumn(list: readonly Filed[], column: number): number {
  return firstFrom(list, Math.max(0, column) * CELLS);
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
    const isInRows = ({ key }: Filed) => {
      const row = key % CELLS;
      return row >= cellOf(y) && row <= cellOf(y + height);
    };
    return this.inColumns(x, x + width, side)
      .filter(isInRows)
      .map(unitOf);
  }

  /** Those within the radius or on its edge. */
  queryRadius(x: number, y: number, radius: number, filter = anyone, side?: SideType): CombatUnit[] {
    return this.around(x, y, radius, side).map(unitOf).filter(filter);
  }

  hasEntInRadius(x: number, y: number, radius: number, filter = anyone, side?: SideType): boolean {
    return this.around(x, y, radius, side).some(({ unit }) => filter(unit));
  }

  /** The edge does not count here; of two that are equally near, the first. */
  queryNearestInRadius(
    x: number,
    y: number,
    radius: number,
    filter = anyone,
    side?: SideType,
  ): CombatUnit | null {
    let least = radius * radius;
    let nearest: CombatUnit | null = null;
    for (const filed of this.around(x, y, radius, side)) {
      const distance = squaredDistance(filed, x, y);
      if (!(distance < least && filter(filed.unit))) continue;
      least = distance;
      nearest = filed.unit;
    }
    return nearest;
  }

  private around(x: number, y: number, radius: number, side?: SideType): Filed[] {
    const reach = radius * Math.abs(radius);
    return this.inColumns(x - radius, x + radius, side).filter(
      filed => squaredDistance(filed, x, y) <= reach,
    );
  }

  /** Everyone in the columns of cells from one x to the other. */
  private inColumns(left: number, right: number, side?: SideType): Filed[] {
    const list = this.listOf(side);
    return list.slice(firstInColumn(list, cellOf(left)), firstInColumn(list, cellOf(right) + 1));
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
