import type { Vec2 } from '../../../framework/geometry';
import type { CastIntent } from '../casting/cast_intent';
import type { LineObjType } from '../consts';
import { LineUnit } from './line_unit';

/** A beam in the world: a line between two fighters, or a ray. */
export abstract class LineObj {
  abstract readonly type: LineObjType;
  readonly unit: LineUnit;
  /** Seconds that a line lasts; its view writes the length of the clip here. A ray has its own time. */
  maxDu = 1;
  /** Seconds that it has lasted. */
  protected cumu = 0;

  constructor(readonly intent: CastIntent) {
    this.unit = new LineUnit(this, intent.world.createEntity(), intent.def.lineEff);
  }

  /** Follows its fighters; when one is gone, it stays as it was. */
  abstract update(): void;

  /** One frame; true when it has ended. */
  abstract step(dt: number): boolean;

  protected draw(start: Vec2, heading: number, length: number): void {
    const { unit, intent } = this;
    unit.fx = start.x;
    unit.fy = start.y;
    unit.rot = heading;
    unit.l = length;
    unit.w = intent.def.getRangeSize(intent.caster);
  }
}
