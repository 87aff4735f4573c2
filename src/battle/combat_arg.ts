// What a mode gives to a battle, and what it answers when the battle reports to it.
import type { CombatType } from '../messages/battle_pb';
import type { RewardList } from '../messages/reward_pb';

export interface CombatArg {
  /** Chooses how the battle ends, and whether monsters wait until they are seen. */
  type: CombatType;
  map: MapArg;
  npc: NpcArg;
  constraint: ConstraintArg;
  op: CombatOp;
}

export interface MapArg {
  /** Row of `map_config`. */
  id: number;
  /** The present position in the visiting order and in the events, both from 1. */
  ridx: number;
  eidx: number;
  /** The visiting order: grid indices from 1. */
  ranges: readonly number[];
  /** Rows of `world_event`. */
  events: readonly number[];
  /** Rows and columns of the grid. */
  segVec: readonly [rows: number, columns: number];
}

export interface NpcArg {
  /** Monsters of ordinary events, and of boss events. */
  mpool: readonly number[];
  bpool: readonly number[];
  /** Monsters have the hero's level, kept within these two. */
  levels: readonly [lowest: number, highest: number];
  enhance: EnhanceArg;
}

type Factors = Record<'rwd' | 'mhp' | 'bdm' | 'amr', number>;

/** Factors of a monster's reward, life, damage and armour. */
export class EnhanceArg implements Factors {
  rwd = 1;
  mhp = 1;
  bdm = 1;
  amr = 1;

  constructor(factors?: Factors) {
    if (factors) this.clone(factors);
  }

  /** Takes over the factors of another. */
  clone({ rwd, mhp, bdm, amr }: Factors): void {
    Object.assign(this, { rwd, mhp, bdm, amr });
  }

  multiply({ rwd, mhp, bdm, amr }: Factors): void {
    this.rwd *= rwd;
    this.mhp *= mhp;
    this.bdm *= bdm;
    this.amr *= amr;
  }
}

export enum GenMonsterStrategy {
  ALL_IN_ONCE = 1,
  /** One range's wave at a time. */
  WAVE_BY_WAVE = 2,
  /** Every range but the last at once, then the boss of the last. */
  MONSTER_AND_BOSS = 3,
}

export interface ConstraintArg {
  /** Seconds that the battle has run already. */
  time?: number;
  /** The same by the server's clock, at any moment. Without it the frames are counted. */
  age?(): number;
  /** Statuses of every monster, and of the hero. */
  mrBuffIds?: readonly string[];
  pcBuffIds?: readonly string[];
  /** Passive skills that the hero has in this battle only. */
  pcSkillIds?: readonly number[];
  /** Wave by wave, unless told otherwise. */
  genMonsterStrategy?: GenMonsterStrategy;
  /** The progress at which the boss of a rift comes. */
  genStrategyParam?: number;
  /** Whether a portal takes the hero back between two waves. */
  useWaveTeleportTransition?: boolean;
  /** A test battle never ends by itself. */
  noFinishCheck?: boolean;
}

/** The mode's part in a battle. */
export interface CombatOp {
  /** Reports the end of a range to the server; null when that fails. */
  notifyResult(won: boolean): Promise<CombatResult | null>;
  /** Awaited before the first frame. */
  prepareBegin?(): Promise<void>;
  /** Awaited before the boss of a rift is made. */
  prepareBoss?(): Promise<void>;
  /** Called when the battle is gone. */
  afterCombat?(): unknown;
}

/** What the server said to one report. */
export interface CombatResult {
  canRevive: boolean;
  /** The run is over. */
  shouldQuit: boolean;
  /** Its stamina was given back. */
  returnTl: boolean;
  rewards?: RewardList;
  /** The event that comes now, and how many there are. */
  curEvtIdx: number;
  totalEvtCnt: number;
  /** Gold and gem energy that an adventure has brought so far. */
  cumuGold: number;
  cumuEng: number;
  /** What the badge adds. */
  expCardReward?: RewardList;
  /** Of a rift: the seconds that it took, and whether the next floor has opened. */
  passTime?: number;
  unlockNext?: boolean;
}
