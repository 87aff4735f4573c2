/*
 * Shows a projectile as an effect clip, with a streak behind it where the effect allows one.
 * `draw` runs once, before the bindings are made, and settles what the observers rely on: the
 * clip, the streak and whether the clip turns. From then on `turn` follows the unit's angle and
 * `follow` its entity's place, fading some kinds near the end of their range.
 */
import { Data } from '../../../core/config/data';
import { elemental2Color } from '../../../core/misc/values';
import { MotionStreak } from '../../../engine/streak';
import { observes } from '../../../framework/binding';
import { clamp, Vec2 } from '../../../framework/geometry';
import { Logger } from '../../../framework/logger';
import type { KitObject } from '../../../kit/objects/object';
import { packages } from '../../../kit/packages/packages';
import { EffectMgr } from '../../../screens/effects/effect_mgr';
import { FlyObjType } from '../../skills/consts';
import { FlyUnit } from '../../skills/projectiles/fly_unit';
import { Entity } from '../../world/entity';
import { UnitCom } from './unit_com';

const STREAK = { url: 'ui://combat/streak', seconds: 0.2, stroke: 5 };
/** Those that fly their whole range, whatever they hit, fade over this last share of it. */
const FADING_SHARE = 0.05;
const fadingKinds = [FlyObjType.FO_DYNAMIC, FlyObjType.FO_INTERVAL, FlyObjType.FO_DYNAMIC_RETURN];

/** A projectile. It tells the simulation where the picture has its point. */
export class FlyCom extends UnitCom<FlyUnit> {
  private clip: KitObject | null = null;
  private streak: MotionStreak | null = null;
  /**
   * Stays false without a row in `eff_conf`, and when `ban_rot` is not 0.
   */
  private turns = false;

  /**
   * Bound besides the entity, since `rot` is a field of the unit and `x` and `y` are the entity's.
   */
  protected override get model(): FlyUnit {
    return this.unit;
  }

  private get growsWithRange(): boolean {
    return !this.unit.effectNoScale && this.unit.width > 0;
  }

  protected draw(): void {
    const { unit, growsWithRange } = this;
    if (!unit.flyEff) return;
    const row = Data.eff_conf.get(unit.flyEff);
    this.turns = row?.ban_rot === 0;
    // Set before the clip is made, so the simulation has it even if that fails. A width of 80
    // gives (40, 0).
    unit.collisionPoint = growsWithRange
      ? new Vec2(unit.width / 2, 0)
      : new Vec2(...(row?.t_point ?? [0.5, 0.5]));
    this.clip = EffectMgr.inst.createMoveiClip(unit.flyEff);
    if (!this.clip) {
      Logger.error('创建特效失败: ', unit.flyEff);
      return;
    }
    this.clip.setPivot(...(row?.k_point ?? [0.5, 0.5]), true);
    // A width of 60 on a base width of 40 stretches the clip by 1.5 on top of the unit's scale;
    // without a base width only that scale counts.
    this.clip.setScale(unit.scale * (growsWithRange && unit.baseWidth > 0 ? unit.width / unit.baseWidth : 1));
    this.addChild(this.clip);
    if (growsWithRange || row?.ban_motion) return;
    this.streak = new MotionStreak(this.node, STREAK.seconds, STREAK.stroke, elemental2Color(unit.ele));
    this.streak.texture = packages.texture(STREAK.url);
  }

  @observes(() => FlyUnit, 'rot')
  protected turn(radians: number): void {
    if (this.turns) this.rotation = (radians * 180) / Math.PI;
  }

  @observes(() => Entity, 'x', 'y')
  protected follow(): void {
    const { entity, obj } = this.unit;
    this.setPosition(entity.x, entity.y);
    // The check for a positive range also keeps the division below from dividing by zero.
    if (!this.clip || !fadingKinds.includes(obj.type) || !(obj.totalDist > 0)) return;
    // With a range of 400 the fade begins at 380; at 390 the share left is 0.025 and alpha 0.5.
    const left = 1 - entity.distance(obj.fpos) / obj.totalDist;
    this.clip.alpha = clamp(left / FADING_SHARE, 0, 1);
    if (this.streak) this.streak.color.a = Math.round(255 * this.clip.alpha);
  }
}
