// What happens when a skill reaches a fighter, however it came there.
import { AOE_ICON_URL, TRS_ICON_URL } from '../../../hero/skill/consts';
import { DamageType } from '../../consts';
import type { CombatUnit } from '../../fighters/combat_unit';
import type { DamageResult } from '../../fighters/defence';
import { outside } from '../../outside';
import type { CastIntent } from '../casting/cast_intent';
import { findDerivativeTargets, findDerivativeTargetsByPos, findNeighbours } from '../casting/targets';
import type { Skill } from '../skill';
import { StatusDef } from '../statuses/status_def';
import { handleBounce } from './bounce';
import { displaceTarget } from './displacements';
import { around, showHit, showWord } from './shown';

const thorns = { name: '反伤', icon: TRS_ICON_URL, detail: '反伤造成的伤害' };
const splash = { name: '溅射', icon: AOE_ICON_URL, detail: '溅射造成的伤害' };

/** The hit on the intent's target. The caster gets his share of it also when the target is gone. */
export function calculateTar(intent: CastIntent): void {
  const { sk, def, caster, casterTar } = intent;
  const target = casterTar?.liveEntity ? casterTar : null;
  const damage = target ? strike(sk, target) : 0;

  const heal = def.getSkHeal(caster);
  if (heal > 0) caster.doHeal(heal, sk, true);
  giveStatuses(def.row.aft_self_status, sk, caster, casterTar);
  if (target) giveStatuses(def.row.aft_tar_status, sk, target, target);

  if (!caster.liveEntity) return;
  if (target && damage > 0) handleBounce(intent, target, damage);
  if (!intent.isDerivative && hitsAreaOnLanding(intent)) hitLandingArea(intent);
}

/** The owner of a passive skill is its caster and its target. */
export function castPassive(skill: Skill): void {
  const { def, owner } = skill;
  if (skill.isInCd() || !def.canPerform(owner)) return;
  giveFirstStatuses(skill, owner);
  giveMainStatuses(skill, owner);
  giveStatuses(def.row.aft_self_status, skill, owner, owner);
  giveStatuses(def.row.aft_tar_status, skill, owner, owner);
}

export function giveStatuses(
  ids: readonly string[],
  skill: Skill,
  to: CombatUnit,
  target: CombatUnit | null,
): void {
  for (const id of ids) StatusDef.add(id, to, skill.owner, 0, skill, target, skill.level);
}

/** A fighter can be proof against those of one skill. */
export function giveTargetStatuses(skill: Skill, target: CombatUnit): void {
  const ids = skill.def.row.tar_status;
  if (ids.length > 0 && skill.def.wholeBonus(target, 'SK_TAR_ST') !== -1)
    giveStatuses(ids, skill, target, target);
}

/** Whether it is a plain projectile that bursts: then its circle is hit on arrival, and not by the delivery. */
export function hitsAreaOnLanding({ def, caster, sk }: CastIntent): boolean {
  if (!def.hitsCircle(caster) || def.enterEff || def.lineEff || def.getFlyInterval(caster) > 0) return false;
  return def.getFlyEffectRes(caster, sk) !== '';
}

/** The blow of a skill that does damage, with the target's answer to it. */
export function dealDamage(skill: Skill, base: number, target: CombatUnit): DamageResult {
  const { def, owner } = skill;
  const result = owner.calcDmg(target, { dmg: base, skill, element: def.getElementType(owner) });
  const { critical, blocked, dodged } = result;
  const dmg = dodged ? 0 : result.dmg;
  if (dodged) showWord(target, '闪避', false);
  else if (dmg === 0) showWord(target, '吸收', critical);
  const killCredit = target.hasHp();
  target.doDmg(dmg, {
    source: owner,
    skill,
    critical,
    blocked,
    isHit: true,
    killCredit,
    label: def.label,
  });
  if (result.thorns > 0)
    owner.doDmg(result.thorns, { source: target, type: DamageType.Reflect, label: thorns });
  return { ...result, dmg };
}

/** Gives the damage as it was worked out, before any shield. */
function strike(skill: Skill, target: CombatUnit): number {
  const { def, owner } = skill;
  const bothThere = () => owner.liveEntity && target.liveEntity;
  showHit(target, skill);
  giveFirstStatuses(skill, target);
  if (bothThere()) giveMainStatuses(skill, target);
  const base = bothThere() ? def.getSkBdm(owner) : 0;
  if (base <= 0) return 0;

  const result = dealDamage(skill, base, target);
  if (result.dmg > 0 && !def.isPassive) {
    if (result.blocked) outside.sound('blc');
    else def.playHitSound(owner);
  }
  if (result.splash > 0) splashAround(target, result.splash, owner);
  return result.dmg;
}

function giveFirstStatuses(skill: Skill, target: CombatUnit): void {
  giveStatuses(skill.def.row.pre_self_status, skill, skill.owner, target);
  giveStatuses(skill.def.row.pre_tar_status, skill, target, target);
}

function giveMainStatuses(skill: Skill, target: CombatUnit): void {
  giveStatuses(skill.def.row.self_status, skill, skill.owner, target);
  giveTargetStatuses(skill, target);
}

function splashAround(target: CombatUnit, amount: number, source: CombatUnit): void {
  const radius = source.getPropVal('AOR');
  if (target.liveEntity && !outside.hide.hitEff) {
    target.addEffect({ effName: 'aoe', size: around(radius) });
  }
  for (const neighbour of findNeighbours(target, radius)) {
    neighbour.doDmg(amount, { source, type: DamageType.Splash, label: splash });
  }
}

/** Around the target, or where the projectile came down when he is gone. */
function hitLandingArea(intent: CastIntent): void {
  const centre = intent.casterTar?.liveEntity ? intent.casterTar : null;
  const area = centre
    ? findDerivativeTargets(intent, centre)
    : findDerivativeTargetsByPos(intent, intent.aimPos);
  for (const unit of area) {
    if (!unit.liveEntity) continue;
    const copy = intent.clone({
      casterTar: unit,
      isDerivative: true,
      mainTarget: intent.mainTarget ?? centre,
    });
    displaceTarget(copy);
    calculateTar(copy);
  }
}
