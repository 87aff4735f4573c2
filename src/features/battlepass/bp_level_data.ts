import { ObservableModel, observable } from '../../framework/model';

/** The numbers are also the pages of a level's cell. */
export enum BpRwdStatus {
  /** The pass has not reached its level. */
  UNFINISHED,
  /** It can be claimed. */
  UNLOCKED,
  REWARDED,
  /** Its tier has not been bought. */
  LOCKED,
}

/** The numbers of the paid tiers are those by which they are bought. */
export enum Tier {
  Free,
  Advanced,
  Collector,
}

export type PaidTier = Tier.Advanced | Tier.Collector;

export const tiers = [Tier.Free, Tier.Advanced, Tier.Collector] as const;

/** The reward of one level in one tier. */
export class BpLevelData extends ObservableModel {
  @observable accessor status = BpRwdStatus.UNFINISHED;

  constructor(
    readonly level: number,
    readonly tier: Tier,
    /** A reward string; empty for none. */
    readonly reward: string,
  ) {
    super();
  }

  get canGetReward(): boolean {
    return this.reward !== '' && this.status === BpRwdStatus.UNLOCKED;
  }
}
