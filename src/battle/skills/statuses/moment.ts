import type { CombatUnit } from '../../fighters/combat_unit';
import type { Skill } from '../skill';
import type { Status } from './status';
import type { TriggerExtra } from './status_def';

/** What is going on when a status is given or asked to act. */
export interface Occasion {
  readonly skill: Skill | null;
  readonly target: CombatUnit | null;
  /** The value in question: a damage, a chance, a cost. */
  readonly value: number;
  /** Who causes it, such as the attacker. */
  readonly source: CombatUnit | null;
}

/** All that conditions, formulas and actions of a status can read. */
export interface Moment extends Occasion {
  readonly status: Status;
  readonly owner: CombatUnit;
  readonly extra: TriggerExtra;
}

/** None for one who has left the battle. The hero between battles, who has no entity, counts. */
export function present(unit: CombatUnit | null): CombatUnit | null {
  return unit?.entity?.expired ? null : unit;
}

/** Whom a row means: 0 the one who gave the status, 1 its owner, any other number the target. */
export function whoIs(who: number, { status, owner, target }: Moment): CombatUnit | null {
  return present(who === 0 ? status.from : who === 1 ? owner : target);
}

/** 0 unless both are in the battle. */
export function distanceBetween(one: CombatUnit, other: CombatUnit | null): number {
  return other?.liveEntity ? (one.liveEntity?.distance(other.liveEntity) ?? 0) : 0;
}
