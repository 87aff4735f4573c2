import { Vec2 } from '../../../framework/geometry';
import { genUnitUUID } from '../../consts';
import type { CombatUnit } from '../../fighters/combat_unit';
import type { Entity, Point } from '../../world/entity';
import { headingOf } from '../aiming';
import type { CastIntent } from '../casting/cast_intent';
import type { FlyObjType } from '../consts';
import { fly } from './flight';
import { FlyUnit } from './fly_unit';

export enum ReturnPhase {
  Out,
  Waiting,
  Back,
}

/** A projectile in flight. It carries a cast along one leg, or for a returning arrow along two. */
export class FlyObj {
  /** Telegraphs are bound to it by this. */
  readonly uuid = genUnitUUID();
  readonly unit: FlyUnit;

  /** The start of its leg, and the end, which moves with whom it homes on. */
  fpos = new Vec2();
  tpos = new Vec2();
  /** The length of the leg when it began. */
  totalDist = 0;
  /** Its heading, in radians. */
  rot = 0;
  /** Map units a second, before easing. */
  baseSpeed = 0;
  /** How many an arrow can still hit on this leg, and whom it has passed. */
  calcCnt = 0;
  readonly passed = new Set<CombatUnit>();

  /** Seconds since its last pulse, or since it stopped to return. */
  timer = 0;
  returnPhase = ReturnPhase.Out;

  /** It starts where its entity is. */
  constructor(
    readonly type: FlyObjType,
    readonly intent: CastIntent,
    readonly entity: Entity,
    destination: Point,
    effect: string,
    readonly onHit: (intent: CastIntent) => void,
  ) {
    this.beginLeg(destination);
    this.unit = new FlyUnit(this, entity, effect);
  }

  /** One frame of its flight; true when that has ended. */
  step(dt: number): boolean {
    return fly(this, dt);
  }

  beginLeg(destination: Point): void {
    const { def, caster } = this.intent;
    this.fpos = this.entity.pos;
    this.aimAt(destination);
    this.totalDist = this.entity.distance(destination);
    this.baseSpeed = def.getFlyEffSpeed(caster);
    this.calcCnt = def.getHits(caster);
    this.passed.clear();
  }

  aimAt(destination: Point): void {
    this.tpos.set(destination.x, destination.y);
    this.rot = headingOf(this.entity, destination);
  }
}
