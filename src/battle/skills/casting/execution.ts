// A cast in time: the caster turns and swings, the skill is delivered, and all that is repeated for each extra
// execution. After the last one the cooldown of a skill that had them begins.

import { Data } from '../../../core/config/data';
import { GlobalConfig } from '../../../core/config/global_config';
import { TriggerTiming } from '../../../hero/skill/consts';
import { UnitSt } from '../../consts';
import type { CombatUnit } from '../../fighters/combat_unit';
import { outside } from '../../outside';
import { SkillComponent } from '../../world/stores';
import { displaceCaster } from '../hits/displacements';
import { giveStatuses } from '../hits/hit';
import { around } from '../hits/shown';
import { isRaySkill, raysOf } from '../lines/beams';
import type { CastIntent } from './cast_intent';
import { deliver } from './delivery';
import { schedule } from './instruction_exec';
import { gainResource, shortenCooldowns, summon } from './side_effects';
import { findPrimaryTargets } from './targets';

/** A frame of an effect lasts this many frames of the game. */
const FRAMES_PER_PICTURE = 3;

/** What an execution hands on to the next. */
interface Progress {
  readonly left: number;
  /** Whom a skill that prefers new targets has hit. */
  readonly hit: Set<CombatUnit>;
}

/** Starts a cast or, with `progress`, its next execution. */
export function castToTargets(intent: CastIntent, targets: CombatUnit[], progress?: Progress): void {
  const { sk, def, caster } = intent;
  if (!checkCast(intent)) {
    sk.isCasting = false;
    return;
  }
  const isFirst = !progress;
  if (isFirst && !intent.isStsTrigger) sk.forgetLastCast();
  const firstTarget = targets[0] ?? intent.casterTar ?? caster;
  if (def.enterEff) intent.aimPos ??= (intent.casterTar ?? firstTarget).entity?.pos ?? null;
  giveStatuses(def.row.first_tar_status, sk, firstTarget, firstTarget);
  showCast(intent);
  if (isFirst) beforePerform(intent);

  const swings = def.row.ban_action <= 0 && !def.isPassive;
  const { atkDelay } = caster;
  schedule(
    caster,
    [0, () => beginAction(intent, firstTarget, swings)],
    [atkDelay, () => displaceCaster(intent, firstTarget)],
    [Math.max(atkDelay, showOnTargets(intent, targets)), () => deliver(intent, targets, isFirst)],
    [def.getExtraExecInterval(caster), () => goOn(intent, targets, progress)],
    [caster.atkTotalSec, () => endAction(caster, swings)],
  );
}

function checkCast({ caster, def }: CastIntent): boolean {
  return caster.liveEntity !== null && caster.hasHp() && def.canPerform(caster);
}

/** What happens once in a cast, before anything is delivered. */
function beforePerform(intent: CastIntent): void {
  const { sk, caster } = intent;
  summon(sk, intent.def.row.summon, intent.sourceStatusUuid);
  if (intent.isStsTrigger) return;
  shortenCooldowns(sk);
  gainResource(sk);
  caster.trigger(TriggerTiming.PreSkill, sk, caster, 0);
}

function showCast({ def, caster }: CastIntent): void {
  const effName = def.getCastEff();
  if (!effName || outside.hide.flyEff) return;
  const isBehind = def.getCastEffBehind();
  const size = isBehind && !def.banEffScale ? around(def.getCastRange(caster)) : undefined;
  caster.addEffect({ effName, size, isBehind, position: caster.entity?.pos });
}

/** Gives the seconds until that effect strikes, which the delivery waits for. */
function showOnTargets({ def, caster }: CastIntent, targets: readonly CombatUnit[]): number {
  const effName = def.row.effect_res_global;
  if (!effName || outside.hide.flyEff) return 0;
  const size = around(def.getRangeSize(caster));
  for (const target of targets) if (target.liveEntity) target.addEffect({ effName, size });
  return (FRAMES_PER_PICTURE * (Data.eff_conf.get(effName)?.k_frame ?? 0)) / GlobalConfig.inst.fps;
}

function beginAction({ caster, def, aimPos }: CastIntent, target: CombatUnit, swings: boolean): void {
  if (!caster.liveEntity) return;
  face(caster, target.liveEntity ?? aimPos);
  if (!swings) return;
  caster.actSt = UnitSt.ST_ATK;
  def.playCastSound(caster);
  caster.atkActSig++;
}

/** Of casts that overlap, the last to end lets the caster rest. */
function endAction(caster: CombatUnit, swings: boolean): void {
  if (!caster.liveEntity) return;
  if (swings) caster.atkActSig = Math.max(0, caster.atkActSig - 1);
  if (caster.atkActSig === 0) caster.act(UnitSt.ST_IDLE);
}

function face(caster: CombatUnit, point: { x: number } | null): void {
  if (caster.entity && point) caster.face(point.x - caster.entity.x);
}

/** One interval after an execution has begun: the next one, or the end. */
function goOn(intent: CastIntent, previous: CombatUnit[], progress?: Progress): void {
  const { def, caster } = intent;
  if (!def.canPerform(caster)) {
    startCooldown(intent);
    return;
  }
  const { left, hit } = progress ?? { left: def.getExtraExecAmount(caster), hit: new Set<CombatUnit>() };
  if (left === 0) {
    announceEnd(intent, previous[0] ?? null);
    coolDownAfterRays(intent);
    return;
  }
  const targets = nextTargets(intent, previous, hit);
  if (targets.length === 0 && !def.hitsCircle(caster)) {
    announceEnd(intent, null);
    startCooldown(intent);
    return;
  }
  face(caster, previous[0]?.liveEntity ?? targets[0]?.liveEntity ?? null);
  castToTargets(intent, targets, { left: left - 1, hit });
}

/** The same as before, or with `exec_rep` those not yet hit; when none is left, whoever is in range. */
function nextTargets(intent: CastIntent, previous: CombatUnit[], hit: Set<CombatUnit>): CombatUnit[] {
  const remaining = previous.filter(target => target.liveEntity);
  for (const target of remaining) hit.add(target);
  const targets = intent.def.row.exec_rep === 1 ? findPrimaryTargets(intent, hit) : remaining;
  if (targets.length > 0) return targets;
  hit.clear();
  return findPrimaryTargets(intent);
}

function announceEnd({ sk, caster, isStsTrigger }: CastIntent, target: CombatUnit | null): void {
  if (isStsTrigger || sk.execEndTriggeredThisCast) return;
  sk.execEndTriggeredThisCast = true;
  schedule(caster, [0, () => caster.trigger(TriggerTiming.ExecEnd, sk, target, 0)]);
}

function coolDownAfterRays(intent: CastIntent): void {
  if (!intent.sk.isCasting) return;
  const rays = isRaySkill(intent.def) ? raysOf(intent) : [];
  const shining = Math.max(0, ...rays.map(ray => ray.remaining));
  if (shining > 0) schedule(intent.caster, [shining, () => startCooldown(intent)]);
  else startCooldown(intent);
}

/** A skill without extra executions has been cooling down since it was chosen. */
function startCooldown({ sk, caster }: CastIntent): void {
  if (!sk.isCasting) return;
  caster.liveEntity?.getComData(SkillComponent)?.enterCd(sk.skId);
  sk.isCasting = false;
}
