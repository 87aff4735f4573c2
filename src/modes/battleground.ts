// What stages, adventures and rift floors have in common: a row of a table that tells what is fought there.
import { EnhanceArg } from '../battle/combat_arg';
import { MapEventData } from '../battle/map/map_event_data';
import { Data } from '../core/config/data';
import { ObservableModel } from '../framework/model';
import type { MapData } from '../messages/battle_pb';

interface BattleRow {
  readonly _id_: number;
  readonly name: string;
  readonly map: number;
  readonly res: string;
  readonly diff: number;
  readonly key: number;
  readonly npc: readonly number[];
  readonly boss: readonly number[];
  readonly npc_level: readonly [number, number];
  readonly npc_buff: readonly string[];
  readonly player_buff: readonly string[];
  readonly boss_reward: readonly string[];
}

/** By how much the monsters' life, damage and armour are raised; an empty cell raises nothing. */
export interface StrengthRow {
  readonly npc_mhp: number;
  readonly npc_bdm: number;
  readonly npc_amr: number;
}

export abstract class Battleground<Row extends BattleRow = BattleRow> extends ObservableModel {
  /** How far the run has come, as the server told last. */
  readonly mapData = new MapEventData();
  /** A row of `difficulty_config`. */
  difficulty: number;

  constructor(readonly conf: Row) {
    super();
    this.difficulty = conf.diff || 1;
  }

  protected abstract get strengthRow(): StrengthRow | undefined;

  get title(): string {
    return this.conf.name;
  }

  get titleWithId(): string {
    return this.title;
  }

  /** The stamina that one run costs. */
  get tlCost(): number {
    return this.conf.key;
  }

  get mapId(): number {
    return this.conf.map;
  }

  /** The resource path of its picture: a view of the place, or else its ground. */
  get map(): string {
    return this.conf.res || (Data.map_config.get(this.mapId)?.res ?? '');
  }

  get npcPool(): readonly number[] {
    return this.conf.npc;
  }

  get bossPool(): readonly number[] {
    return this.conf.boss;
  }

  get npcLevelRange(): readonly [number, number] {
    return this.conf.npc_level;
  }

  /** Statuses that the monsters begin with. */
  get mr_buffs(): readonly string[] {
    return this.conf.npc_buff;
  }

  /** Statuses that the hero begins with. */
  get pc_buffs(): readonly string[] {
    return this.conf.player_buff;
  }

  /** Ids of reward tables. */
  get bossRewardId(): readonly string[] {
    return this.conf.boss_reward;
  }

  // The player reads these three factors as they are; the battle squares them.

  get hp_enchance(): number {
    return this.strengthRow?.npc_mhp || 1;
  }

  get bdm_enchance(): number {
    return this.strengthRow?.npc_bdm || 1;
  }

  get amr_enchance(): number {
    return this.strengthRow?.npc_amr || 1;
  }

  get res_enchance(): number {
    return Data.difficulty_config.get(this.difficulty)?.res_reward || 1;
  }

  /** What the monsters get in the battle. */
  get strength(): EnhanceArg {
    const { res_enchance, hp_enchance, bdm_enchance, amr_enchance } = this;
    return new EnhanceArg({
      rwd: res_enchance,
      mhp: hp_enchance ** 2,
      bdm: bdm_enchance ** 2,
      amr: amr_enchance ** 2,
    });
  }

  updateMap(record: MapData | undefined): void {
    if (record) this.mapData.update(record);
  }
}

/** The id of the test battle, which is no step of any ladder. */
const NEVER_OPEN = 9999;

interface StepRecord {
  readonly Passed: boolean;
  readonly PassTime: number;
  readonly MapData?: MapData;
}

/** A stage or a rift floor: it opens when the one before it is passed. */
export class LadderStep<Row extends BattleRow & StrengthRow> extends Battleground<Row> {
  passed = false;
  /** Seconds. */
  passTime = 0;

  constructor(
    conf: Row,
    private readonly previous: { readonly passed: boolean } | undefined,
  ) {
    super(conf);
  }

  protected get strengthRow(): StrengthRow {
    return this.conf;
  }

  isUnlock(): boolean {
    return this.conf._id_ !== NEVER_OPEN && (this.previous?.passed ?? true);
  }

  update(record: StepRecord): void {
    this.passed = record.Passed;
    this.passTime = record.PassTime;
    this.updateMap(record.MapData);
  }
}

/** The highest id that is open; 0 for none. */
export function highestUnlocked(steps: ReadonlyMap<number, { isUnlock(): boolean }>): number {
  let highest = 0;
  for (const [id, step] of steps) if (id > highest && step.isUnlock()) highest = id;
  return highest;
}
