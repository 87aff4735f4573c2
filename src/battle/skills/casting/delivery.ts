// How one execution reaches its targets: at once, by a projectile, a line or a ray, in a fan, or from above.
import type { CombatUnit } from '../../fighters/combat_unit';
import { FlyObjType, SkRangeType } from '../consts';
import { displaceTarget } from '../hits/displacements';
import { calculateTar, hitsAreaOnLanding } from '../hits/hit';
import { castLine, castRay, isRaySkill, raysOf } from '../lines/beams';
import type { Ray } from '../lines/ray';
import type { FlyObj } from '../projectiles/fly_obj';
import { castFallingObjs, castFan, launch } from '../projectiles/launch';
import { Telegrapher } from '../telegraphs/telegrapher';
import type { CastIntent } from './cast_intent';
import { schedule } from './instruction_exec';
import { findDerivativeTargets } from './targets';

/**
 * Does nothing when the caster has gone by the time the delivery is due. A falling skill with
 * several waves ignores the targets found and drops its volleys without a main target.
 */
export function deliver(intent: CastIntent, targets: readonly CombatUnit[], isFirst: boolean): void {
  const { def, caster } = intent;
  if (!caster.liveEntity) return;
  if (def.enterEff && def.getEnterWaves(caster) > 1) scheduleWaves(intent);
  else new Delivery(intent, isFirst).reach(targets);
}

function scheduleWaves(intent: CastIntent): void {
  const { def, caster } = intent;
  const interval = def.getExtraExecInterval(caster);
  for (let wave = 0; wave < def.getEnterWaves(caster); wave++) {
    // Three waves at an interval of 0.2 fall after 0, 0.2 and 0.4 seconds. They wait in the
    // caster's queue like other steps of a cast.
    schedule(caster, [wave * interval, () => castFallingObjs(intent, null)]);
  }
}

class Delivery {
  private readonly flyEff: string;
  /**
   * A flight effect alone is not enough: a caster who is no far attacker strikes directly.
   */
  private readonly shoots: boolean;
  /** What it sends out side by side, all towards the first target. */
  private readonly fan: FlyObjType | null;
  private readonly telegrapher: Telegrapher | null;
  /** A caster has one ray; later executions leave it shining. */
  private ray: Ray | null = null;
  /**
   * Lives as long as this one execution, so the next execution can drop a volley again.
   */
  private hasFallen = false;

  constructor(
    private readonly intent: CastIntent,
    isFirst: boolean,
  ) {
    const { def, caster, sk, world } = intent;
    this.flyEff = def.getFlyEffectRes(caster, sk);
    this.shoots = this.flyEff !== '' && caster.isFarAtkType;
    this.fan = fanOf(intent);
    this.telegrapher = isFirst ? Telegrapher.of(intent) : null;
    if (!isRaySkill(def)) return;
    const rays = raysOf(intent);
    // Taking the first ray out of the list spares it from the deletion below. A first execution
    // keeps none, so rays left from an earlier cast go.
    if (!isFirst) this.ray = rays.shift() ?? null;
    for (const { unit } of rays) world.deleteEntity(unit.entity);
  }

  reach(targets: readonly CombatUnit[]): void {
    const { intent } = this;
    // Stays the same for all targets of the loop, while each copy carries its own casterTar.
    const mainTarget = intent.casterTar ?? targets[0] ?? intent.caster;
    if (targets.length === 0 && intent.def.hitsCircle(intent.caster)) castFallingObjs(intent, null);
    for (const target of targets) {
      // A target may have left between the choice and the delivery.
      if (!target.liveEntity) continue;
      const copy = intent.clone({ casterTar: target, mainTarget });
      this.displace(copy);
      const sent = this.send(copy, mainTarget);
      this.telegrapher?.announce(target, sent, this.ray);
      if (!intent.def.enterEff) this.hitArea(target);
      // The fan sent at the first living target serves the whole execution; going on would send
      // one more for each target.
      if (this.fan) return;
    }
  }

  /** By the first way that the skill has; gives the projectiles that this has made. */
  private send(copy: CastIntent, mainTarget: CombatUnit): FlyObj[] {
    const { def, caster } = copy;
    const { fan, flyEff } = this;
    // The order of the branches decides for skills with several ways. Once a ray shines, further
    // targets fall through to a later branch, at the end a direct hit. An interval fan comes after
    // falling objects and aims at the main target, other fans before them and at the copy's own
    // target.
    if (isRaySkill(def) && !this.ray) this.ray = castRay(copy);
    else if (def.lineEff && !isRaySkill(def) && caster.isFarAtkType) castLine(copy, calculateTar);
    else if (fan && fan !== FlyObjType.FO_INTERVAL) return castFan(copy, copy.casterTar, flyEff, fan);
    else if (def.enterEff) return this.letFall(mainTarget);
    else if (fan) return castFan(copy, mainTarget, flyEff, fan);
    else if (this.shoots) return launch(copy, flyEff, FlyObjType.FO_P2P);
    else calculateTar(copy);
    // Rays, lines and direct hits make no projectiles to announce.
    return [];
  }

  /** One volley serves all targets. */
  private letFall(mainTarget: CombatUnit): FlyObj[] {
    if (this.hasFallen) return [];
    this.hasFallen = true;
    return castFallingObjs(this.intent, mainTarget);
  }

  private hitArea(centre: CombatUnit): void {
    for (const unit of findDerivativeTargets(this.intent, centre)) {
      const copy = this.intent.clone({ casterTar: unit, mainTarget: centre });
      this.displace(copy);
      // Skipped where the hit on the area belongs to the landing, which would otherwise count
      // twice.
      if (unit.liveEntity && !hitsAreaOnLanding(copy)) calculateTar(copy);
    }
  }

  /** What flies or falls displaces when it arrives. */
  private displace(copy: CastIntent): void {
    if (!this.shoots && !this.fan && !copy.def.enterEff) displaceTarget(copy);
  }
}

/**
 * A flight interval wins over the arrow shape. An arrow range of size 0 gives no fan, so the skill
 * is sent in another way.
 */
function fanOf({ def, caster }: CastIntent): FlyObjType | null {
  if (def.getFlyInterval(caster) > 0) return FlyObjType.FO_INTERVAL;
  if (def.rangeType !== SkRangeType.RT_ARROW || def.getRangeSize(caster) === 0) return null;
  return def.row.dynamic_return === 1 ? FlyObjType.FO_DYNAMIC_RETURN : FlyObjType.FO_DYNAMIC;
}
