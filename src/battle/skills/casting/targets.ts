// Whom a skill can be cast at, and whom its area takes in.
import type { Vec2 } from '../../../framework/geometry';
import { TargetType } from '../../../hero/skill/consts';
import { oppositeOf, type SideType } from '../../consts';
import type { CombatUnit } from '../../fighters/combat_unit';
import type { Point } from '../../world/entity';
import { CombatObjComponent } from '../../world/stores';
import type { Skill } from '../skill';
import type { CastIntent } from './cast_intent';

const nobody: ReadonlySet<CombatUnit> = new Set();

/** The one side on which targets of a kind can stand, if there is one: a search need not look at the other. */
export function sideOfTargets(caster: CombatUnit, targetType: number): SideType | undefined {
  if (targetType === TargetType.MySide || targetType === TargetType.Friend) return caster.sideType;
  return targetType === TargetType.EnemySide ? oppositeOf(caster.sideType) : undefined;
}

/** It is the candidate who is asked, so one that is dying still fits until it is gone. */
function fits(candidate: CombatUnit, { def, owner }: Skill): boolean {
  return candidate.isTargetTypeFit(owner, def.targetType) && def.canBeTarget(candidate);
}

/** In the grid's order, not by distance. */
function fittingAround(
  { sk, caster, def, world }: CastIntent,
  centre: Point,
  radius: number,
  accepts: (unit: CombatUnit) => boolean,
): CombatUnit[] {
  const side = sideOfTargets(caster, def.targetType);
  return world.grid.queryRadius(centre.x, centre.y, radius, unit => accepts(unit) && fits(unit, sk), side);
}

/** The nearest fitting fighter in cast range; the caster himself only for a skill that is for nobody else. */
export function findCastTar(skill: Skill): CombatUnit | null {
  const { def, owner } = skill;
  const entity = owner.liveEntity;
  if (!entity) return null;
  if (def.targetType === TargetType.Self || !def.targetType) return owner;
  return entity.world.grid.queryNearestInRadius(
    entity.x,
    entity.y,
    def.getCastRange(owner),
    unit => unit !== owner && fits(unit, skill),
    sideOfTargets(owner, def.targetType),
  );
}

/** The intent's own target, wherever it is by now, and as many more in cast range as the skill takes. */
export function findPrimaryTargets(intent: CastIntent, excluded = nobody): CombatUnit[] {
  const { casterTar, caster, def, sk } = intent;
  const count = def.getTargetCnt(caster);
  const first = casterTar && !excluded.has(casterTar) && fits(casterTar, sk) ? [casterTar] : [];
  const entity = caster.liveEntity;
  if (first.length >= count || !entity) return first;
  const isNew = (unit: CombatUnit) => unit !== first[0] && !excluded.has(unit);
  return [...first, ...fittingAround(intent, entity, def.getCastRange(caster), isNew)].slice(0, count);
}

/** Those that a circle skill hits around a fighter, without him. */
export function findDerivativeTargets(intent: CastIntent, centre: CombatUnit): CombatUnit[] {
  const entity = centre.liveEntity;
  if (!entity || !intent.def.hitsCircle(intent.caster)) return [];
  return fittingAround(intent, entity, intent.def.getRangeSize(intent.caster), unit => unit !== centre);
}

export function findDerivativeTargetsByPos(intent: CastIntent, point: Vec2 | null): CombatUnit[] {
  if (!point || !intent.def.hitsCircle(intent.caster)) return [];
  return fittingAround(intent, point, intent.def.getRangeSize(intent.caster), () => true);
}

/** Every living fighter that a projectile or ray of the intent can hit, in the order of their coming. */
export function findVictims({ source, def, world }: CastIntent): CombatUnit[] {
  const victims: CombatUnit[] = [];
  world.getComponent(CombatObjComponent).forEach(({ unit }) => {
    if (unit !== source && source.isTargetTypeFit(unit, def.targetType)) victims.push(unit);
  });
  return victims;
}

/** The living fighters of his side around a fighter, without him. */
export function findNeighbours(unit: CombatUnit, radius: number): CombatUnit[] {
  const entity = unit.liveEntity;
  if (!entity) return [];
  const isFriend = (other: CombatUnit) => unit.isTargetTypeFit(other, TargetType.Friend);
  return entity.world.grid.queryRadius(entity.x, entity.y, radius, isFriend, unit.sideType);
}
