import { clamp, Vec2 } from '../../../framework/geometry';
import { isDue } from '../../consts';
import type { CombatUnit } from '../../fighters/combat_unit';
import { UIDataComponent } from '../../world/stores';
import { emitPointOf, headingOf, placeOf } from '../aiming';
import type { CastIntent } from '../casting/cast_intent';
import { findVictims } from '../casting/targets';
import { LineObjType } from '../consts';
import { calculateTar } from '../hits/hit';
import { LineObj } from './line_obj';

/** Besides the way to its target, a ray tries those to so many others. */
const DIRECTIONS_TRIED = 10;

/** Reaches as far as the cast range, and hits everybody along it in pulses. It moves with its caster. */
export class Ray extends LineObj {
  readonly type = LineObjType.LO_RAY;
  /** Its end, seen from its caster. */
  readonly relativeEndPos: Vec2;
  /** Seconds between pulses. */
  private readonly rayInt: number;
  private readonly maxExecCount: number;
  private execCount = 0;
  /** Whom its picture points at. */
  private currentTarget: CombatUnit | null = null;

  constructor(intent: CastIntent) {
    super(intent);
    const { def, caster } = intent;
    this.relativeEndPos = aim(intent);
    this.rayInt = def.getExtraExecInterval(caster);
    this.maxExecCount = def.getExtraExecAmount(caster) || 1;
  }

  /** Seconds for which its skill is still casting. */
  get remaining(): number {
    return Math.max(0, this.maxExecCount * this.rayInt - this.cumu);
  }

  /** From where its caster shoots to its end. */
  get segment(): [start: Vec2, end: Vec2] {
    const { caster } = this.intent;
    return [emitPointOf(caster), placeOf(caster).add(this.relativeEndPos)];
  }

  update(): void {
    const { caster } = this.intent;
    if (!caster.liveEntity) return;
    const start = emitPointOf(caster);
    const towards = this.currentTarget?.liveEntity ?? start.add(this.relativeEndPos);
    this.draw(start, headingOf(start, towards), this.relativeEndPos.length());
  }

  /** The first pulse comes at once, and at least one more follows. */
  step(dt: number): boolean {
    const pulses = Math.max(2, this.maxExecCount);
    this.cumu += dt;
    while (this.execCount < pulses && isDue(this.cumu, this.execCount * this.rayInt)) {
      this.execCount++;
      this.pulse();
    }
    return this.execCount === pulses;
  }

  private pulse(): void {
    const { intent } = this;
    const [start, end] = this.segment;
    const way = end.sub(start);
    if (way.length() === 0) return;
    const hits = findVictims(intent).filter(unit => {
      const offset = placeOf(unit).sub(start);
      const nearest = way.scale(clamp(offset.dot(way) / way.dot(way), 0, 1));
      return offset.distance(nearest) <= leewayOf(intent, unit);
    });
    if (!hits.some(unit => unit === this.currentTarget)) {
      const origin = placeOf(intent.caster);
      this.currentTarget = best(hits, unit => -placeOf(unit).distance(origin));
    }
    for (const unit of hits) calculateTar(intent.clone({ casterTar: unit }));
  }
}

/** The direction in which it covers most; that of its target unless another is better. */
function aim(intent: CastIntent): Vec2 {
  const { def, caster, casterTar } = intent;
  const reach = def.getCastRange(caster);
  const offsetOf = (unit: CombatUnit) => placeOf(unit).sub(placeOf(caster));
  const victims = findVictims(intent);
  const directions = [...(casterTar?.liveEntity ? [casterTar] : []), ...victims.slice(0, DIRECTIONS_TRIED)]
    .map(offsetOf)
    .filter(offset => offset.length() >= 0.0001)
    .map(offset => offset.normalize());
  const covers = (direction: Vec2, unit: CombatUnit) => {
    const offset = offsetOf(unit);
    const along = offset.dot(direction);
    return along >= 0 && along <= reach && Math.abs(offset.dot(direction.turn90())) <= leewayOf(intent, unit);
  };
  const chosen = best(directions, direction => victims.filter(unit => covers(direction, unit)).length);
  return (chosen ?? new Vec2(caster.dir, 0)).scale(reach);
}

/** How far beside a ray a fighter can stand and still be hit: a little more than its half width, and his body. */
function leewayOf({ def, caster }: CastIntent, unit: CombatUnit): number {
  const figureWidth = unit.entity?.getComData(UIDataComponent)?.width ?? 0;
  return (def.getRangeSize(caster) / 2) * 1.2 + Math.max(10, 0.2 * figureWidth);
}

/** The first of those that score highest. */
function best<T>(candidates: readonly T[], score: (candidate: T) => number): T | null {
  const scores = candidates.map(score);
  return candidates[scores.indexOf(Math.max(...scores))] ?? null;
}
