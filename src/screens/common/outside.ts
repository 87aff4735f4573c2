// What the shared windows ask of the areas that come above them; each area puts its part here in its `init`.
import type { ObservableModel } from '../../framework/model';
import type { CellPool } from '../../kit/lists/list';
import type { KitObject } from '../../kit/objects/object';

/** One kind of thing in the player's bag, owned or not. */
export interface BagItem extends ObservableModel {
  readonly id: string;
  /** Observable. */
  readonly amount: number;
  readonly name: string;
  readonly desc: string;
  /** Of its picture. */
  readonly url: string;
  readonly rare: number;
  readonly usable: boolean;
  /** Whether the player chooses what it gives, and how many of the things in its reward table. */
  readonly selectable: boolean;
  readonly selectCnt: number;
  readonly rewardTbl: string;
}

/** A gem, as far as two of them can be compared. */
export interface Gem {
  readonly configId: number;
  /** 0: none. */
  getAffixId(): number;
}

export interface RewardItem {
  /** Of a bag item, or the number of a resource. */
  readonly id: string;
  readonly amount: number;
  readonly name: string;
  readonly rare: number;
  readonly isEquip: boolean;
  /** Its place in the reward table that it was read from, counted from 1 with the hidden entries. */
  readonly tableIndex: number;
  readonly handler: { getEq?(): { isCareerFit(): boolean }; readonly gem?: Gem | null };
  getName(): string;
  getDesc(): string;
}

export interface RewardCell extends KitObject {
  fillReward(reward: RewardItem): void;
  /** Shows how much the player owns beside what is needed. */
  setCostMode(): void;
}

/** The reward area. */
export interface Rewards {
  /** Brings the reward cells; false when they cannot be had. */
  load(): Promise<boolean>;
  readonly smallRewardItemComPool: CellPool;
  /** What a reward table gives, without its hidden entries. */
  rewardTbl2RewardItem(table: string): readonly RewardItem[];
  fillRewardItemCom(reward: RewardItem, cell: KitObject): void;
}

export const outside: {
  bagMgr?: {
    getItem(id: string): BagItem | null | undefined;
    /** True when the server has used it; `picks` are places in its reward table. */
    useItem(id: string, amount: number, picks?: number[]): Promise<boolean>;
  };
  rewards?: Rewards;
  gemMgr?: { getAllGem(sorted: boolean): readonly Gem[] };
} = {};
