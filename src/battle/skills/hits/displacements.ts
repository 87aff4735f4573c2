// Knock-backs, pulls and charges, as skills and statuses order them.
import type { CombatUnit } from '../../fighters/combat_unit';
import { DisplacementSystem } from '../../motion/displacement_system';
import type { CastIntent } from '../casting/cast_intent';
import { type Cells, dec, int } from '../numbers';

export interface Displacement {
  /** Who moves; skills and statuses have their own numbers for that. */
  readonly kind: number;
  readonly direction: number;
  readonly distance: number;
  /** 0: at once. */
  readonly seconds: number;
}

/** The kinds of a skill. */
const CASTER = 1;
const TARGET_FROM_CASTER = 2;
const TARGET_FROM_MAIN_TARGET = 3;

/** A cell holds several entries, or the four cells of a single one. */
export function readDisplacements(cell: readonly (Cells | string)[]): Displacement[] {
  const flat = cell.filter(entry => typeof entry === 'string');
  const entries = flat.length > 0 ? [flat] : cell.filter(entry => typeof entry !== 'string');
  return entries
    .filter(entry => entry.length >= 4)
    .map(([kind, direction, distance, ms]) => ({
      kind: int(kind),
      direction: int(direction),
      distance: Math.max(0, dec(distance)),
      seconds: int(ms) / 1000,
    }));
}

export function displace(
  unit: CombatUnit,
  how: Displacement,
  distance: number,
  reference: CombatUnit | null,
): void {
  const { direction, seconds } = how;
  unit.world?.getSystem(DisplacementSystem)?.addDisplacement(unit, direction, distance, seconds, reference);
}

export function displaceCaster({ def, caster }: CastIntent, target: CombatUnit): void {
  for (const how of def.displacements) {
    if (how.kind === CASTER) displace(caster, how, how.distance + def.bonus(caster, 'SK_DIS'), target);
  }
}

export function displaceTarget({ def, caster, casterTar, mainTarget }: CastIntent): void {
  if (!casterTar) return;
  for (const how of def.displacements) {
    const distance = how.distance + def.bonus(caster, 'SK_DIS');
    if (how.kind === TARGET_FROM_CASTER) displace(casterTar, how, distance, caster);
    if (how.kind === TARGET_FROM_MAIN_TARGET) displace(casterTar, how, distance, mainTarget ?? casterTar);
  }
}
