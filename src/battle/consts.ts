import { clock, TOLERANCE_MS } from '../framework/clock';
import { clamp } from '../framework/geometry';
import { singleton } from '../framework/singleton';

export enum SideType {
  /** The hero and his summons. */
  MY_SIDE = 1,
  /** The monsters and theirs. */
  OP_SIDE = 2,
}

export function oppositeOf(side: SideType): SideType {
  return side === SideType.MY_SIDE ? SideType.OP_SIDE : SideType.MY_SIDE;
}

export enum CObjType {
  T_PLAYER = 1,
  T_MONSTER = 2,
  T_SUMMON = 3,
}

/** What a fighter is doing. */
export enum UnitSt {
  ST_IDLE = 1,
  ST_WALK = 2,
  ST_ATK = 3,
  ST_DEAD = 4,
}

/** Where it faces. */
export enum UnitDir {
  D_LEFT = -1,
  D_RIGHT = 1,
}

/** How near its enemies are. */
export enum CombatSt {
  ST_IN_COMBAT = 1,
  /** An enemy is near, but not yet within reach of every skill that is ready. */
  ST_HALF_COMBAT = 2,
  ST_OUT_COMBAT = 3,
}

export enum DeathState {
  ALIVE = 0,
  DYING = 1,
  DEATH_EFFECT = 2,
  DEAD = 3,
}

export enum DamageType {
  Normal = 0,
  /** Thorns. */
  Reflect = 1,
  Splash = 2,
  Bounce = 3,
  Status = 4,
}

/** Where a displacement carries a fighter. "Caster" and "target" both mean the fighter that it refers to. */
export enum DisplacementDirection {
  /** On along its own way. */
  SELF_DIRECTION = 1,
  /** Away. */
  CASTER_DIRECTION = 2,
  /** A pull. */
  CASTER_OPPOSITE = 3,
  /** Away, and sharply back from an edge of the map. */
  TARGET_OPPOSITE = 4,
  CHARGE_TO_TARGET = 5,
  /** A step aside and forward. */
  TRANSLATE = 6,
  /** Back along its own way. */
  SELF_OPPOSITE = 7,
}

/** The measures of the battle, in map units. The bounds are those of the map that was built last. */
export class Config {
  @singleton static accessor inst: Config;

  readonly roleMinX = 0;
  readonly roleMinY = 0;
  roleMaxX = 2048;
  roleMaxY = 2048;
  /** The longest distance on the map. */
  maxDesmon = 2048;
  /** How far a hit bounces when its skill does not say. */
  readonly bounceRange = 200;
  /** The least speed of a drop on its way to the hero. */
  readonly dropFlySpeed = 500;
  readonly reviveMs = 5000;

  /** The nearest x on the map that keeps this distance from its edges. */
  clampX(x: number, margin = 0): number {
    return clamp(x, this.roleMinX + margin, this.roleMaxX - margin);
  }

  clampY(y: number, margin = 0): number {
    return clamp(y, this.roleMinY + margin, this.roleMaxY - margin);
  }
}

/** The cooldown groups, with the seconds for which a cast blocks its group. */
export const gcdConfig: ReadonlyMap<number, number> = new Map([
  [0, 0],
  [1, 1],
  [2, 1],
  [3, 1],
]);

let uuid = 0;

/** Tells each fighter, projectile, line and drop from all others, those of earlier battles too. */
export function genUnitUUID(): number {
  return ++uuid;
}

/** Seconds on the clock that runs on while a battle is paused. */
export function nowSec(): number {
  return clock.now() / 1000;
}

/** Whether so many seconds complete a duration. Times are sums of fractions: 24 frames must always be 0.4 s. */
export function isDue(elapsed: number, duration: number): boolean {
  return elapsed >= duration - TOLERANCE_MS / 1000;
}

/** A product without the dust of binary fractions: 50 x 1.1 is 55, and is not rounded up to 56. */
export function exact(value: number): number {
  return Math.round(value * 1e6) / 1e6;
}
