import { Vec2 } from '../../../framework/geometry';
import { ObservableModel, observable } from '../../../framework/model';
import { genUnitUUID } from '../../consts';
import { outside } from '../../outside';
import type { Entity } from '../../world/entity';
import type { FlyObj } from './fly_obj';

/** No projectile is narrower. */
export const LEAST_WIDTH = 10;

/** A projectile as its view draws it; its place is that of its entity. */
export class FlyUnit extends ObservableModel {
  readonly uuid = genUnitUUID();
  /** Empty when the player hides projectiles. */
  readonly flyEff: string;
  /** Its element, which colours the trail. */
  readonly ele: number;
  /** The skill's range size with its caster's bonuses and without: the clip grows by their ratio, */
  readonly width: number;
  readonly baseWidth: number;
  /** unless this forbids it. */
  readonly effectNoScale: boolean;
  /** That of its caster. */
  readonly scale: number;
  /** Radians. */
  @observable accessor rot = 0;
  /** Where it hits, along and across its heading; written by the view. */
  collisionPoint = new Vec2(0.5, 0.5);

  constructor(
    readonly obj: FlyObj,
    readonly entity: Entity,
    effect: string,
  ) {
    super();
    const { def, caster } = obj.intent;
    this.flyEff = outside.hide.flyEff ? '' : effect;
    this.ele = def.getElementType(caster);
    this.width = Math.max(LEAST_WIDTH, def.getRangeSize(caster));
    this.baseWidth = Math.max(LEAST_WIDTH, def.row.rangeSize);
    this.effectNoScale = def.banEffScale || outside.hide.flyEff;
    this.scale = caster.scale;
    this.rot = obj.rot;
  }
}
