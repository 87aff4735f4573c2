import { Data } from '../core/config/data';
import { type Outcome, refusal, SUCCESS } from '../core/misc/outcome';
import { confirm } from '../core/misc/values';
import { repeatableCall } from '../core/network/request';
import { callSafely, logError } from '../framework/callbacks';
import { singleton } from '../framework/singleton';
import { TipToaster } from '../framework/tips';
import { Leader } from '../hero/role/leader';
import type { CombatType } from '../messages/battle_pb';
import { MessageID } from '../messages/message_id_pb';
import { Combat } from './combat';
import type { CombatArg } from './combat_arg';
import type { MapEventData } from './map/map_event_data';
import { MapMgr } from './map/map_mgr';
import { outside } from './outside';
import { readSetUp, type SetUp, UNFIT_SET_UP } from './set_up';

export const BATTLE_RUNS = '重复的战斗';
/** Between the battle's page and what the mode shows before the first frame. */
const PREPARE_DELAY_MS = 500;

/** All that may come: those of the mode, and those that an event has for itself. */
function monstersOf({ npc, map }: CombatArg): number[] {
  return [...npc.mpool, ...npc.bpool, ...map.events.flatMap(id => Data.world_event.get(id)?.npc ?? [])];
}

/** Begins and ends battles, one at a time. */
export class CombatFlow {
  @singleton static accessor inst: CombatFlow;

  /** Also while it waits for its first frame. */
  combat: Combat | null = null;
  /** The server's view of its run; none for a battle without the server. */
  curMapData: MapEventData | null = null;

  /** Begins the battle that the server has set up. */
  loadCombat(type: CombatType, data: Uint8Array): Outcome {
    return this.tryBegin(() => readSetUp(type, data));
  }

  /** Begins one of which the server knows nothing. */
  startLocalCombat(arg: CombatArg): Outcome {
    return this.tryBegin(() => ({ arg, mapData: null }));
  }

  private tryBegin(read: () => SetUp | string): Outcome {
    if (this.combat) return refusal(BATTLE_RUNS);
    try {
      const setUp = read();
      if (typeof setUp === 'string') return refusal(setUp);
      this.begin(setUp);
      return SUCCESS;
    } catch (error) {
      logError(error);
      this.takeDown();
      return refusal(UNFIT_SET_UP);
    }
  }

  private begin({ arg, mapData }: SetUp): void {
    MapMgr.inst.initialize(arg.map);
    const combat: Combat = new Combat(arg, () => this.end(combat));
    this.combat = combat;
    this.curMapData = mapData;
    combat.prepare();
    const coming = outside.prepare(monstersOf(arg));
    if (coming) coming.then(() => this.show(combat)).catch(error => this.giveUp(combat, error));
    else this.show(combat);
  }

  /** Whoever began it has been told of success already. */
  private giveUp(combat: Combat, error: unknown): void {
    logError(error);
    TipToaster.inst.tip(UNFIT_SET_UP);
    this.end(combat);
  }

  private show(combat: Combat): void {
    if (this.combat !== combat) return;
    outside.combatStarted(combat);
    if (combat.op.prepareBegin) void this.startWhenPrepared(combat);
    else combat.start();
  }

  private async startWhenPrepared(combat: Combat): Promise<void> {
    combat.wait();
    if (!(await combat.world.waitTime(PREPARE_DELAY_MS))) return;
    await combat.op.prepareBegin?.().catch(logError);
    if (this.combat === combat) combat.start();
  }

  /** Asks the player whether he gives up; true when he has. */
  async surrender(): Promise<boolean> {
    const { combat } = this;
    if (!combat || !(await confirm('是否退出关卡？', '退出')) || this.combat !== combat) return false;
    // Nothing more is to be reported of a battle that the server is about to forget.
    combat.pause = true;
    await repeatableCall(MessageID.C2S_CLEAN_COMBAT);
    this.end(combat);
    return true;
  }

  /** Ends the running battle, takes the hero out of it, and lets its mode show its own screen again. */
  destroyCombat(): void {
    const op = this.combat?.op;
    this.takeDown();
    if (op?.afterCombat) callSafely(logError, op.afterCombat, op);
  }

  private end(combat: Combat): void {
    if (this.combat === combat) this.destroyCombat();
  }

  /** Ends the running battle without a word to its mode. */
  takeDown(): void {
    const { combat } = this;
    if (!combat) return;
    this.combat = null;
    callSafely(logError, outside.combatEnded, outside);
    combat.destroy();
    this.curMapData = null;
    Leader.inst.onQuitCombat();
  }
}
