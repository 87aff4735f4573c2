/*
 * Turns one delivery of a skill into marks on the ground. The factory yields null when nothing is
 * to be shown; otherwise announce takes a target with what was sent for him, chooses circles,
 * arrows or the cast range, and passes them to the world's RangeIndicatorMgr. An instance
 * remembers that it has drawn the cast range, so each delivery needs its own.
 */
import type { CombatUnit } from '../../fighters/combat_unit';
import { outside } from '../../outside';
import type { Point } from '../../world/entity';
import { headingOf, placeOf } from '../aiming';
import type { CastIntent } from '../casting/cast_intent';
import { RangeIndicatorType, SkRangeType } from '../consts';
import type { Ray } from '../lines/ray';
import type { FlyObj } from '../projectiles/fly_obj';

/** Seconds. */
const SHOWN_FOR = 1;
/**
 * Long enough that the mark is ended by removeBoundTo with the projectile's uuid, not by the
 * clock.
 */
const UNTIL_LANDING = 9999;

/** Raises the telegraphs of one delivery. */
export class Telegrapher {
  /** None for a skill that shows no telegraphs, or a player who hides them. */
  static of(intent: CastIntent): Telegrapher | null {
    return intent.def.row.ban_indicator === 0 && !outside.hide.indicator ? new Telegrapher(intent) : null;
  }

  private castRangeShown = false;

  private constructor(private readonly intent: CastIntent) {}

  /** For one target, with the projectiles that were sent for him and the caster's ray. */
  announce(target: CombatUnit, sent: readonly FlyObj[], ray: Ray | null): void {
    // The order decides: a circular range draws no arrow even with a ray, a ray goes before
    // projectiles, and the cast range is left for what fits none of these.
    const { def, caster } = this.intent;
    if (def.rangeType === SkRangeType.RT_CIRCLE) {
      const radius = def.getRangeSize(caster);
      // Each projectile gets a circle where it will come down, bound to its uuid; with none sent,
      // nothing is drawn.
      if (def.enterEff) for (const { tpos, uuid } of sent) this.circle(tpos, radius, uuid);
      else this.circle(placeOf(target), radius);
    } else if (ray) {
      const [start, end] = ray.segment;
      this.arrow(start, headingOf(start, end));
    } else if (def.rangeType === SkRangeType.RT_ARROW && sent.length > 0) {
      for (const { fpos, rot } of sent) this.arrow(fpos, rot);
    } else if (def.getTargetCnt(caster) > 1 && !this.castRangeShown) {
      this.castRangeShown = true;
      this.circle(placeOf(caster), def.getCastRange(caster));
    }
  }

  private arrow({ x, y }: Point, rotation: number): void {
    const { def, caster, world } = this.intent;
    world.rangeIndicatorMgr.addIndicator({
      type: RangeIndicatorType.ARROW,
      x,
      y,
      width: def.getRangeSize(caster),
      height: def.getCastRange(caster),
      rotation,
      sideType: caster.sideType,
      duration: SHOWN_FOR,
    });
  }

  private circle({ x, y }: Point, radius: number, bindFlyUuid?: number): void {
    const { caster, world } = this.intent;
    world.rangeIndicatorMgr.addIndicator({
      type: RangeIndicatorType.CYCLE,
      x,
      y,
      width: 2 * radius,
      height: 2 * radius,
      rotation: 0,
      sideType: caster.sideType,
      duration: bindFlyUuid ? UNTIL_LANDING : SHOWN_FOR,
      bindFlyUuid,
    });
  }
}
