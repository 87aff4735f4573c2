import type { SpecializeRow } from '../../../core/config/rows';
import { ObservableModel, observable } from '../../../framework/model';
import type { SpecialSkData } from './special_sk_data';

/** How far a sub-skill is. The screens have a page for each. */
export enum SpStatus {
  Locked = 0,
  Open = 1,
  Learnt = 2,
  Full = 3,
}

/** Which sub-skill of a layer holds its points. */
export enum SpActive {
  Nobody = 0,
  Another = 1,
  This = 2,
}

/** A sub-skill in the tree of a main skill. */
export class SpSkill extends ObservableModel {
  readonly skId: number;
  readonly layer: number;
  readonly maxLevel: number;
  /** The role level from which it can be learnt. */
  readonly unlockLevel: number;
  readonly icon: string;
  /** Points spent. */
  @observable accessor level = 0;
  /** Whether the role's level and the layer before allow points here. */
  unlock = false;

  constructor(
    row: SpecializeRow,
    readonly parentData: SpecialSkData,
  ) {
    super();
    this.skId = row.skill;
    this.layer = row.layer;
    this.maxLevel = row.max;
    this.unlockLevel = row.career_level;
    this.icon = row.icon;
  }

  get isFull(): boolean {
    return this.level >= this.maxLevel;
  }

  get status(): SpStatus {
    if (!this.unlock) return SpStatus.Locked;
    if (this.level === 0) return SpStatus.Open;
    return this.isFull ? SpStatus.Full : SpStatus.Learnt;
  }

  get active(): SpActive {
    const current = this.parentData.currentOf(this.layer);
    if (!current) return SpActive.Nobody;
    return current === this ? SpActive.This : SpActive.Another;
  }
}
