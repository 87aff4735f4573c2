import { ObservableModel, observable } from '../../../framework/model';
import { genUUID, TriggerTiming } from '../../../hero/skill/consts';
import type { CombatUnit } from '../../fighters/combat_unit';
import type { Skill } from '../skill';
import { delStatus } from './carrying';
import type { StatusDef } from './status_def';

/** A status as one fighter carries it. Times are seconds. */
export class Status extends ObservableModel {
  readonly id: string;
  /** Its tint and its summons are known by this. */
  readonly uuid = genUUID();
  /** None once it has been taken off. */
  owner: CombatUnit | null;

  /** What is left of its duration, and what that was at first. */
  @observable accessor du = 0;
  readonly maxDu: number;
  /** Its stacks. */
  @observable accessor depth = 0;
  /** Until it can act again. */
  cd = 0;
  /** The definition's cooldown with the bonus of its source. */
  maxCd = 0;

  shieldMax = 0;
  shieldRemaining = 0;
  /** Shields absorb in the order of this: when each was renewed, 0 for never. */
  applyOrder = 0;

  constructor(
    readonly def: StatusDef,
    owner: CombatUnit,
    /** Who gave it, and by which skill. */
    public from: CombatUnit,
    public skill: Skill | null,
    public level: number,
    du: number,
  ) {
    super();
    this.id = def.id;
    this.owner = owner;
    this.du = du;
    this.maxDu = du;
  }

  /** Without `notify` the owner's row of icons is not told. */
  del(notify = true): void {
    if (this.owner) delStatus(this.id, this.owner, notify);
  }

  /** Its period has come round. */
  interval(): void {
    this.def.trigger(this, TriggerTiming.Interval, this.skill, this.owner);
  }
}
